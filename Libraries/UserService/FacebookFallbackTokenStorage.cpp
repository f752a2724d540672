/*
 * Wraps the secure storage and moves a token over from the plain storage when it is read. Reads,
 * writes and removals wait for each other on one lock, so a move can't put an old token over one
 * that was just set. A write reaches the secure storage before the plain copy is deleted, so a
 * failure in between still leaves a copy.
 */
#include "Libraries/UserService/FacebookFallbackTokenStorage.h"

#include "Libraries/Annalo/Annalo.h"

namespace UserService {

static const Annalo::ClassLogger Log("FacebookFallbackTokenStorage");

// One earlier version set this when it had moved the token, but left the plain copy behind. Then the copy is out of
// date.
static constexpr auto IsMovedKey = "FacebookFallbackToken.Migration.Completed";

Task<std::optional<std::string>> FacebookFallbackTokenStorage::GetAsync(std::string key) {
    const auto turn = co_await _turn.Enter();
    auto read = co_await Settled(MoveAsync(key));
    if (!read.IsFailed()) {
        co_return read.Value();
    }
    auto plain = ReadPlain(key);
    if (!plain) {
        // Passes on the secure storage's own error, because an empty result would look as if there
        // had never been a token.
        read.Rethrow();
    }
    Log->Warn("The plain copy of the fallback token is used", read.Error());
    co_return plain;
}

Task<std::optional<std::string>> FacebookFallbackTokenStorage::MoveAsync(std::string key) {
    auto token = co_await _storage->GetAsync(key);
    // With the marker set, the plain copy isn't read, only deleted below.
    if (!token && !co_await _storage->GetAsync(IsMovedKey)) {
        token = ReadPlain(key);
        if (token) {
            co_await _storage->SetAsync(key, *token);
        }
    }
    // An exception above skips this, so the plain copy stays for the next read.
    co_await RemovePlainAsync(std::move(key));
    co_return token;
}

Task<> FacebookFallbackTokenStorage::SetAsync(std::string key, std::string value) {
    const auto turn = co_await _turn.Enter();
    co_await _storage->SetAsync(key, std::move(value));
    co_await RemovePlainAsync(std::move(key));
}

Task<> FacebookFallbackTokenStorage::RemoveAsync(std::string key) {
    const auto turn = co_await _turn.Enter();
    // In the other order, an app that ended between the two steps would leave the plain copy, and
    // the next GetAsync() would move it back.
    co_await RemovePlainAsync(key);
    co_await _storage->RemoveAsync(std::move(key));
}

// A damaged record counts as missing.
std::optional<std::string> FacebookFallbackTokenStorage::ReadPlain(const std::string& key) const {
    try {
        auto token = _plainStorage->RestoreData<std::string>(key);
        return token && !token->empty() ? std::move(token) : std::nullopt;
    } catch (const JsonError&) {
        return std::nullopt;
    }
}

// A failure is only logged, since the secure storage's result matters more. Each later move tries
// the deletion again.
Task<> FacebookFallbackTokenStorage::RemovePlainAsync(std::string key) {
    const auto removed = co_await Settled(_plainStorage->RemoveDataAsync(std::move(key)));
    if (removed.IsFailed()) {
        Log->Warn("The plain copy of the fallback token can't be removed", removed.Error());
    }
}

}  // namespace UserService

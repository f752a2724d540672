/*
 * Keeps one token in memory in front of the secure storage. A separate flag tells "there is no
 * token" from "not read yet". Storing and removing change the memory first and the storage second,
 * so later reads see the new state even if the storage fails. After waiting for the storage, the
 * code goes back to the main thread before it touches the state in memory.
 */
#include "Libraries/UserService/InstallationTokenProvider.h"

#include "Libraries/Annalo/Annalo.h"
#include "Libraries/UserService/DataObfuscationPolicy.h"
#include "Libraries/UserService/TraceEvent.h"

namespace UserService {

static const Annalo::ClassLogger Log("InstallationTokenProvider");

Task<std::optional<std::string>> InstallationTokenProvider::GetInstallationToken() {
    if (!_isKnown) {
        const auto read = co_await Settled(ReadAsync());
        co_await MainThread();
        // Another call may have stored a token meanwhile.
        if (!_isKnown) {
            // A failed read leaves the flag unset, so the next call reads again. A read that finds
            // no token is remembered like any other.
            _isKnown = read.IsCompleted();
            _installationToken = _isKnown ? Outcome(read).Value() : std::nullopt;
            Trace("get", read.Error());
            read.Rethrow();
        }
    }
    co_return _installationToken;
}

Task<std::optional<std::string>> InstallationTokenProvider::ReadAsync() {
    auto read = co_await Settled(_storage->GetAsync(_storageKey));
    if (As<InvalidOperationError>(read.Error())) {
        // The key on this device can't decrypt the token, so the player begins anew. The token is kept, because its key
        // may be found again.
        Log->Warn("The installation token can't be decrypted and is set aside");
        co_await _storage->SetAsideAsync(_storageKey);
        co_return std::nullopt;
    }
    // Throws every other error of the read, so that a failing storage isn't taken for a new
    // installation.
    auto token = read.Value();
    co_return token && !token->empty() ? std::move(token) : std::nullopt;
}

Task<> InstallationTokenProvider::StoreInstallationToken(std::string installationToken) {
    if (installationToken.empty()) {
        Log->Warn("An empty installation token isn't stored");
        co_return;
    }
    // Set before the first wait: a read that is still running then finds the flag set and drops
    // its own, older result.
    _installationToken = installationToken;
    _isKnown = true;
    const auto stored = co_await Settled(_storage->SetAsync(_storageKey, std::move(installationToken)));
    co_await MainThread();
    Trace("store", stored.Error());
}

Task<> InstallationTokenProvider::RemoveInstallationToken() {
    _installationToken.reset();
    // Known and empty: GetInstallationToken() now returns nothing without asking the storage, even
    // if the removal below fails.
    _isKnown = true;
    const auto removed = co_await Settled(_storage->RemoveAsync(_storageKey));
    co_await MainThread();
    Trace("remove", removed.Error());
}

void InstallationTokenProvider::Trace(const std::string& operation, const std::exception_ptr& error) const {
    if (error) {
        Log->Warn("Failed to " + operation + " the installation token '" + _storageKey + "'", error);
    }
    // The operation "get" with an error gives "get_installation_token_failed_event". The token is
    // the one in memory at this moment, so after a removal it is empty.
    Publish(TraceEvent(
        operation + "_installation_token_" + (error ? "failed" : "success") + "_event",
        {{"installation_token", DataObfuscationPolicy::ObfuscateSecretString(_installationToken.value_or(""))}},
        error));
}

}  // namespace UserService

#include "Libraries/UserService/AuthorizationContextProvider.h"

#include "Libraries/Annalo/Annalo.h"

namespace UserService {

static const Annalo::ClassLogger Log("AuthorizationContextProvider");

namespace {

// The session as the first versions stored it: the tokens are plain texts and never run out.
struct ObsoleteAuthorizationContext {
    std::int32_t AuthenticatorHash = 0;
    std::string ClientType;
    std::optional<std::string> RefreshToken;
};
BOOST_DESCRIBE_STRUCT(ObsoleteAuthorizationContext, (), (AuthenticatorHash, ClientType, RefreshToken))

AuthorizationContext FromStored(const JsonValue& json) {
    try {
        return Json::FromValue<AuthorizationContext>(json);
    } catch (const JsonError&) {
        const auto obsolete = Json::FromValue<ObsoleteAuthorizationContext>(json);
        AuthorizationContext context{obsolete.AuthenticatorHash, obsolete.ClientType};
        if (obsolete.RefreshToken) {
            context.RefreshToken = Token{*obsolete.RefreshToken};
        }
        return context;
    }
}

}  // namespace

Ref<const AuthorizationContext> AuthorizationContextProvider::AuthorizationContext() {
    if (!_context) {
        auto context = Load();
        // A stored session token isn't used. The next login gets a new one.
        context.SessionToken.reset();
        _context = std::make_shared<UserService::AuthorizationContext>(std::move(context));
    }
    return _context;
}

AuthorizationContext AuthorizationContextProvider::Load() {
    try {
        if (const auto text = ReadSecret()) {
            Forget(RemovePlainCopyAsync());
            return FromStored(Json::Parse(*text));
        }
        if (const auto json = _plainStorage->RestoreData<JsonValue>(StorageKey)) {
            const auto context = FromStored(*json);
            Forget(StoreAsync(std::make_shared<UserService::AuthorizationContext>(context)));
            return context;
        }
    } catch (...) {
        Log->Warn("The session can't be read", std::current_exception());
    }
    return {};
}

// Reads without waiting, because calls to the device's own storage have finished when they return.
std::optional<std::string> AuthorizationContextProvider::ReadSecret() {
    auto read = Outcome(_storage->GetAsync(StorageKey).State());
    if (As<InvalidOperationError>(read.Error())) {
        // If the record stayed in its place, reading would fail at every start until somebody logs in.
        Log->Warn("The session can't be decrypted and is set aside");
        Outcome(_storage->SetAsideAsync(StorageKey).State()).Rethrow();
        return std::nullopt;
    }
    return read.Value();
}

bool AuthorizationContextProvider::IsLoggedIn(bool validateSessionToken) {
    const auto& token = AuthorizationContext()->SessionToken;
    return token && !token->Value.empty() && (!validateSessionToken || token->IsValidAt(_clock->UtcNow()));
}

bool AuthorizationContextProvider::IsLoggedIn(const IAuthenticator& authenticator, bool validateSessionToken) {
    return IsLoggedIn(validateSessionToken) &&
           AuthorizationContext()->AuthenticatorHash == authenticator.GetPersistentHash();
}

// If a Facebook player goes on as a guest, the credential limits how long he can renew his session, not the server.
void AuthorizationContextProvider::LimitByFallback(std::optional<Token>& refreshToken) {
    const auto& fallback = _facebook->FacebookFallbackContext();
    if (refreshToken && fallback.IsFbFallbackGuest) {
        refreshToken->ExpirationTimeUtc = fallback.FbFallbackRefreshTokenTtl;
    }
}

Task<> AuthorizationContextProvider::CreateContextAsync(Ref<const IAuthenticator> authenticator, LoginResponse response,
                                                        CancellationToken token) {
    const auto context = std::make_shared<UserService::AuthorizationContext>(
        authenticator->GetPersistentHash(), authenticator->ClientType(), std::move(response.SessionToken),
        std::move(response.RefreshToken), std::move(response.UserReferenceId));
    const auto* facebook = dynamic_cast<const FacebookAuthenticator*>(authenticator.get());
    const bool isFallback = facebook && facebook->FallbackRequired;
    if (isFallback) {
        LimitByFallback(context->RefreshToken);
    }
    auto turn = co_await _changing.Enter(token);
    _context = context;
    if (!isFallback && _facebook->FacebookFallbackContext().IsFbFallbackGuest) {
        // The previous session was that of a guest in place of a Facebook player. Its time limit must not end this one.
        co_await _facebook->RemoveFacebookContextAsync();
    }
    co_await StoreAsync(context);
    turn.Release();
    _sessionChanged.RaiseReporting(SessionChange::Began);
}

Task<bool> AuthorizationContextProvider::TryUpdateContextAsync(Ref<const UserService::AuthorizationContext> comparand,
                                                               LoginResponse response, CancellationToken token) {
    const auto context = std::make_shared<UserService::AuthorizationContext>(
        comparand->AuthenticatorHash, comparand->ClientType, std::move(response.SessionToken),
        std::move(response.RefreshToken), std::move(response.UserReferenceId));
    LimitByFallback(context->RefreshToken);
    auto turn = co_await _changing.Enter(token);
    if (_context != comparand) {
        co_return false;
    }
    _context = context;
    co_await StoreAsync(context);
    turn.Release();
    _sessionChanged.RaiseReporting(SessionChange::Renewed);
    co_return true;
}

Task<> AuthorizationContextProvider::StoreAsync(Ref<const UserService::AuthorizationContext> context) {
    auto stored = *context;
    stored.SessionToken.reset();
    const auto outcome = co_await Settled(_storage->SetAsync(StorageKey, Json::Write(stored)));
    co_await MainThread();
    if (outcome.IsFailed()) {
        Log->Warn("The session can't be stored", outcome.Error());
    } else {
        co_await RemovePlainCopyAsync();
    }
}

Task<> AuthorizationContextProvider::RemoveContextAsync(CancellationToken token) {
    const auto turn = co_await _changing.Enter(token);
    co_await RemoveAsync();
}

Task<bool> AuthorizationContextProvider::TryRemoveContextAsync(Ref<const UserService::AuthorizationContext> comparand,
                                                               CancellationToken token) {
    const auto turn = co_await _changing.Enter(token);
    if (_context != comparand) {
        co_return false;
    }
    co_await RemoveAsync();
    co_return true;
}

Task<> AuthorizationContextProvider::RemoveAsync() {
    // This is cleared before the record is deleted, or a call in between would read the record again.
    _context = std::make_shared<UserService::AuthorizationContext>();
    co_await _facebook->RemoveFacebookContextAsync();
    const auto removed = co_await Settled(_storage->RemoveAsync(StorageKey));
    co_await MainThread();
    if (removed.IsFailed()) {
        Log->Warn("The session can't be removed", removed.Error());
    }
    co_await RemovePlainCopyAsync();
}

Task<> AuthorizationContextProvider::RemovePlainCopyAsync() {
    const auto removed = co_await Settled(_plainStorage->RemoveDataAsync(StorageKey));
    co_await MainThread();
    if (removed.IsFailed()) {
        Log->Warn("The plain copy of the session can't be removed", removed.Error());
    }
}

}  // namespace UserService

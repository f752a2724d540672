/*
 * Renews the stored session with its refresh token and decides by the outcome whether the session
 * is updated, kept or removed. The overload with a credential first checks that the session
 * belongs to it, then calls the other one. The context read at the start is handed to each update
 * or removal, so that a login or logout during the request isn't overwritten. Failures that call
 * for a new login become a LoginFailedException, while other server errors reach the caller
 * unchanged.
 */
#include "Libraries/UserService/Login/RefreshLastSessionStrategy.h"

#include "Libraries/Annalo/Annalo.h"
#include "Libraries/UserService/Authenticators.h"
#include "Libraries/UserService/DataObfuscationPolicy.h"

namespace UserService {

static const Annalo::ClassLogger Log("RefreshLastSessionStrategy");

Task<> RefreshLastSessionStrategy::RefreshAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) {
    const auto context = _contexts->AuthorizationContext();
    // The hash contains the client type. If the types differ while the hashes match, the record is damaged, and the
    // server would refuse it at every start.
    if (context->RefreshToken && (authenticator->GetPersistentHash() != context->AuthenticatorHash ||
                                  authenticator->ClientType() != context->ClientType)) {
        throw LoginFailedException("Refresh_token corresponds to another user authenticator");
    }
    // Also reached without a refresh token; this call then reports that it is missing.
    co_await RefreshAsync(token);
}

static bool IsShutOut(const std::exception_ptr& error) {
    return As<UserIsBannedException>(error) || As<UserIsSuspendedException>(error) ||
           As<UserIsInMaintenanceException>(error);
}

// Whether the server refuses this session for good, though neither the player nor his consents nor the game's version
// are the reason. Each further renewal would be refused as well.
static bool IsLastingRefusal(const std::exception_ptr& error) {
    const auto* answer = As<Halcy::Api::ApiResponseException>(error);
    // An error without a server's answer, such as a lost connection, gets 0 and so doesn't count
    // as a refusal.
    const int status = answer ? answer->Response.StatusCode : 0;
    // Of the 4xx codes, 408 (timeout) and 429 (too many requests) may pass with time. So 403 goes
    // on to the check below, while 503 ends here.
    if (status < 400 || status >= 500 || status == 408 || status == 429) {
        return false;
    }
    return !IsShutOut(error) && !As<UserIsDeletedException>(error) && !As<UserIsSelfExcludedException>(error) &&
           !As<RestrictedLoginException>(error) && !As<ConsentRequiredException>(error) &&
           !As<ConsentDeclinedException>(error) && !As<UnsupportedClientVersionException>(error);
}

Task<bool> RefreshLastSessionStrategy::CanGuestReturnAsync(Ref<const AuthorizationContext> context) {
    // The hash tells whether a guest began the session: it must equal that of an installation
    // token credential for the same client type.
    if (context->AuthenticatorHash != Make<InstallationToken>(context->ClientType)->GetPersistentHash()) {
        co_return false;
    }
    // A storage that can't be read counts as no token. Otherwise the session would be removed
    // although the guest might have no other way into his account.
    auto stored = co_await Settled(_installation->GetInstallationToken());
    co_return stored.IsCompleted() && stored.Value().has_value();
}

Task<> RefreshLastSessionStrategy::RefreshAsync(CancellationToken token) {
    const auto context = _contexts->AuthorizationContext();
    const TraceEvent::FieldList session = {{"authenticator_cache", std::to_string(context->AuthenticatorHash)}};
    Publish(TraceEvent("session_token_refresh_called", session));
    const auto refreshToken = context->RefreshToken.value_or(Token());
    if (refreshToken.Value.empty()) {
        throw LoginFailedException("There is no RefreshToken found. Login required.");
    }
    // A token that expires at exactly this moment is already invalid. The server isn't asked then.
    if (!refreshToken.IsValidAt(_clock->UtcNow())) {
        Publish(TraceEvent("refresh_token_expired_event",
                           {{"value", DataObfuscationPolicy::ObfuscateSecretString(refreshToken.Value)},
                            {"expiration_time", Text::Iso(refreshToken.ExpirationTimeUtc)}}));
        co_await RemoveAsync(context, "The refresh token has expired", token);
        throw LoginFailedException("Refresh token is expired. Login required.");
    }

    auto response = co_await Settled(_requester->RefreshAsync(refreshToken.Value, context->ClientType, token));
    const auto error = response.Error();
    // Here the token itself is refused, so the session goes whichever credential began it. The
    // refusals below remove it only for a guest who can return.
    if (As<TokenException>(error)) {
        co_await RemoveAsync(context, "The server refused the refresh token", token);
        throw LoginFailedException("Refresh_token validation on backend failed", error);
    }
    if (IsLastingRefusal(error) && co_await CanGuestReturnAsync(context)) {
        co_await RemoveAsync(context, "The server refused the renewal", token);
        throw LoginFailedException("The session can't be renewed any more.", error);
    }
    // Doesn't throw here: response.Value() below throws the server's error, so the caller learns
    // why the player is shut out.
    if (IsShutOut(error)) {
        co_await RemoveAsync(context, "The server shuts the player out", token);
    }
    // Value() throws any error that is left before the context is touched, so after a server error
    // such as 503 the session stays and can be renewed later.
    if (!co_await _contexts->TryUpdateContextAsync(context, response.Value(), token)) {
        Log->Warn("Refresh operation has been cancelled by Login/Logout");
        Publish(TraceEvent("session_token_refresh_aborted", session));
        // If a login has put a new session in place meanwhile, the caller can go on with that one,
        // and this ends normally.
        if (!_contexts->IsLoggedIn(false)) {
            throw LoginFailedException("Refresh operation has been cancelled by Login/Logout");
        }
    }
}

Task<> RefreshLastSessionStrategy::RemoveAsync(Ref<const AuthorizationContext> context, std::string reason,
                                               CancellationToken token) {
    // The context must have a refresh token, which is read here unchecked. The callers have ruled
    // out a missing one before.
    Log->Info(reason + "; the session of '" +
              DataObfuscationPolicy::ObfuscateSecretString(context->RefreshToken->Value) + "' is removed");
    if (!co_await _contexts->TryRemoveContextAsync(context, token)) {
        Log->Warn("Refresh operation conflicted with Login/Logout operation.");
    }
}

}  // namespace UserService

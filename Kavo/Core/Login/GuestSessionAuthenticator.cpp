/*
 * Logs in with the installation's token, then fetches the player and publishes who it is. A token
 * that the server rejects is removed and the login tried once more. An unfinished account move is
 * settled before the player's data is taken over, and that data is set last, on the main thread.
 */
#include "Kavo/Core/Login/GuestSessionAuthenticator.h"

#include "Kavo/Core/Login/LoginErrors.h"
#include "Kavo/Core/UserService/ClientInfoProvider.h"
#include "Libraries/UserService/Authenticators.h"

namespace Kavo::Core {

static const ClassLogger Log("GuestSessionAuthenticator");

Task<> GuestSessionAuthenticator::AuthenticateAsync(CancellationToken token) {
    auto login = co_await Settled(LogInAsync(token));
    if (LoginErrors::IsInstallationTokenInvalid(login.Error())) {
        // Must be done before the second attempt, which would otherwise send the rejected token
        // again.
        co_await _installation->RemoveInstallationToken();
        co_await MainThread();
        Log->Info("Installation token rejected by server, removed it and logging in again");
        login = co_await Settled(LogInAsync(token));
    }
    // Throws the error if the last attempt failed, whether that was the first or the second.
    const auto isNew = login.Value();

    // Ends the attempt as cancelled, before any data of this player is set.
    if (_accountMove->Settle(_session->AuthorizationContext()->UserReferenceId)) {
        throw OperationCanceled("The app restarts.");
    }
    const auto user = co_await _users->GetUserInfoAsync(token);
    co_await MainThread();
    // The caller may have cancelled during the request; nothing may be published after that.
    token.ThrowIfCancelled();
    Log->Info((isNew ? "A new player: " : "Player ") + user.userId);
    // Read again, because GetUserInfoAsync() may have renewed the tokens.
    const auto session = _session->AuthorizationContext();
    _user->SetUserInfo(user.userId, user.sessionId, session->UserReferenceId,
                       session->SessionToken.value_or(UserService::Token()).Value);
    _credentials->SetCredentialTypes({user.activeCredentialTypes.begin(), user.activeCredentialTypes.end()});
}

Task<bool> GuestSessionAuthenticator::LogInAsync(CancellationToken token) {
    const auto isNew = co_await _users->LoginAsync(Make<UserService::InstallationToken>(ClientTypeName), token);
    // May end on another thread, so the code returns to the main one before the caller goes on.
    co_await MainThread();
    token.ThrowIfCancelled();
    co_return isNew;
}

}  // namespace Kavo::Core

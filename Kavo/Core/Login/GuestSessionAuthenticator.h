/*
 * Joins the user service, the stored session and the player's data into one login attempt.
 * LogInAsync() does the bare login, and AuthenticateAsync() adds the retry, the account move and
 * the publishing of the player. The objects that hold the results are shared with the rest of the
 * game, and this class keeps no state of its own between attempts.
 */
#pragma once

#include "Kavo/Core/Accounts/UnfinishedAccountMove.h"
#include "Kavo/Core/Login/ISessionAuthenticator.h"
#include "Kavo/Core/Login/UserDataProvider.h"
#include "Kavo/Core/Login/UserLinkedCredentialsProvider.h"
#include "Libraries/UserService/IAuthorizationContextProvider.h"
#include "Libraries/UserService/IInstallationTokenProvider.h"
#include "Libraries/UserService/IUserServiceFacade.h"

namespace Kavo::Core {

// Logs in as the player that this installation belongs to, or as a new one.
class GuestSessionAuthenticator final : public Object, public ISessionAuthenticator {
public:
    GuestSessionAuthenticator(Ref<UserService::IUserServiceFacade> users,
                              Ref<UserService::IAuthorizationContextProvider> session,
                              Ref<UserService::IInstallationTokenProvider> installation,
                              Ref<UnfinishedAccountMove> accountMove, Ref<UserDataProvider> user,
                              Ref<UserLinkedCredentialsProvider> credentials)
        : _users(std::move(users)),
          _session(std::move(session)),
          _installation(std::move(installation)),
          _accountMove(std::move(accountMove)),
          _user(std::move(user)),
          _credentials(std::move(credentials)) {}

    // Throws the error of the login or of the request for the player. Also throws
    // OperationCanceled when the app is about to restart for an account move.
    Task<> AuthenticateAsync(CancellationToken token) override;
    // Asked anew at each call, so a session lost after the login shows here.
    bool HasSession() const override { return _session->IsLoggedIn(false); }

private:
    // Returns true for a new player.
    Task<bool> LogInAsync(CancellationToken token);

    const Ref<UserService::IUserServiceFacade> _users;
    const Ref<UserService::IAuthorizationContextProvider> _session;
    // Needed only to remove a token that the server has rejected.
    const Ref<UserService::IInstallationTokenProvider> _installation;
    // Settled after each successful login, with the reference id of the session that it brought.
    const Ref<UnfinishedAccountMove> _accountMove;
    // Written only when an attempt has got through all its requests, so a failed one leaves the
    // earlier player in place. The same holds for the credentials.
    const Ref<UserDataProvider> _user;
    const Ref<UserLinkedCredentialsProvider> _credentials;
};

}  // namespace Kavo::Core

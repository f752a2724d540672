#pragma once

#include "Libraries/UserService/IInstallationTokenProvider.h"
#include "Libraries/UserService/Login/SessionRequester.h"

namespace UserService {

// There is no session that could be renewed: the player has to log in from the beginning.
class LoginFailedException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "LoginFailedException"; }
};

// Renews the stored session with its refresh token. A LoginFailedException is the only failure after which a new login
// can help; then, and for players who are shut out, the session is gone. Otherwise it stays. A refusal without a reason
// that the player could mend counts as such a failure if the installation's token logs him in again. A login or logout
// meanwhile wins.
class RefreshLastSessionStrategy final : public Object {
public:
    RefreshLastSessionStrategy(Ref<SessionRequester> requester, Ref<AuthorizationContextProvider> contexts,
                               Ref<IInstallationTokenProvider> installation, Ref<IClock> clock)
        : _requester(std::move(requester)),
          _contexts(std::move(contexts)),
          _installation(std::move(installation)),
          _clock(std::move(clock)) {}

    // Only a session of this credential.
    Task<> RefreshAsync(Ref<const IAuthenticator> authenticator, CancellationToken token);
    Task<> RefreshAsync(CancellationToken token);

private:
    // Whether the player of this session can log in again with the installation's token.
    Task<bool> CanGuestReturnAsync(Ref<const AuthorizationContext> context);
    Task<> RemoveAsync(Ref<const AuthorizationContext> context, std::string reason, CancellationToken token);

    Ref<SessionRequester> _requester;
    Ref<AuthorizationContextProvider> _contexts;
    Ref<IInstallationTokenProvider> _installation;
    Ref<IClock> _clock;
};

}  // namespace UserService

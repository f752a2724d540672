#pragma once

#include "Libraries/UserService/IInstallationTokenProvider.h"
#include "Libraries/UserService/Login/SessionRequester.h"

namespace UserService {

// No session can be renewed, so the player has to log in from the beginning.
class LoginFailedException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "LoginFailedException"; }
};

// Renews the stored session with its refresh token. Only after a LoginFailedException can a new login help. The session
// is removed if its refresh token has run out or is refused, or if the server shuts the player out. It is also removed
// after any other lasting refusal, if the installation's token can log the player in again. After all other failures it
// stays. If there is a login or logout meanwhile, that one counts.
class RefreshLastSessionStrategy final : public Object {
public:
    RefreshLastSessionStrategy(Ref<SessionRequester> requester, Ref<AuthorizationContextProvider> contexts,
                               Ref<IInstallationTokenProvider> installation, Ref<IClock> clock)
        : _requester(std::move(requester)),
          _contexts(std::move(contexts)),
          _installation(std::move(installation)),
          _clock(std::move(clock)) {}

    // Renews the session only if it began with this credential.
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

/*
 * Offers login, logout, user info and forced account linking behind one interface. The facade
 * holds shared references to its collaborators and no session state of its own: the context
 * provider is asked again whenever an operation depends on a login.
 */
#pragma once

#include "Libraries/UserService/IUserServiceFacade.h"
#include "Libraries/UserService/Login/LoginOverRegistrationStrategy.h"
#include "Libraries/UserService/Login/RefreshLastSessionStrategy.h"

namespace UserService {

// The credential can't be given to the current player.
class AccountConnectUnavailableException : public Exception {
public:
    using Exception::Exception;
    const char* TypeName() const noexcept override { return "AccountConnectUnavailableException"; }
};

// The Boolean from LoginAsync() isn't a sign of success. It is false if the authenticator was
// logged in already or the refresh succeeded; otherwise it is what the login strategy returns.
// Failures come as exceptions.
class UserServiceFacade final : public Object, public IUserServiceFacade {
public:
    UserServiceFacade(Ref<AuthorizationContextProvider> contexts, Ref<RefreshLastSessionStrategy> refresh,
                      Ref<LoginOverRegistrationStrategy> login, Ref<IRegistrationFacade> registrations,
                      Ref<UserInfoServiceApi> userInfo)
        : _contexts(std::move(contexts)),
          _refresh(std::move(refresh)),
          _login(std::move(login)),
          _registrations(std::move(registrations)),
          _userInfo(std::move(userInfo)) {}

    Task<bool> LoginAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;
    Task<> LogoutAsync(CancellationToken token) override;
    Task<UserResponse> GetUserInfoAsync(CancellationToken token) override;
    Task<> ForceLinkConnectAsync(Ref<const IAuthenticator> authenticator, CancellationToken token) override;

private:
    // Throws InvalidOperationError if nobody is logged in.
    void EnsureUserIsLoggedIn() const;

    Ref<AuthorizationContextProvider> _contexts;
    Ref<RefreshLastSessionStrategy> _refresh;
    Ref<LoginOverRegistrationStrategy> _login;
    Ref<IRegistrationFacade> _registrations;
    Ref<UserInfoServiceApi> _userInfo;
};

}  // namespace UserService

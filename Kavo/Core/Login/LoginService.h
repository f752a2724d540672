#pragma once

#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"
#include "Kavo/Core/Login/AuthorizationFailureSource.h"
#include "Kavo/Core/Login/ISessionAuthenticator.h"
#include "Libraries/ClientLibraries.Common/INetworkStateMonitor.h"

namespace Kavo::Core {

// Logs the player in: a few attempts with ever longer waits between them, and anew when the network comes back after
// they have all failed. Once logged in, it stays so; a session lost later on is told as AuthorizationFailed.
class LoginService final : public Object, public ILoginStateProvider {
public:
    // The authenticator needs a server, the reports need this service.
    LoginService(Lazy<ISessionAuthenticator> authenticator, Ref<ClientLibraries::Common::INetworkStateMonitor> network,
                 Ref<AuthorizationFailureSource> authorizationFailures, Lazy<ILoginTechAnalyticsReporter> analytics)
        : _authenticator(std::move(authenticator)),
          _network(std::move(network)),
          _authorizationFailures(std::move(authorizationFailures)),
          _analytics(std::move(analytics)) {}

    void Created() override;
    // Only the first call counts.
    void StartLogin(CancellationToken token);
    // Cancels who still waits.
    void Dispose() override;

    Event<LoginState, LoginState>& StateChanged() override { return _stateChanged; }
    Event<LoginStatus>& LoggedIn() override { return _loggedIn; }
    Event<LoginStatus>& LoginFailed() override { return _loginFailed; }
    Event<LoginStatus>& AuthorizationFailed() override { return _authorizationFailed; }
    LoginState State() const override { return _state; }
    Task<LoginStatus> WaitForLoginAsync(CancellationToken token) override;

private:
    void OnNetworkAvailableChanged(bool isAvailable);
    Task<> LogInAsync(CancellationToken token);
    Task<LoginStatus> TryAsync(CancellationToken token);
    Task<> AuthenticateAsync(CancellationToken token);
    void SetState(LoginState state);
    void Complete(const LoginStatus& status);

    const Lazy<ISessionAuthenticator> _authenticator;
    const Ref<ClientLibraries::Common::INetworkStateMonitor> _network;
    const Ref<AuthorizationFailureSource> _authorizationFailures;
    const Lazy<ILoginTechAnalyticsReporter> _analytics;

    LoginState _state = LoginState::NotLoggedIn;
    LoginStatus _last;
    CompletionSource<LoginStatus> _waiters;
    std::optional<CancellationSource> _run;
    Event<LoginState, LoginState> _stateChanged;
    Event<LoginStatus> _loggedIn;
    Event<LoginStatus> _loginFailed;
    Event<LoginStatus> _authorizationFailed;
    Subscription _networkChanged;
    Subscription _authorizationLost;
};

}  // namespace Kavo::Core

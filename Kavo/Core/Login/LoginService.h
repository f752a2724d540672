#pragma once

#include "Kavo/Core/Analytics/TechAnalyticsReporters.h"
#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"
#include "Kavo/Core/Login/AuthorizationFailureSource.h"
#include "Kavo/Core/Login/ISessionAuthenticator.h"
#include "Libraries/ClientLibraries.Common/INetworkStateMonitor.h"

namespace Kavo::Core {

// Logs the player in: a few attempts with ever longer waits between them. If they all fail it goes on, ever more
// seldom, unless the server shuts out the player or this version of the game; and it begins anew when the network or
// the player comes back. A session that is lost for good during play is replaced in the same way: at once, unless it
// had itself replaced another one less than a minute before.
class LoginService final : public Object, public ILoginStateProvider {
public:
    // The Lazy services are made later: the authenticator needs a server, and the reports need this service.
    LoginService(Lazy<ISessionAuthenticator> authenticator, Ref<ClientLibraries::Common::INetworkStateMonitor> network,
                 Ref<IAsyncApplicationStateMonitor> application, Ref<AuthorizationFailureSource> authorizationFailures,
                 Lazy<ILoginTechAnalyticsReporter> analytics)
        : _authenticator(std::move(authenticator)),
          _network(std::move(network)),
          _application(std::move(application)),
          _authorizationFailures(std::move(authorizationFailures)),
          _analytics(std::move(analytics)) {}

    void Created() override;
    // Only the first call counts.
    void StartLogin(CancellationToken token);
    // Cancels the waits that are still going on.
    void Dispose() override;

    Event<LoginState, LoginState>& StateChanged() override { return _stateChanged; }
    Event<LoginStatus>& LoggedIn() override { return _loggedIn; }
    Event<LoginStatus>& LoginFailed() override { return _loginFailed; }
    Event<LoginStatus>& AuthorizationFailed() override { return _authorizationFailed; }
    LoginState State() const override { return _state; }
    Task<LoginStatus> WaitForLoginAsync(CancellationToken token) override;
    Task<LoginStatus> EnsureLoginAsync(CancellationToken token) override;

private:
    void OnNetworkAvailableChanged(bool isAvailable);
    void OnResumed();
    void OnAuthorizationFailed(const LoginStatus& status);
    void Begin(int attempts, double secondsBefore = 0);
    Task<> LogInAsync(int attempts, double secondsBefore, CancellationToken token);
    Task<> TryLaterAsync(CancellationToken token);
    Task<LoginStatus> TryAsync(int attempts, double secondsBefore, CancellationToken token);
    Task<> AuthenticateAsync(CancellationToken token);
    void SetState(LoginState state);
    void Complete(const LoginStatus& status);

    const Lazy<ISessionAuthenticator> _authenticator;
    const Ref<ClientLibraries::Common::INetworkStateMonitor> _network;
    const Ref<IAsyncApplicationStateMonitor> _application;
    const Ref<AuthorizationFailureSource> _authorizationFailures;
    const Lazy<ILoginTechAnalyticsReporter> _analytics;

    LoginState _state = LoginState::NotLoggedIn;
    LoginStatus _last;
    CompletionSource<LoginStatus> _waiters;
    std::optional<CancellationSource> _run;
    // The pause before the next attempt that nobody asks for.
    CancellationSource _pause;
    double _pauseSeconds = 0;
    double _loggedInAt = 0;
    // How long the service waits before it replaces a session that was lost soon.
    double _secondsToReplace = 0;
    Event<LoginState, LoginState> _stateChanged;
    Event<LoginStatus> _loggedIn;
    Event<LoginStatus> _loginFailed;
    Event<LoginStatus> _authorizationFailed;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Core

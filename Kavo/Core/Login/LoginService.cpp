#include "Kavo/Core/Login/LoginService.h"

#include "Kavo/Core/Login/LoginErrors.h"

namespace Kavo::Core {

static const ClassLogger Log("LoginService");

// Before each attempt.
static constexpr int WaitSeconds[] = {0, 1, 2, 5, 7, 10};

static void Report(const std::exception_ptr& error, int attempt) {
    using namespace Errors::Infrastructure::Login;
    const auto message = Text::Format("Login attempt {0} failed", attempt + 1);
    if (LoginErrors::IsWarning(error)) {
        const auto* reason = As<Exception>(error);
        ErrorHandler::Report(AttemptFailedWarning, message + ": " + (reason ? reason->Message() : ""));
    } else {
        ErrorHandler::Report(AttemptFailedError, message, error);
    }
}

void LoginService::Created() {
    _authorizationLost = _authorizationFailures->Failed().Subscribe(
        this, [](LoginService* self, const LoginStatus& status) { self->_authorizationFailed.RaiseReporting(status); });
}

void LoginService::Dispose() {
    _networkChanged.Reset();
    _authorizationLost.Reset();
    if (_run) {
        _run->Cancel();
    }
    _waiters.TryCancel();
}

void LoginService::StartLogin(CancellationToken token) {
    if (!_run) {
        _run.emplace(token);
        _networkChanged = _network->NetworkAvailableChanged().Subscribe(this, &LoginService::OnNetworkAvailableChanged);
        Forget(LogInAsync(_run->Token()), Log, _run->Token());
    }
}

void LoginService::OnNetworkAvailableChanged(bool isAvailable) {
    if (isAvailable && _state == LoginState::Failed) {
        Log->Info("Network available, retrying login");
        Forget(LogInAsync(_run->Token()), Log, _run->Token());
    }
}

Task<LoginStatus> LoginService::WaitForLoginAsync(CancellationToken token) {
    const auto isOver = _state == LoginState::LoggedIn || _state == LoginState::Failed;
    return isOver ? ReadyTask(_last) : Attached(_waiters.Task(), std::move(token));
}

Task<> LoginService::LogInAsync(CancellationToken token) {
    const auto start = FrameClockOfProcess().Real();
    SetState(LoginState::LoggingIn);
    const auto status = co_await TryAsync(token);
    // Who was cancelled may try again, so the others go on waiting.
    if (status.IsCanceled() || token.IsCancelled()) {
        SetState(LoginState::NotLoggedIn);
        co_return;
    }
    Complete(status);
    // A listener may have restarted the app.
    if (!token.IsCancelled()) {
        _analytics->Report(status, std::llround((FrameClockOfProcess().Real() - start) * 1000));
    }
}

Task<LoginStatus> LoginService::TryAsync(CancellationToken token) {
    for (int attempt = 0;; attempt++) {
        if (attempt > 0) {
            Log->Info(Text::Format("Waiting {0}s before attempt {1}", WaitSeconds[attempt], attempt + 1));
            if (!co_await Quietly(Delay(WaitSeconds[attempt], token))) {
                co_return LoginStatus::Canceled();
            }
        }
        const auto login = co_await Settled(AuthenticateAsync(token));
        if (login.IsCompleted()) {
            co_return LoginStatus::Success();
        }
        if (login.IsCancelled() || token.IsCancelled()) {
            co_return LoginStatus::Canceled();
        }
        Report(login.Error(), attempt);
        if (!LoginErrors::IsRetryable(login.Error()) || attempt + 1 == std::ssize(WaitSeconds)) {
            co_return LoginStatus::Failure(login.Error());
        }
    }
}

Task<> LoginService::AuthenticateAsync(CancellationToken token) {
    co_await _authenticator->AuthenticateAsync(std::move(token));
}

void LoginService::SetState(LoginState state) {
    if (const auto before = std::exchange(_state, state); before != state) {
        _stateChanged.RaiseReporting(before, state);
    }
}

// A listener that fails takes the login from nobody.
void LoginService::Complete(const LoginStatus& status) {
    _last = status;
    SetState(status.State);
    (status.IsSuccessful() ? _loggedIn : _loginFailed).RaiseReporting(status);
    if (status.IsSuccessful()) {
        Log->Info("Successfully logged in");
    }
    // Whoever waits from now on gets the status, or waits for another login.
    auto waiters = std::exchange(_waiters, {});
    waiters.TryComplete(status);
}

}  // namespace Kavo::Core

#include "Kavo/Core/Login/LoginService.h"

#include "Kavo/Core/Login/LoginErrors.h"

namespace Kavo::Core {

static const ClassLogger Log("LoginService");

// How long a run waits before each of its attempts.
static constexpr int WaitSeconds[] = {0, 1, 2, 5, 7, 10};
static constexpr int AllAttempts = std::size(WaitSeconds);
// The pauses before the single attempts that follow a failed run.
static constexpr double FirstPauseSeconds = 15;
static constexpr double LongestPauseSeconds = 600;
// The waits before a session is replaced that was lost soon. Without them, a server that refuses each new session would
// get login after login, from all players at once.
static constexpr double FirstReplacementSeconds = 5;
static constexpr double LongestReplacementSeconds = 60;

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
    _subscriptions.push_back(_authorizationFailures->Failed().Subscribe(this, &LoginService::OnAuthorizationFailed));
}

void LoginService::Dispose() {
    _subscriptions.clear();
    if (_run) {
        _run->Cancel();
    }
    _waiters.TryCancel();
}

void LoginService::StartLogin(CancellationToken token) {
    if (!_run) {
        _run.emplace(token);
        _subscriptions.push_back(
            _network->NetworkAvailableChanged().Subscribe(this, &LoginService::OnNetworkAvailableChanged));
        _subscriptions.push_back(_application->ApplicationResume().Subscribe(this, &LoginService::OnResumed));
        Begin(AllAttempts);
    }
}

void LoginService::OnNetworkAvailableChanged(bool isAvailable) {
    if (isAvailable && _state == LoginState::Failed) {
        Log->Info("Network available, retrying login");
        Begin(AllAttempts);
    }
}

void LoginService::OnResumed() {
    if (_state == LoginState::Failed && !LoginErrors::IsFinal(_last.Exception)) {
        Begin(AllAttempts);
    }
}

void LoginService::OnAuthorizationFailed(const LoginStatus& status) {
    _authorizationFailed.RaiseReporting(status);
    // Most failures leave the session as it is, and the next call renews it. If a listener has restarted the app, this
    // login is over.
    if (_state == LoginState::LoggedIn && !_run->IsCancelled() && !_authenticator->HasSession()) {
        Log->Info("The session is lost, logging in again");
        const bool wasNew = FrameClockOfProcess().Real() - _loggedInAt < LongestReplacementSeconds;
        const double seconds = wasNew ? _secondsToReplace : 0;
        _secondsToReplace = std::clamp(2 * seconds, FirstReplacementSeconds, LongestReplacementSeconds);
        Begin(AllAttempts, seconds);
    }
}

Task<LoginStatus> LoginService::WaitForLoginAsync(CancellationToken token) {
    const auto isOver = _state == LoginState::LoggedIn || _state == LoginState::Failed;
    return isOver ? ReadyTask(_last) : Attached(_waiters.Task(), std::move(token));
}

Task<LoginStatus> LoginService::EnsureLoginAsync(CancellationToken token) {
    if (_state == LoginState::Failed && !LoginErrors::IsFinal(_last.Exception)) {
        Begin(1);
    }
    return WaitForLoginAsync(std::move(token));
}

// Begins a run of attempts, unless one is going on.
void LoginService::Begin(int attempts, double secondsBefore) {
    if (_state != LoginState::LoggingIn && !_run->IsCancelled()) {
        std::exchange(_pause, CancellationSource(_run->Token())).Cancel();
        Forget(LogInAsync(attempts, secondsBefore, _run->Token()), Log, _run->Token());
    }
}

Task<> LoginService::LogInAsync(int attempts, double secondsBefore, CancellationToken token) {
    const auto start = FrameClockOfProcess().Real();
    SetState(LoginState::LoggingIn);
    const auto status = co_await TryAsync(attempts, secondsBefore, token);
    // A cancelled login has no result, so those who wait for one go on waiting.
    if (status.IsCanceled() || token.IsCancelled()) {
        SetState(LoginState::NotLoggedIn);
        co_return;
    }
    Complete(status);
    if (token.IsCancelled()) {
        co_return;
    }
    _analytics->Report(status, std::llround((FrameClockOfProcess().Real() - start) * 1000));
    if (status.IsSuccessful()) {
        _pauseSeconds = 0;
    } else if (_state == LoginState::Failed && !LoginErrors::IsFinal(status.Exception)) {
        co_await TryLaterAsync(_pause.Token());
    }
}

Task<> LoginService::TryLaterAsync(CancellationToken token) {
    _pauseSeconds = std::clamp(2 * _pauseSeconds, FirstPauseSeconds, LongestPauseSeconds);
    if (co_await Quietly(Delay(_pauseSeconds, std::move(token)))) {
        Begin(1);
    }
}

Task<LoginStatus> LoginService::TryAsync(int attempts, double secondsBefore, CancellationToken token) {
    for (int attempt = 0;; attempt++) {
        const double seconds = attempt > 0 ? WaitSeconds[attempt] : secondsBefore;
        if (seconds > 0) {
            Log->Info(Text::Format("Waiting {0}s before attempt {1}", seconds, attempt + 1));
            if (!co_await Quietly(Delay(seconds, token))) {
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
        if (!LoginErrors::IsRetryable(login.Error()) || attempt + 1 == attempts) {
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

// A listener that fails doesn't keep the others from hearing of the login.
void LoginService::Complete(const LoginStatus& status) {
    // Whoever waits from now on gets the status, or waits for another login.
    auto waiters = std::exchange(_waiters, {});
    _last = status;
    if (status.IsSuccessful()) {
        _loggedInAt = FrameClockOfProcess().Real();
    }
    SetState(status.State);
    (status.IsSuccessful() ? _loggedIn : _loginFailed).RaiseReporting(status);
    if (status.IsSuccessful()) {
        Log->Info("Successfully logged in");
    }
    // A listener may have restarted the app.
    if (_run->IsCancelled()) {
        waiters.TryCancel();
    } else {
        waiters.TryComplete(status);
    }
}

}  // namespace Kavo::Core

/*
 * Plays both the login and the user data behind it. Succeed() and Fail() first store their data,
 * then change the state, and last raise the event for the outcome, so handlers of either event
 * find everything up to date. Tasks from WaitForLoginAsync() read the same state and resume on the
 * success event.
 */
#pragma once

#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Kavo/Core/Login/IUserDataProvider.h"

namespace Kavo::Core {

// A login that the test scripts:
//
//     login->Succeed("anna");
class TestLogin final : public Object, public ILoginStateProvider, public IUserDataProvider {
public:
    void Succeed(std::string userId) {
        User = std::move(userId);
        Session = "session of " + User;
        Change(LoginState::LoggedIn);
        _loggedIn.Raise(LoginStatus::Success());
    }
    // Without an error, WaitForLoginAsync() goes on waiting.
    void Fail(std::exception_ptr error) {
        // Stored first, because handlers of the state change may call WaitForLoginAsync(), which
        // reads it.
        _error = error;
        Change(LoginState::Failed);
        _loginFailed.Raise(LoginStatus::Failure(std::move(error)));
    }

    Event<LoginState, LoginState>& StateChanged() override { return _stateChanged; }
    Event<LoginStatus>& LoggedIn() override { return _loggedIn; }
    Event<LoginStatus>& LoginFailed() override { return _loginFailed; }
    Event<LoginStatus>& AuthorizationFailed() override { return _authorizationFailed; }
    LoginState State() const override { return _state; }
    Task<LoginStatus> WaitForLoginAsync(CancellationToken token) override {
        // The state counts as well as the error, because Succeed() leaves an older error in place.
        if (State() == LoginState::Failed && _error) {
            co_return LoginStatus::Failure(_error);
        }
        if (!IsLoggedIn()) {
            // Only a later Succeed() raises this event; a Fail() during the wait doesn't.
            co_await WaitForNext(_loggedIn, nullptr, std::move(token));
        }
        co_return LoginStatus::Success();
    }

    std::string UserId() const override { return User; }
    std::string SessionId() const override { return Session; }
    std::string UserReferenceId() const override { return "reference of " + User; }
    std::string SessionToken() const override { return "token of " + User; }
    bool IsAccountDeleted() const override { return IsDeleted; }
    bool SetIsAccountDeleted(bool isDeleted) override {
        // Changes even if the disk is full: then only the result, false, tells that it wasn't
        // saved.
        IsDeleted = isDeleted;
        return !IsDiskFull;
    }

    std::string User;
    std::string Session = "temporary";
    bool IsDeleted = false;
    bool IsDiskFull = false;

private:
    void Change(LoginState state) {
        // State() is already new when handlers run. The event is also raised if the state stays
        // the same, as after a second Succeed().
        const auto before = std::exchange(_state, state);
        _stateChanged.Raise(before, state);
    }

    LoginState _state = LoginState::NotLoggedIn;
    std::exception_ptr _error;
    Event<LoginState, LoginState> _stateChanged;
    Event<LoginStatus> _loggedIn;
    Event<LoginStatus> _loginFailed;
    Event<LoginStatus> _authorizationFailed;
};

}  // namespace Kavo::Core

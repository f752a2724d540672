#pragma once

namespace Kavo::Core {

enum class LoginState : std::int32_t { NotLoggedIn, LoggingIn, LoggedIn, Failed };
BOOST_DESCRIBE_ENUM(LoginState, NotLoggedIn, LoggingIn, LoggedIn, Failed)

// How a login ended. A cancelled one counts as failed too.
struct LoginStatus {
    static LoginStatus Success() { return {LoginState::LoggedIn, nullptr}; }
    static LoginStatus Failure(std::exception_ptr exception) { return {LoginState::Failed, std::move(exception)}; }
    static LoginStatus Canceled() { return Failure(std::make_exception_ptr(OperationCanceled())); }

    bool IsSuccessful() const { return State == LoginState::LoggedIn; }
    bool IsFailed() const { return State == LoginState::Failed; }
    bool IsCanceled() const { return IsCancellation(Exception); }

    LoginState State = LoginState::NotLoggedIn;
    std::exception_ptr Exception;
};

// Tells whether the back end knows the player. Code that needs an authorised call waits for that here. Main thread
// only.
class ILoginStateProvider {
public:
    virtual ~ILoginStateProvider() = default;

    // Raised with the state before and the new one.
    virtual Event<LoginState, LoginState>& StateChanged() = 0;
    virtual Event<LoginStatus>& LoggedIn() = 0;
    virtual Event<LoginStatus>& LoginFailed() = 0;
    // Raised when a session could not be renewed later on.
    virtual Event<LoginStatus>& AuthorizationFailed() = 0;

    virtual LoginState State() const = 0;
    bool IsLoggedIn() const { return State() == LoginState::LoggedIn; }
    // Ends at once after a success or a failure, else when the login ends. The token ends this wait only.
    virtual Task<LoginStatus> WaitForLoginAsync(CancellationToken token) = 0;
    // For what the player waits for: after a failure, this tries to log in once more at once, and waits for that.
    virtual Task<LoginStatus> EnsureLoginAsync(CancellationToken token) { return WaitForLoginAsync(std::move(token)); }
};

}  // namespace Kavo::Core

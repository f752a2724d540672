/*
 * Wraps an authorization facade so that a failed token request is also raised as an event. Both
 * token calls go through ObserveAsync(), which waits for the outcome, raises Failed() if there is
 * no token, and then hands the caller the same token or error. Listeners need only the source, not
 * the facade that failed.
 */
#pragma once

#include "Kavo/Core/Login/ILoginStateProvider.h"
#include "Libraries/UserService/IAuthorizationFacade.h"

namespace Kavo::Core {

// Tells, on the main thread, of sessions that couldn't be renewed, whoever needed them.
class AuthorizationFailureSource final : public Object {
public:
    Event<LoginStatus>& Failed() { return _failed; }

private:
    Event<LoginStatus> _failed;
};

// Authorizes by the player's session, and reports failures to the AuthorizationFailureSource.
class ObservingAuthorizationFacade final : public Object, public UserService::IAuthorizationFacade {
public:
    ObservingAuthorizationFacade(Ref<IAuthorizationFacade> inner, Ref<AuthorizationFailureSource> failures)
        : _inner(std::move(inner)), _failures(std::move(failures)) {}

    // Passed on as it is; only the two requests for a token are observed.
    Event<std::string>& SessionTokenUpdated() override { return _inner->SessionTokenUpdated(); }
    Task<std::string> GetSessionTokenAsync() override { return ObserveAsync(_inner->GetSessionTokenAsync()); }
    Task<std::string> RefreshSessionTokenAsync() override { return ObserveAsync(_inner->RefreshSessionTokenAsync()); }

private:
    Task<std::string> ObserveAsync(Task<std::string> request) {
        // Settled() turns an exception into a value, because C++ allows no co_await inside a catch
        // block, and the failure path has to wait for the main thread.
        auto outcome = co_await Settled(std::move(request));
        if (!outcome.IsCompleted()) {
            // Only a failure changes to the main thread. After a success, the caller goes on
            // without that wait.
            co_await MainThread();
            _failures->Failed().RaiseReporting(LoginStatus::Failure(outcome.Error()));
        }
        // After a failure this throws the error, so the caller learns of it as well as the
        // listeners.
        co_return outcome.Value();
    }

    const Ref<IAuthorizationFacade> _inner;
    const Ref<AuthorizationFailureSource> _failures;
};

}  // namespace Kavo::Core

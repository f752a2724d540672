#include "Libraries/UserService/AuthorizationFacade.h"

namespace UserService {

Task<std::string> AuthorizationFacade::GetSessionTokenAsync() {
    co_await MainThread();
    RequireSession();
    if (!_renewal && _contexts->IsLoggedIn(true)) {
        co_return _contexts->AuthorizationContext()->SessionToken->Value;
    }
    co_return co_await RefreshSessionTokenAsync();
}

Task<std::string> AuthorizationFacade::RefreshSessionTokenAsync() {
    co_await MainThread();
    RequireSession();
    if (_renewal) {
        co_return co_await _renewal->Task();
    }
    const auto renewal = std::make_shared<CompletionSource<std::string>>();
    _renewal = renewal;
    auto outcome = co_await Settled(RenewAsync());
    _renewal = nullptr;
    if (outcome.IsCompleted()) {
        renewal->TryComplete(outcome.Value());
    } else {
        renewal->TryFail(outcome.Error());
    }
    co_return outcome.Value();
}

void AuthorizationFacade::RequireSession() const {
    if (!_contexts->IsLoggedIn(false)) {
        throw InvalidOperationError("Authentication is required.");
    }
}

// Several callers may wait for this, so none of them can cancel it.
Task<std::string> AuthorizationFacade::RenewAsync() {
    const auto refreshed = co_await Settled(_refresh->RefreshAsync(_ending.Token()));
    if (As<LoginFailedException>(refreshed.Error())) {
        throw UnauthorizedException("Refresh session token is unavailable. Please authenticate again.");
    }
    refreshed.Rethrow();
    auto token = _contexts->AuthorizationContext()->SessionToken.value_or(Token()).Value;
    _sessionTokenUpdated.RaiseReporting(token);
    co_return token;
}

}  // namespace UserService

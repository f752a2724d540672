#include "Libraries/Halcy.PaymentFlow/SubscriptionStateDataProvider.h"

namespace Halcy::PaymentFlow {

using Payments::SubscriptionPaymentService::SubscriptionsState;

Task<SubscriptionsState> SubscriptionStateDataProvider::GetSubscriptionState(CancellationToken token) {
    if (_lastSessionToken.empty()) {
        co_await IsSessionTokenChanged();
        token.ThrowIfCancelled();
    }
    if (!_refresh || _refresh.IsFinished()) {
        _refresh = RefreshIfNeededAsync();
    }
    // Keeps the task alive, as another refresh may begin meanwhile.
    const auto refresh = _refresh;
    co_await refresh;
    co_return *_state;
}

Task<> SubscriptionStateDataProvider::RefreshIfNeededAsync() {
    // The state is invalid until the refresh has ended well.
    const auto wasValid = std::exchange(_isStateValid, false);
    if (!wasValid || co_await IsSessionTokenChanged()) {
        auto state = co_await _client->GetSubscriptionsState(_merchantType, {});
        co_await MainThread();
        _state = std::move(state);
    }
    _isStateValid = true;
}

Task<bool> SubscriptionStateDataProvider::IsSessionTokenChanged() {
    auto sessionToken = co_await _getSessionToken();
    co_await MainThread();
    co_return std::exchange(_lastSessionToken, sessionToken) != sessionToken;
}

}  // namespace Halcy::PaymentFlow

#pragma once

#include "Libraries/Halcy.Payments/SubscriptionPaymentApiService.h"

namespace Halcy::PaymentFlow {

using namespace Base;

// Gives the token of the player's session, by which others notice a new session.
using GetSessionToken = std::function<Task<std::string>()>;

// Knows the player's subscriptions. It asks the service once for each session, and again after a failure. Main thread
// only.
class SubscriptionStateDataProvider final : public Object {
public:
    SubscriptionStateDataProvider(Ref<Payments::SubscriptionPaymentService::ISubscriptionPaymentApiService> client,
                                  std::string merchantType, GetSessionToken getSessionToken)
        : _client(std::move(client)),
          _merchantType(std::move(merchantType)),
          _getSessionToken(std::move(getSessionToken)) {}

    const std::string& MerchantType() const { return _merchantType; }
    Task<Payments::SubscriptionPaymentService::SubscriptionsState> GetSubscriptionState(CancellationToken token);

private:
    Task<> RefreshIfNeededAsync();
    // Whether the session has another token than at the last call. Remembers the token for the next call.
    Task<bool> IsSessionTokenChanged();

    const Ref<Payments::SubscriptionPaymentService::ISubscriptionPaymentApiService> _client;
    const std::string _merchantType;
    const GetSessionToken _getSessionToken;
    std::string _lastSessionToken;
    std::optional<Payments::SubscriptionPaymentService::SubscriptionsState> _state;
    bool _isStateValid = false;
    // The refresh that is running, or the last one.
    Task<> _refresh;
};

}  // namespace Halcy::PaymentFlow

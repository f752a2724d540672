#pragma once

#include "Libraries/Halcy.Payments/SubscriptionPaymentApiService.h"

namespace Halcy::PaymentFlow {

using namespace Base;

// The token of the player's session, for all that goes by the session.
using GetSessionToken = std::function<Task<std::string>()>;

// What the player has subscribed to. It is asked for once a session, and again after a failure. Main thread only.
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
    // And remembers the new one.
    Task<bool> IsSessionTokenChanged();

    const Ref<Payments::SubscriptionPaymentService::ISubscriptionPaymentApiService> _client;
    const std::string _merchantType;
    const GetSessionToken _getSessionToken;
    std::string _lastSessionToken;
    std::optional<Payments::SubscriptionPaymentService::SubscriptionsState> _state;
    bool _isStateValid = false;
    // The one that runs, or the last.
    Task<> _refresh;
};

}  // namespace Halcy::PaymentFlow

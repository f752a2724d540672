#pragma once

#include "Kavo/Features/Payments/BuyProductRequest.h"

namespace Kavo::Features::Payments {

// Buys everything that the game sells: takes the price, shows the rewards over the lobby until they have landed, and
// tells the player what went wrong. Only when he can't pay a price from his balances (Refused), the caller has to tell
// him. The caller also sees to it that one purchase runs at a time.
//
//     const auto result = co_await _buyProduct->ExecuteAsync(
//         BuyProductRequest::ForBalance([this] { return TrySpendCoins(80); }, title, [this] { return Grant(); }),
//         token);
class IBuyProductCommand {
public:
    virtual ~IBuyProductCommand() = default;
    virtual Task<BuyProductResult> ExecuteAsync(BuyProductRequest request, CancellationToken token) = 0;
};

}  // namespace Kavo::Features::Payments

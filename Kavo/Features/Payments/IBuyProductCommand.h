#pragma once

#include "Kavo/Features/Payments/BuyProductRequest.h"

namespace Kavo::Features::Payments {

// Where everything in the game is bought. It takes the price, shows the rewards over the lobby until they have landed,
// and says what went wrong, except for a price that could not be paid from the balances (Refused): that is the
// caller's. One purchase at a time is the caller's business, too.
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

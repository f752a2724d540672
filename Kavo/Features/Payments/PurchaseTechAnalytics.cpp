/*
 * Completes a purchase event just before it is sent; without a cached price, the price fields stay
 * as the caller left them.
 */
#include "Kavo/Features/Payments/PurchaseTechAnalytics.h"

namespace Kavo::Features::Payments {

void PurchaseTechAnalytics::Report(PurchaseEventData data) const {
    if (data.TransactionTicket == 0) {
        data.TransactionTicket.reset();
    }
    if (const auto price = _prices->GetCachedPrice(data.ProductName)) {
        data.PriceAmount = price->Amount;
        data.CurrencyCode = price->CurrencyCode;
    }
    _sender->SendEvent(std::move(data));
}

}  // namespace Kavo::Features::Payments

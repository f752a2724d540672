#pragma once

#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Features/Payments/IProductPriceService.h"

namespace Kavo::Features::Payments {

struct PurchaseEventData {
    static constexpr auto EventName = "PURCHASE";
    // One of AnalyticsResultConsts.
    std::string Result;
    std::int64_t DurationMs = 0;
    std::optional<std::string> ErrorType;
    std::string ProductName;
    std::optional<std::int64_t> TransactionTicket;
    std::optional<Decimal> PriceAmount;
    std::optional<std::string> CurrencyCode;
    bool IsRecovered = false;
};
BOOST_DESCRIBE_STRUCT(PurchaseEventData, (),
                      (Result, DurationMs, ErrorType, ProductName, TransactionTicket, PriceAmount, CurrencyCode,
                       IsRecovered))

// Reports how each purchase ended.
class PurchaseTechAnalytics final : public Object {
public:
    PurchaseTechAnalytics(Ref<ITechAnalyticsSender> sender, Ref<IProductPriceService> prices)
        : _sender(std::move(sender)), _prices(std::move(prices)) {}

    // Adds the product's price if it is known, and leaves out a ticket that is 0.
    void Report(PurchaseEventData data) const;

private:
    const Ref<ITechAnalyticsSender> _sender;
    const Ref<IProductPriceService> _prices;
};

}  // namespace Kavo::Features::Payments

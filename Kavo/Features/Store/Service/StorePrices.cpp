/*
 * Turns costs into the text on price labels, and asks for the app store's prices ahead of time so
 * that those texts can use them. The formatter only reads what the price service has cached and
 * never waits: without a cached price it writes the configured value in dollars. The prewarmer
 * asks the same service to fetch the products whenever the configuration changes or eligibility is
 * ready.
 */
#include "Kavo/Features/Store/Service/StorePrices.h"

namespace Kavo::Features::Store {

static const ClassLogger Log("StorePricePrewarmer");

std::string StorePriceFormatter::FormatPrice(const StoreCostDataModel& cost) const {
    if (cost.Type == StoreCostType::Coins) {
        return Text::AtMost(cost.PriceValue, 2);
    }
    const auto price = _prices->GetCachedPrice(cost.ProductName.value_or(""));
    return price ? price->FormattedPrice : "$" + Text::Fixed(cost.PriceValue, 2);
}

std::string StorePriceFormatter::FormatOldPrice(const StoreCostDataModel& cost) const {
    const auto old = cost.OldPriceValue.value_or(0);
    if (old <= 0) {
        return "";
    }
    if (cost.Type == StoreCostType::Coins) {
        return Text::AtMost(old, 2);
    }
    // The current price is the divisor below, so it must be above zero. With 4.99 configured, 9.98
    // as the old price and 4.49 from the app store, the label shows 4.49 * 9.98 / 4.99 = 8.98,
    // which keeps the discount at one half.
    if (cost.PriceValue <= 0) {
        return "";
    }
    const auto price = _prices->GetCachedPrice(cost.ProductName.value_or(""));
    return price ? price->FormattedPriceStyle.Format(price->Amount * Decimal(old) / Decimal(cost.PriceValue))
                 : "$" + Text::Fixed(old, 2);
}

void StorePricePrewarmer::OnStart() {
    ControllerWithResultBase::OnStart();
    UntilStopped(_config->Changed().Subscribe(this, &StorePricePrewarmer::Prewarm));
    UntilStopped(_eligibility->Ready().Subscribe(this, &StorePricePrewarmer::Prewarm));
    // The configuration may be there already, and then no event would announce it.
    Prewarm();
}

void StorePricePrewarmer::Prewarm() {
    const auto entry = _config->GetActiveEntry();
    if (!entry || !entry->Data->Sections) {
        return;
    }
    // A set, so that a product sold by several items is asked for once.
    OrderedSet<std::string> names;
    const auto add = [&](const StoreItemDataModel& item) {
        if (item.Cost.Type == StoreCostType::RealMoney && !item.Cost.ProductName.value_or("").empty()) {
            names.insert(*item.Cost.ProductName);
        }
    };
    std::ranges::for_each(entry->Data->Sections->Offers, add);
    for (const auto& group : entry->Data->Sections->Singles) {
        std::ranges::for_each(group.Items, add);
    }
    if (!names.empty()) {
        Forget(_prices->FetchProductsAsync({names.begin(), names.end()}, {}), Log, {});
    }
}

}  // namespace Kavo::Features::Store

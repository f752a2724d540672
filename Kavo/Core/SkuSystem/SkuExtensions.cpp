/*
 * Translates between SkuId with a whole amount and the looser data model. The getters share
 * GetInt(), which settles what a missing, fractional or oversized number becomes.
 */
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Core::SkuExtensions {

SkuItemDataModel Create(SkuId skuId, int amount) {
    return {.SkuId = static_cast<std::int64_t>(skuId), .SkuData = {{"amount", amount}}};
}

SkuId GetSkuId(const SkuItemDataModel& sku) {
    // Checks the range, not the names: 5 comes back as an unnamed SkuId, while 4310397297 is
    // Unknown instead of wrapping to 15430001.
    return std::in_range<std::int32_t>(sku.SkuId) ? static_cast<SkuId>(sku.SkuId) : SkuId::Unknown;
}

int GetAmount(const SkuItemDataModel& sku) {
    return GetInt(sku, "amount");
}

int GetOldAmount(const SkuItemDataModel& sku) {
    return GetInt(sku, "oldAmount");
}

int GetInt(const SkuItemDataModel& sku, const std::string& key) {
    auto found = sku.SkuData.find(key);
    if (found == sku.SkuData.end()) {
        return 0;
    }
    const auto* fraction = found->second.if_double();
    // Rounds in 64 bits first, so 37.5 gives 38, and 1e10 reaches Narrow() whole, which throws.
    return fraction ? Narrow<int>(RoundToInt<std::int64_t>(*fraction)) : Json::FromValue<int>(found->second);
}

int Sum(int amount, int another) {
    using Limits = std::numeric_limits<int>;
    // Adds in 64 bits, as int overflow is undefined: 2147483647 + 1 is clamped to 2147483647.
    return static_cast<int>(std::clamp<std::int64_t>(std::int64_t{amount} + another, Limits::min(), Limits::max()));
}

SkuCollectionDto ToCollection(const OrderedMap<SkuId, int>& amounts, std::string rewardId) {
    SkuCollectionDto collection{.RewardId = std::move(rewardId)};
    for (const auto& [skuId, amount] : amounts) {
        collection.Skus.push_back(Create(skuId, amount));
    }
    return collection;
}

}  // namespace Kavo::Core::SkuExtensions

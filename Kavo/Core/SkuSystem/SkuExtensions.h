#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

// Helpers that make SKU items and read what they say.
namespace Kavo::Core::SkuExtensions {

SkuItemDataModel Create(SkuId skuId, int amount);
// `Unknown` for an id that no item can have.
SkuId GetSkuId(const SkuItemDataModel& sku);
int GetAmount(const SkuItemDataModel& sku);
// The amount before a discount.
int GetOldAmount(const SkuItemDataModel& sku);
// Returns 0 when the value is missing; throws if it is no number, or too large.
int GetInt(const SkuItemDataModel& sku, const std::string& key);
// The sum, as far as a balance can hold it.
int Sum(int amount, int another);
SkuCollectionDto ToCollection(const OrderedMap<SkuId, int>& amounts, std::string rewardId);

}  // namespace Kavo::Core::SkuExtensions

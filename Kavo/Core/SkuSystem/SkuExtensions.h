#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"
#include "Kavo/Core/SkuSystem/SkuId.h"

// What SKU items say of themselves.
namespace Kavo::Core::SkuExtensions {

SkuItemDataModel Create(SkuId skuId, int amount);
// `Unknown` for an id that no item can have.
SkuId GetSkuId(const SkuItemDataModel& sku);
int GetAmount(const SkuItemDataModel& sku);
// Before a discount.
int GetOldAmount(const SkuItemDataModel& sku);
// 0 when it is missing; throws for what is no number of its size.
int GetInt(const SkuItemDataModel& sku, const std::string& key);
// As much of both as a balance can hold.
int Sum(int amount, int another);
SkuCollectionDto ToCollection(const OrderedMap<SkuId, int>& amounts, std::string rewardId);

}  // namespace Kavo::Core::SkuExtensions

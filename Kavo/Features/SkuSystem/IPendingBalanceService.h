#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"

namespace Kavo::Features::SkuSystem {

// Amounts that the player has already, but hasn't seen arrive: counters show the balance without them, and rise as they
// land. An operation is one reward on its way, named by its id. All of this is forgotten with the app scope.
class IPendingBalanceService {
public:
    virtual ~IPendingBalanceService() = default;

    virtual Event<SkuId>& PendingChanged() = 0;

    virtual void Add(const std::string& operationId, const SkuCollectionDto& reward) = 0;
    // Called when a part has landed. Does nothing if less than that is pending.
    virtual void Confirm(const std::string& operationId, SkuId skuId, int amount) = 0;
    virtual void ConfirmAll(const std::string& operationId) = 0;
    virtual void ConfirmAll(const std::vector<std::string>& operationIds) = 0;

    virtual int GetPendingAmount(SkuId skuId) const = 0;
    virtual int GetPendingAmount(const std::string& operationId, SkuId skuId) const = 0;
    // Empty when nothing is pending.
    virtual std::optional<SkuCollectionDto> GetPendingReward(const std::string& operationId) const = 0;
};

// Divides an amount among the icons that fly: 10 over 3 gives 4, 3, 3. Empty if either is below 1.
std::vector<int> SplitIntoBatches(int amount, int flyingItemsCount);

}  // namespace Kavo::Features::SkuSystem

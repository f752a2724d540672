#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"

namespace Kavo::Features::SkuSystem {

// What the player has already and hasn't seen arrive: counters show the balance without it, and rise as it lands. An
// operation is one reward on its way, named by its id. All of it is forgotten with the app scope.
class IPendingBalanceService {
public:
    virtual ~IPendingBalanceService() = default;

    virtual Event<SkuId>& PendingChanged() = 0;

    virtual void Add(const std::string& operationId, const SkuCollectionDto& reward) = 0;
    // A part has landed. Does nothing if so much isn't pending.
    virtual void Confirm(const std::string& operationId, SkuId skuId, int amount) = 0;
    virtual void ConfirmAll(const std::string& operationId) = 0;
    virtual void ConfirmAll(const std::vector<std::string>& operationIds) = 0;

    virtual int GetPendingAmount(SkuId skuId) const = 0;
    virtual int GetPendingAmount(const std::string& operationId, SkuId skuId) const = 0;
    // Empty when nothing is pending.
    virtual std::optional<SkuCollectionDto> GetPendingReward(const std::string& operationId) const = 0;
};

// An amount spread over the things that fly: 10 over 3 gives 4, 3, 3. Empty if either is below 1.
std::vector<int> SplitIntoBatches(int amount, int flyingItemsCount);

}  // namespace Kavo::Features::SkuSystem

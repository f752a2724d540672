/*
 * Holds the amounts that are still on their way, in memory only, so they end with this object.
 * Add() and the confirming methods change the map and raise an event for each item affected, while
 * the getters just read it.
 */
#pragma once

#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"

namespace Kavo::Features::SkuSystem {

class PendingBalanceService final : public Object, public IPendingBalanceService {
public:
    Event<SkuId>& PendingChanged() override { return _pendingChanged; }

    void Add(const std::string& operationId, const SkuCollectionDto& reward) override;
    void Confirm(const std::string& operationId, SkuId skuId, int amount) override;
    void ConfirmAll(const std::string& operationId) override;
    void ConfirmAll(const std::vector<std::string>& operationIds) override;
    int GetPendingAmount(SkuId skuId) const override;
    int GetPendingAmount(const std::string& operationId, SkuId skuId) const override;
    std::optional<SkuCollectionDto> GetPendingReward(const std::string& operationId) const override;

private:
    // All amounts are above 0, and no operation is empty.
    std::map<std::string, OrderedMap<SkuId, int>> _operations;
    // Carries the item but no amount, so listeners have to ask GetPendingAmount().
    Event<SkuId> _pendingChanged;
};

}  // namespace Kavo::Features::SkuSystem

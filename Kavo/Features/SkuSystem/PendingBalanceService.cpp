/*
 * Keeps pending amounts by operation and item. Add() builds them up, Confirm() takes them off in
 * parts, and ConfirmAll() drops what is left of an operation. Whatever reaches 0 is erased, so an
 * operation that can be found has something pending. PendingChanged is raised after the amounts
 * are updated, so listeners can read the new state at once.
 */
#include "Kavo/Features/SkuSystem/PendingBalanceService.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

void PendingBalanceService::Add(const std::string& operationId, const SkuCollectionDto& reward) {
    if (operationId.empty()) {
        return;
    }
    for (const auto& sku : reward.Skus) {
        const auto skuId = SkuExtensions::GetSkuId(sku);
        if (const auto amount = SkuExtensions::GetAmount(sku); amount > 0) {
            // Indexing creates missing entries, so it is done only for amounts above 0. A second
            // reward under the same id adds to what is still pending.
            auto& pending = _operations[operationId][skuId];
            pending = SkuExtensions::Sum(pending, amount);
            _pendingChanged.RaiseReporting(skuId);
        }
    }
}

void PendingBalanceService::Confirm(const std::string& operationId, SkuId skuId, int amount) {
    const auto pending = GetPendingAmount(operationId, skuId);
    // Too large an amount is refused as a whole: with 3 pending, confirming 4 leaves 3. Past this
    // check the operation and the item surely exist, so the result of find() below needs no check.
    if (amount <= 0 || pending < amount) {
        return;
    }
    auto operation = _operations.find(operationId);
    operation->second[skuId] = pending - amount;
    if (pending == amount) {
        operation->second.erase(skuId);
    }
    if (operation->second.empty()) {
        _operations.erase(operation);
    }
    _pendingChanged.RaiseReporting(skuId);
}

void PendingBalanceService::ConfirmAll(const std::string& operationId) {
    // Taken out as a whole before the first event, so listeners find none of its items pending. A
    // second call finds nothing and raises nothing.
    if (auto operation = _operations.extract(operationId)) {
        for (const auto& [skuId, amount] : operation.mapped()) {
            _pendingChanged.RaiseReporting(skuId);
        }
    }
}

void PendingBalanceService::ConfirmAll(const std::vector<std::string>& operationIds) {
    for (const auto& operationId : operationIds) {
        ConfirmAll(operationId);
    }
}

int PendingBalanceService::GetPendingAmount(SkuId skuId) const {
    int sum = 0;
    for (const auto& [operationId, amounts] : _operations) {
        sum = SkuExtensions::Sum(sum, GetPendingAmount(operationId, skuId));
    }
    return sum;
}

int PendingBalanceService::GetPendingAmount(const std::string& operationId, SkuId skuId) const {
    const auto operation = _operations.find(operationId);
    if (operation == _operations.end()) {
        return 0;
    }
    const auto amount = operation->second.find(skuId);
    return amount == operation->second.end() ? 0 : amount->second;
}

std::optional<SkuCollectionDto> PendingBalanceService::GetPendingReward(const std::string& operationId) const {
    const auto operation = _operations.find(operationId);
    return operation == _operations.end() ? std::nullopt
                                          : std::optional(SkuExtensions::ToCollection(operation->second, operationId));
}

std::vector<int> SplitIntoBatches(int amount, int flyingItemsCount) {
    if (amount < 1 || flyingItemsCount < 1) {
        return {};
    }
    std::vector<int> batches(static_cast<std::size_t>(flyingItemsCount), amount / flyingItemsCount);
    // The remainder goes to the first batches, one each: 10 over 4 gives 3, 3, 2, 2. With more
    // icons than units, the last ones carry 0: 2 over 3 gives 1, 1, 0.
    std::for_each_n(batches.begin(), amount % flyingItemsCount, [](int& batch) { batch++; });
    return batches;
}

}  // namespace Kavo::Features::SkuSystem

/*
 * Declares the service that pays rewards. Content comes from the rewards registry, and the balance
 * service adds the amounts. Rewards that the player shall see arrive also go to the pending
 * balances, once the store has committed.
 */
#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::SkuSystem {

class RewardClaimService final : public Object, public IRewardClaimService {
public:
    RewardClaimService(Ref<IRewardsRegistry> rewards, Ref<IBalanceService> balances,
                       Ref<IPendingBalanceService> pending, Ref<IKeyValueStorage> storage, Ref<IBalanceContext> context)
        : _rewards(std::move(rewards)),
          _balances(std::move(balances)),
          _pending(std::move(pending)),
          _storage(std::move(storage)),
          _context(std::move(context)) {}

    void Claim(const std::string& rewardId) override;
    void ClaimAsPending(const std::string& rewardId) override;
    void Claim(const SkuCollectionDto& reward) override;

private:
    // The name is empty when there is no balance context. The caller has to commit the result.
    Transaction BeginTransaction();

    Ref<IRewardsRegistry> _rewards;
    Ref<IBalanceService> _balances;
    // ClaimAsPending() copies this reference into its callback, which therefore doesn't use the
    // claim service itself.
    Ref<IPendingBalanceService> _pending;
    Ref<IKeyValueStorage> _storage;
    Ref<IBalanceContext> _context;
};

}  // namespace Kavo::Features::SkuSystem

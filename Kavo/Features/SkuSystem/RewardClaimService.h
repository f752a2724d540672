#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::SkuSystem {

class RewardClaimService final : public Object, public IRewardClaimService {
public:
    RewardClaimService(Ref<IRewardsRegistry> rewards, Ref<IBalanceService> balances, Ref<IKeyValueStorage> storage,
                       Ref<IBalanceContext> context)
        : _rewards(std::move(rewards)),
          _balances(std::move(balances)),
          _storage(std::move(storage)),
          _context(std::move(context)) {}

    void Claim(const std::string& rewardId) override;
    void Claim(const SkuCollectionDto& reward) override;

private:
    Ref<IRewardsRegistry> _rewards;
    Ref<IBalanceService> _balances;
    Ref<IKeyValueStorage> _storage;
    Ref<IBalanceContext> _context;
};

}  // namespace Kavo::Features::SkuSystem

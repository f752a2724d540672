#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/DailyReward/DailyRewardFeature.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::DailyReward {

class IDailyRewardService {
public:
    static constexpr auto RewardId = SkuSystem::RewardIds::DailyReward;

    virtual ~IDailyRewardService() = default;
    // When the next reward is to be expected; SmallestTime if nobody knows.
    virtual IReadonlyReactiveProperty<UtcTime>& NextAvailableTime() = 0;
    // Pays the reward of the active event. False if it was paid before, or if paying it has failed since the app
    // started. Throws if it can't be stored; then nothing is paid, and the next start of the app tries again.
    virtual bool Claim() = 0;
};

class DailyRewardService final : public Object, public IDailyRewardService {
public:
    DailyRewardService(Ref<SkuSystem::IRewardsRegistry> rewards, Ref<DailyRewardFeatureConfiguration> configuration,
                       Ref<DailyRewardFeatureState> state, Ref<SkuSystem::IRewardClaimService> rewardClaim,
                       Ref<SkuSystem::IBalanceContext> balanceContext, Ref<IKeyValueStorage> storage)
        : _rewards(std::move(rewards)),
          _configuration(std::move(configuration)),
          _state(std::move(state)),
          _rewardClaim(std::move(rewardClaim)),
          _balanceContext(std::move(balanceContext)),
          _storage(std::move(storage)) {}

    IReadonlyReactiveProperty<UtcTime>& NextAvailableTime() override { return _nextAvailableTime; }
    bool Claim() override;

    void Created() override;
    void Dispose() override { _subscriptions.clear(); }

private:
    void UpdateNextAvailableTime();

    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<DailyRewardFeatureConfiguration> _configuration;
    Ref<DailyRewardFeatureState> _state;
    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<IKeyValueStorage> _storage;

    ReactiveProperty<UtcTime> _nextAvailableTime{SmallestTime};
    // The events, with their runs, whose reward couldn't be paid. Such a failure reverts the state, which would make
    // the game claim the reward again at once.
    std::set<std::string> _failedRuns;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::DailyReward

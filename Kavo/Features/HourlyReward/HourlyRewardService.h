#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/HourlyReward/HourlyRewardFeature.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::HourlyReward {

class IHourlyRewardService {
public:
    static constexpr auto RewardId = SkuSystem::RewardIds::HourlyReward;

    virtual ~IHourlyRewardService() = default;
    virtual IReadonlyReactiveProperty<UtcTime>& NextClaimTimeUtc() = 0;
    // Whether the feature runs, not whether there is something to claim.
    virtual IReadonlyReactiveProperty<bool>& IsAvailable() = 0;
    // Throws if it can't be claimed now, or can't be stored; then nothing has changed. What is paid is pending under
    // the reward's id until it has flown.
    virtual void Claim() = 0;
};

class HourlyRewardService final : public Object, public IHourlyRewardService {
public:
    HourlyRewardService(Ref<SkuSystem::IRewardClaimService> rewardClaim, Ref<IClock> clock,
                        Ref<HourlyRewardFeatureConfiguration> configuration, Ref<HourlyRewardFeatureState> state,
                        Ref<SkuSystem::IBalanceContext> balanceContext, Ref<IKeyValueStorage> storage)
        : _rewardClaim(std::move(rewardClaim)),
          _clock(std::move(clock)),
          _configuration(std::move(configuration)),
          _state(std::move(state)),
          _balanceContext(std::move(balanceContext)),
          _storage(std::move(storage)) {}

    void Activate();
    void Deactivate();

    IReadonlyReactiveProperty<UtcTime>& NextClaimTimeUtc() override { return _nextClaimTime; }
    IReadonlyReactiveProperty<bool>& IsAvailable() override { return _isAvailable; }
    void Claim() override;
    // For developers: the reward can be claimed at once.
    void ResetClaimTime();

private:
    UtcTime LastClaimTime() const { return _state->Data()->LastClaimTime.value_or(SmallestTime); }
    void PublishClaimTime();

    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    Ref<IClock> _clock;
    Ref<HourlyRewardFeatureConfiguration> _configuration;
    Ref<HourlyRewardFeatureState> _state;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<IKeyValueStorage> _storage;

    TimeSpan _interval = Seconds(HourlyRewardConfigDto::DefaultSecondsInterval);
    ReactiveProperty<UtcTime> _nextClaimTime{SmallestTime};
    ReactiveProperty<bool> _isAvailable;
    Subscription _stateChanged;
};

}  // namespace Kavo::Features::HourlyReward

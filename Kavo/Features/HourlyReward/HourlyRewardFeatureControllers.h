#pragma once

#include "Kavo/Features/HourlyReward/HourlyRewardService.h"

namespace Kavo::Features::HourlyReward {

// Keeps the feature active as long as this controller runs.
class HourlyRewardFeatureController final : public ControllerWithResultBase<> {
public:
    HourlyRewardFeatureController(Ref<HourlyRewardFeatureConfiguration> configuration,
                                  Ref<SkuSystem::IRewardsRegistry> rewards, Ref<HourlyRewardService> service)
        : _configuration(std::move(configuration)), _rewards(std::move(rewards)), _service(std::move(service)) {}

private:
    void OnStart() override;
    void OnStop() override;

    Ref<HourlyRewardFeatureConfiguration> _configuration;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<HourlyRewardService> _service;
};

// Waits until the player has come far enough; from then on the feature runs until the app restarts.
class HourlyRewardFeatureRootController final : public ControllerWithResultBase<> {
public:
    explicit HourlyRewardFeatureRootController(Ref<HourlyRewardFeatureRunChecker> checker)
        : _checker(std::move(checker)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;

    Ref<HourlyRewardFeatureRunChecker> _checker;
};

}  // namespace Kavo::Features::HourlyReward

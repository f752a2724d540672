#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"

// A reward that the player gets once in each event, without doing anything: its configuration from the server, and what
// the game remembers of it.
namespace Kavo::Features::DailyReward {

struct DailyRewardConfiguration {
    std::vector<SkuItemDataModel> Rewards;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&DailyRewardConfiguration::Rewards, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(DailyRewardConfiguration, (), (Rewards))

class DailyRewardFeatureConfiguration final : public FeatureConfiguration<DailyRewardConfiguration> {
public:
    std::string Key() const override { return "daily_reward"; }

private:
    bool IsValid(const DailyRewardConfiguration& data) const override { return !data.Rewards.empty(); }
};

// The events whose reward was paid.
class DailyRewardFeatureState final : public FeatureRetirementState<> {
public:
    static constexpr auto Id = "daily_reward";
    std::string Key() const override { return Id; }
    // Doesn't raise Changed(): the configuration of the new run comes only afterwards, and the old run's reward would
    // be paid again.
    void ResetEvent(const std::string& eventId) override {
        if (TryRemoveEventData(eventId)) {
            Save(eventId);
        }
    }
};

class DailyRewardEligibilityTracker final : public FeatureEligibilityTracker {
public:
    DailyRewardEligibilityTracker(const Ref<DailyRewardFeatureConfiguration>& configuration,
                                  Ref<IFeatureEligibilityService> eligibility, Ref<IFeatureRoomProgressProvider> room,
                                  const Ref<DailyRewardFeatureState>& state)
        : FeatureEligibilityTracker(configuration, std::move(eligibility), std::move(room), state) {}
};

}  // namespace Kavo::Features::DailyReward

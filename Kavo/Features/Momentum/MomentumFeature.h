#pragma once

#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Core/FeatureManager/OvraFeatureConfigurationBase.h"

// The momentum event: the tokens of each round fill tiers, one after the other, and after the last one the first again.
// What the server says of it, and what the game remembers.
namespace Kavo::Features::Momentum {

// What the player last saw in the popup.
struct MomentumPopupVisualData {
    int LastSeenProgress = 0;
    int LastSeenProgressCapacity = 0;
    int LastSeenTier = 0;
    int LastSeenTotalTiersCompleted = 0;

    // Stored without snake case, unlike MomentumRunState, which contains it.
    static constexpr auto JsonRules = Json::Stored();
};
BOOST_DESCRIBE_STRUCT(MomentumPopupVisualData, (),
                      (LastSeenProgress, LastSeenProgressCapacity, LastSeenTier, LastSeenTotalTiersCompleted))

struct MomentumRunState {
    int CurrentTierIndex = 0;
    int CurrentTierProgress = 0;
    // Counts since the event was launched, and goes on when the tiers begin again.
    int TotalTiersCompleted = 0;
    // Whether a round is paid for and isn't settled yet.
    bool IsRoundInProgress = false;
    std::optional<MomentumPopupVisualData> PopupVisualData;
    // The event that this state belongs to.
    std::optional<std::string> LaunchEventId;
    // The tier and the milestone completed last, which requests to the server name.
    std::optional<std::string> CompletedTierId;
    std::optional<std::string> CompletedMilestoneId;

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(MomentumRunState, (),
                      (CurrentTierIndex, CurrentTierProgress, TotalTiersCompleted, IsRoundInProgress, PopupVisualData,
                       LaunchEventId, CompletedTierId, CompletedMilestoneId))

class MomentumFeatureConfiguration final : public OvraFeatureConfigurationBase {
public:
    static constexpr auto ConfigKey = "ovra_momentum";
    std::string Key() const override { return ConfigKey; }
};

class MomentumFeatureState final : public FeatureState<MomentumRunState>,
                                   public IFeatureEventRequestParametersProvider {
public:
    // Also the name of the partition in which the tokens are stored.
    static constexpr auto Id = "momentum";

    std::string Key() const override { return Id; }
    std::string FeatureKey() const override { return MomentumFeatureConfiguration::ConfigKey; }
    OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const override;
    // Does nothing if the state belongs to another event.
    void ResetEvent(const std::string& eventId) override;
};

class MomentumEligibilityTracker final : public FeatureEligibilityTracker {
public:
    MomentumEligibilityTracker(const Ref<MomentumFeatureConfiguration>& configuration,
                               Ref<IFeatureEligibilityService> eligibility, Ref<IFeatureRoomProgressProvider> room)
        : FeatureEligibilityTracker(configuration, std::move(eligibility), std::move(room)) {}
};

}  // namespace Kavo::Features::Momentum

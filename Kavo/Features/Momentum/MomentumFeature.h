#pragma once

#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Core/FeatureManager/OvraFeatureConfigurationBase.h"

// The momentum event: tiers that the tokens of each round fill, one after the other and round again. What the server
// says of it, and what the game remembers.
namespace Kavo::Features::Momentum {

// What the player last saw in the popup.
struct MomentumPopupVisualData {
    int LastSeenProgress = 0;
    int LastSeenProgressCapacity = 0;
    int LastSeenTier = 0;
    int LastSeenTotalTiersCompleted = 0;

    // Not the rules of what it is stored in.
    static constexpr auto JsonRules = Json::Stored();
};
BOOST_DESCRIBE_STRUCT(MomentumPopupVisualData, (),
                      (LastSeenProgress, LastSeenProgressCapacity, LastSeenTier, LastSeenTotalTiersCompleted))

struct MomentumRunState {
    int CurrentTierIndex = 0;
    int CurrentTierProgress = 0;
    // Since the event was launched; it grows on when the tiers begin again.
    int TotalTiersCompleted = 0;
    // A round has begun and isn't settled yet.
    bool IsRoundInProgress = false;
    std::optional<MomentumPopupVisualData> PopupVisualData;
    // The event that this belongs to.
    std::optional<std::string> LaunchEventId;
    // The last ones, for the server.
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
    // Also the partition of the tokens.
    static constexpr auto Id = "momentum";

    std::string Key() const override { return Id; }
    std::string FeatureKey() const override { return MomentumFeatureConfiguration::ConfigKey; }
    OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const override;
    // Only of the event that it belongs to.
    void ResetEvent(const std::string& eventId) override;
};

class MomentumEligibilityTracker final : public FeatureEligibilityTracker {
public:
    MomentumEligibilityTracker(const Ref<MomentumFeatureConfiguration>& configuration,
                               Ref<IFeatureEligibilityService> eligibility, Ref<IFeatureRoomProgressProvider> room)
        : FeatureEligibilityTracker(configuration, std::move(eligibility), std::move(room)) {}
};

}  // namespace Kavo::Features::Momentum

#pragma once

#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Core/FeatureManager/OvraFeatureConfigurationBase.h"

// The offers that the server runs: what they are, and what the player has taken of them.
namespace Kavo::Features::Monetization {

class OvraOfferFeatureConfiguration final : public OvraFeatureConfigurationBase {
public:
    static constexpr auto ConfigKey = "ovra_offer";

    std::string Key() const override { return ConfigKey; }
};

struct OvraOfferEventProgressDto {
    // Set once everything of the event is claimed.
    std::optional<std::string> CompletedTierId;
    // The milestone claimed last.
    std::optional<std::string> CompletedMilestoneId;
    // All claimed milestones: each can be claimed once in a run of the event.
    std::vector<std::string> ClaimedMilestoneIds;

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(OvraOfferEventProgressDto, (), (CompletedTierId, CompletedMilestoneId, ClaimedMilestoneIds))

struct OvraOfferStateDto : FeatureRetirementDto {
    OrderedMap<std::string, OvraOfferEventProgressDto> EventProgress;  // by the event's id

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(OvraOfferStateDto, (FeatureRetirementDto), (EventProgress))

class OvraOfferFeatureState final : public FeatureRetirementState<OvraOfferStateDto>,
                                    public IFeatureEventRequestParametersProvider {
public:
    std::string Key() const override { return OvraOfferFeatureConfiguration::ConfigKey; }
    std::string FeatureKey() const override { return Key(); }

    bool IsClaimed(const std::string& eventId, const std::string& milestoneId) const;
    // Records that the player has the rewards of this milestone, and with `completedTierId` those of the whole event.
    // An empty id changes nothing.
    void RecordCompletion(const std::string& eventId, const std::string& completedMilestoneId,
                          const std::string& completedTierId);

    OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const override;
    // Lets the events begin anew.
    void ClearRetired() override;

protected:
    bool TryRemoveEventData(const std::string& eventId) override;
};

class OvraOfferEligibilityTracker final : public FeatureEligibilityTracker {
public:
    OvraOfferEligibilityTracker(Ref<OvraOfferFeatureConfiguration> configuration,
                                Ref<IFeatureEligibilityService> eligibility, Ref<IFeatureRoomProgressProvider> room,
                                Ref<OvraOfferFeatureState> state)
        : FeatureEligibilityTracker(std::move(configuration), std::move(eligibility), std::move(room),
                                    std::move(state)) {}
};

}  // namespace Kavo::Features::Monetization

#pragma once

#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Core/FeatureManager/OvraFeatureConfigurationBase.h"

// The puzzles event: pictures behind pieces that the player buys with tokens. What the server says of it, and what the
// game remembers.
namespace Kavo::Features::Puzzles {

struct PuzzlesRunState {
    // The event that this belongs to.
    std::optional<std::string> LaunchEventId;
    int CurrentPuzzleIndex = 0;
    // Of the current puzzle, in the order of buying; each once.
    std::vector<int> ClearedPieces;
    // The last ones, for the server.
    std::optional<std::string> CompletedTierId;
    std::optional<std::string> CompletedMilestoneId;

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(PuzzlesRunState, (),
                      (LaunchEventId, CurrentPuzzleIndex, ClearedPieces, CompletedTierId, CompletedMilestoneId))

class PuzzlesFeatureConfiguration final : public OvraFeatureConfigurationBase {
public:
    static constexpr auto ConfigKey = "ovra_puzzle";
    std::string Key() const override { return ConfigKey; }
};

class PuzzlesFeatureState final : public FeatureState<PuzzlesRunState>, public IFeatureEventRequestParametersProvider {
public:
    // Also the partition of the tokens.
    static constexpr auto Id = "puzzles";

    std::string Key() const override { return Id; }
    std::string FeatureKey() const override { return PuzzlesFeatureConfiguration::ConfigKey; }
    OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const override;
    // Only of the event that it belongs to.
    void ResetEvent(const std::string& eventId) override;
};

class PuzzlesEligibilityTracker final : public FeatureEligibilityTracker {
public:
    PuzzlesEligibilityTracker(const Ref<PuzzlesFeatureConfiguration>& configuration,
                              Ref<IFeatureEligibilityService> eligibility, Ref<IFeatureRoomProgressProvider> room)
        : FeatureEligibilityTracker(configuration, std::move(eligibility), std::move(room)) {}
};

}  // namespace Kavo::Features::Puzzles

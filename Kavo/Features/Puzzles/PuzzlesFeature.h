#pragma once

#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"
#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Core/FeatureManager/OvraFeatureConfigurationBase.h"

// The puzzles event: pictures behind pieces that the player buys with tokens. What the server says of it, and what the
// game remembers.
namespace Kavo::Features::Puzzles {

struct PuzzlesRunState {
    // The event that this state belongs to.
    std::optional<std::string> LaunchEventId;
    int CurrentPuzzleIndex = 0;
    // The pieces bought of the current puzzle, in the order of buying; each once.
    std::vector<int> ClearedPieces;
    // The puzzle and the piece completed last, which requests to the server name.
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
    // Also the name of the partition in which the tokens are stored.
    static constexpr auto Id = "puzzles";

    std::string Key() const override { return Id; }
    std::string FeatureKey() const override { return PuzzlesFeatureConfiguration::ConfigKey; }
    OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const override;
    // Does nothing if the state belongs to another event.
    void ResetEvent(const std::string& eventId) override;
};

class PuzzlesEligibilityTracker final : public FeatureEligibilityTracker {
public:
    PuzzlesEligibilityTracker(const Ref<PuzzlesFeatureConfiguration>& configuration,
                              Ref<IFeatureEligibilityService> eligibility, Ref<IFeatureRoomProgressProvider> room)
        : FeatureEligibilityTracker(configuration, std::move(eligibility), std::move(room)) {}
};

}  // namespace Kavo::Features::Puzzles

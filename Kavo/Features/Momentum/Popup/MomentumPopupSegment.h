#pragma once

#include "Kavo/Features/Momentum/MomentumTiers.h"

namespace Kavo::Features::Momentum {

// What the popup plays when it is shown once. After a round there is a segment for each tier that was finished, and one
// for the tier that the player is in now.
struct MomentumPopupSegment {
    // Shows the current progress, for a player who taps the event's button. The other fields are unused then.
    bool IsOverview = false;
    bool PlayAppearing = false;  // the tier is new to the player
    int PreviousTier = 0;
    int Tier = 0;
    int StartProgress = 0;
    int EndProgress = 0;
    // Whether the tier gets full; the popup then closes by itself.
    bool IsTierCompletion = false;
    std::optional<std::string> RewardId;

    static MomentumPopupSegment Overview() { return {.IsOverview = true}; }
    bool operator==(const MomentumPopupSegment&) const = default;
};

class MomentumPopupSegmentBuilder final : public Object {
public:
    MomentumPopupSegmentBuilder(Ref<MomentumFeatureState> state, Ref<MomentumFeatureConfiguration> configuration)
        : _state(std::move(state)), _configuration(std::move(configuration)) {}

    // The segments from what the player has seen last to his current progress. Empty unless he has finished a tier
    // since.
    std::vector<MomentumPopupSegment> Build() const;
    void MarkPresented();

private:
    Ref<MomentumFeatureState> _state;
    Ref<MomentumFeatureConfiguration> _configuration;
};

}  // namespace Kavo::Features::Momentum

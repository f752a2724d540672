#pragma once

#include "Kavo/Features/Momentum/MomentumTiers.h"

namespace Kavo::Features::Momentum {

// What one showing of the popup plays: after a round one for each tier that was finished, and one for the tier that the
// player is in now.
struct MomentumPopupSegment {
    // How things stand, for whoever taps the event's button. All else is empty then.
    bool IsOverview = false;
    bool PlayAppearing = false;  // the tier is new to the player
    int PreviousTier = 0;
    int Tier = 0;
    int StartProgress = 0;
    int EndProgress = 0;
    // The tier is filled, and the popup closes by itself.
    bool IsTierCompletion = false;
    std::optional<std::string> RewardId;

    static MomentumPopupSegment Overview() { return {.IsOverview = true}; }
    bool operator==(const MomentumPopupSegment&) const = default;
};

class MomentumPopupSegmentBuilder final : public Object {
public:
    MomentumPopupSegmentBuilder(Ref<MomentumFeatureState> state, Ref<MomentumFeatureConfiguration> configuration)
        : _state(std::move(state)), _configuration(std::move(configuration)) {}

    // From what the player has seen to what is now. Empty unless he has finished a tier since.
    std::vector<MomentumPopupSegment> Build() const;
    void MarkPresented();

private:
    Ref<MomentumFeatureState> _state;
    Ref<MomentumFeatureConfiguration> _configuration;
};

}  // namespace Kavo::Features::Momentum

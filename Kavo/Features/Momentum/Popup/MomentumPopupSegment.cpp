/*
 * Works out what the popup plays after a round, by comparing the current progress with what the
 * player was last marked as having seen. Build changes nothing; MarkPresented then raises the seen
 * values to the current ones. Build therefore has to come first, or the finished tiers would be
 * lost.
 */
#include "Kavo/Features/Momentum/Popup/MomentumPopupSegment.h"

namespace Kavo::Features::Momentum {

std::vector<MomentumPopupSegment> MomentumPopupSegmentBuilder::Build() const {
    const auto data = _state->Data();
    const auto tiers = MomentumConverter::GetTiers(*_configuration);
    const auto count = static_cast<int>(tiers.size());
    const auto seen = data ? data->PopupVisualData.value_or(MomentumPopupVisualData()) : MomentumPopupVisualData();
    const int completed = data ? data->TotalTiersCompleted - seen.LastSeenTotalTiersCompleted : 0;
    // Missing data counts as no finished tier, so below this point data is set and count isn't
    // zero.
    if (completed < 1 || tiers.empty()) {
        return {};
    }
    std::vector<MomentumPopupSegment> segments;
    const auto before = [count](int tier) { return (count + tier - 1) % count; };
    // Brings a stored index into range even if it is negative or the ladder has shrunk: with 5
    // tiers, 7 becomes 2 and -1 becomes 4.
    int tier = (seen.LastSeenTier % count + count) % count;
    for (int i = 0; i < completed; i++) {
        segments.push_back({.PlayAppearing = i > 0,
                            .PreviousTier = before(tier),
                            .Tier = tier,
                            .StartProgress = i > 0 ? 0 : seen.LastSeenProgress,
                            .EndProgress = tiers[static_cast<std::size_t>(tier)].Capacity,
                            .IsTierCompletion = true,
                            .RewardId = MomentumRewardIds::GetTierRewardId(tier)});
        // The ladder wraps around. With 5 tiers, 3 as the last seen and 3 finished, the segments
        // are for tiers 3, 4 and 0, followed by the current one.
        tier = (tier + 1) % count;
    }
    segments.push_back({.PlayAppearing = true,
                        .PreviousTier = before(data->CurrentTierIndex),
                        .Tier = data->CurrentTierIndex,
                        .EndProgress = data->CurrentTierProgress});
    return segments;
}

void MomentumPopupSegmentBuilder::MarkPresented() {
    const auto data = _state->Data();
    if (!data) {
        return;
    }
    const auto tiers = MomentumConverter::GetTiers(*_configuration);
    const auto index = static_cast<std::size_t>(data->CurrentTierIndex);
    // Once the totals are equal, Build returns nothing until another tier is finished.
    data->PopupVisualData = {.LastSeenProgress = data->CurrentTierProgress,
                             .LastSeenProgressCapacity = index < tiers.size() ? tiers[index].Capacity : 0,
                             .LastSeenTier = data->CurrentTierIndex,
                             .LastSeenTotalTiersCompleted = data->TotalTiersCompleted};
    RunReporting([this] { _state->Save(); });
}

}  // namespace Kavo::Features::Momentum

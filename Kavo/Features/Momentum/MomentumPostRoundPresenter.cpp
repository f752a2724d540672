/*
 * Walks through the segments one popup at a time, adds a reward popup where a segment has a
 * reward, and marks the segments as presented only after the last one. Whatever way the walk ends,
 * the pending rewards are confirmed.
 */
#include "Kavo/Features/Momentum/MomentumPostRoundPresenter.h"

#include "Kavo/Features/Momentum/Popup/MomentumPopupController.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPopupController.h"

namespace Kavo::Features::Momentum {

std::vector<std::string> MomentumPostRoundPresenter::RewardIdsOf(const std::vector<MomentumPopupSegment>& segments) {
    std::vector<std::string> rewardIds;
    for (const auto& segment : segments) {
        if (segment.RewardId) {
            rewardIds.push_back(*segment.RewardId);
        }
    }
    return rewardIds;
}

Task<> MomentumPostRoundPresenter::ShowIfPendingAsync(CancellationToken token) {
    // The list is built once and kept, so changes made while a popup is open don't alter the loop.
    // Without a running event it is empty.
    const auto segments = _tracker->CanRun() ? _segments->Build() : std::vector<MomentumPopupSegment>();
    // However this function ends, the counters then show all that the player has.
    const Subscription end([pending = _pending, ids = RewardIdsOf(segments)] { pending->ConfirmAll(ids); });
    for (const auto& segment : segments) {
        co_await _showPopup->ShowAsync<MomentumPopupController>(segment, token);
        if (segment.RewardId) {
            co_await _showPopup->ShowAsync<RewardClaimPopup::RewardClaimPopupController>(
                {.RewardId = *segment.RewardId,
                 .Title = {"Momentum", "momentum.title"},
                 .FlyingSkuCancellationToken = token,
                 .ShouldWaitForFlyingSkuAnimations = true},
                token, ShowingBehaviour::Layer());
        }
        // Checked after each segment, because the event can end or restart while a popup is open.
        // Going on would show tiers that the state no longer knows, and marking them would touch
        // the new state.
        if (!_tracker->CanRun() || _segments->Build().empty()) {
            // The event is over or has begun anew, and its tiers are gone.
            co_return;
        }
    }
    // Not reached after an exception or the early return, so an interrupted walk isn't recorded as
    // seen.
    if (!segments.empty()) {
        _segments->MarkPresented();
    }
}

}  // namespace Kavo::Features::Momentum

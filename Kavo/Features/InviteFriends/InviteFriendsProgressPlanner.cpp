/*
 * Turns waiting friends into tier progress by calculation alone: nothing is stored or sent here. A
 * milestone's cost comes from its price in items, and a tier's size is the sum of these costs.
 * TryConsumeStep uses both to move friends from the waiting list into the current tier, changes
 * the caller's run state, and returns what an animation and a reward need. It stops at the end of
 * a tier, so callers repeat it until it returns empty.
 */
#include "Kavo/Features/InviteFriends/InviteFriendsProgressPlanner.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::InviteFriends::InviteFriendsProgressPlanner {

namespace {

// Keeps within the tiers that there are, because the event may have lost some.
std::int32_t TierIndexOf(const InviteFriendsRunState& runState, const std::vector<OvraTierDataModel>& tiers) {
    // Needs at least one tier, since std::clamp is undefined when the upper bound is below the
    // lower one; both callers check that first. With two tiers, a stored index of 7 becomes 1.
    return std::clamp(runState.CurrentTierIndex, 0, static_cast<std::int32_t>(tiers.size()) - 1);
}

}  // namespace

std::int32_t GetMilestoneCostAmount(const OvraMilestoneDataModel& milestone) {
    // Only the first option of type Sku counts: Free 9, Sku 4, Sku 7 gives 4. Without such an
    // option the cost is 0.
    const auto cost = std::ranges::find(milestone.CostOptions, OvraCostOptionType::Sku, &OvraCostOptionDataModel::Type);
    std::int32_t amount = 0;
    if (cost != milestone.CostOptions.end()) {
        for (const auto& sku : cost->SkuCostObject) {
            amount = SkuExtensions::Sum(amount, SkuExtensions::GetAmount(sku));
        }
    }
    return amount;
}

std::int32_t GetTotalMilestones(const OvraTierDataModel& tier) {
    std::int32_t total = 0;
    for (const auto& milestone : tier.Milestones) {
        total = SkuExtensions::Sum(total, GetMilestoneCostAmount(milestone));
    }
    return total;
}

std::optional<std::string> GetMilestoneId(const std::vector<OvraMilestoneDataModel>& milestones,
                                          std::int32_t progressIndex) {
    std::optional<std::string> reached;
    std::int64_t sum = 0;
    for (const auto& milestone : milestones) {
        const auto cost = GetMilestoneCostAmount(milestone);
        // A milestone without a cost is never reported as reached.
        if (cost < 1) {
            continue;
        }
        sum += cost;
        // With costs 1, 2, 3 and progressIndex 1, the sums are 1 and 3; 3 is more than 2 friends,
        // so the first milestone is the result. The 64-bit sum keeps the + 1 from overflowing.
        if (sum > std::int64_t{progressIndex} + 1) {
            break;
        }
        reached = milestone.Id;
    }
    return reached;
}

const OvraTierDataModel* CurrentTier(const std::vector<OvraTierDataModel>& tiers,
                                     const InviteFriendsRunState* runState) {
    return tiers.empty() ? nullptr : &tiers[static_cast<std::size_t>(runState ? TierIndexOf(*runState, tiers) : 0)];
}

std::optional<InviteFriendsProgressStep> TryConsumeStep(InviteFriendsRunState& runState,
                                                        const std::vector<OvraTierDataModel>& tiers) {
    if (runState.WaitingCount() == 0 || tiers.empty()) {
        return std::nullopt;
    }
    const auto index = TierIndexOf(runState, tiers);
    const auto& tier = tiers[static_cast<std::size_t>(index)];
    const auto total = GetTotalMilestones(tier);
    const auto progress = std::max(runState.CurrentTierProgress, 0);
    // Happens if the tier has shrunk below the stored progress, or costs nothing. The friends go
    // on waiting.
    if (progress >= total) {
        return std::nullopt;
    }
    const auto& waiting = *runState.InvitedFriends;
    // With progress 2 of 3 and four waiting, one is counted and three stay for the next tier.
    const auto counted = std::min(static_cast<std::ptrdiff_t>(waiting.size()), std::ptrdiff_t{total - progress});
    const InviteFriendsProgressStep step{.FromProgress = progress,
                                         .ToProgress = progress + static_cast<std::int32_t>(counted),
                                         .TotalMilestones = total,
                                         .TierIndex = index,
                                         .IsTierCompleted = progress + counted >= total};
    // Copies of a run state share the list, so erasing from it in place would change the stored
    // state too. `waiting` refers to the old list and mustn't be used after this line.
    runState.InvitedFriends = std::make_shared<std::vector<InvitedFriend>>(waiting.begin() + counted, waiting.end());
    runState.CurrentTierProgress = step.ToProgress;
    // GetMilestoneId adds one to its index, hence the - 1. If no milestone is reached, the earlier
    // id stays.
    if (auto milestone = GetMilestoneId(tier.Milestones, step.ToProgress - 1)) {
        runState.CompletedMilestoneId = std::move(milestone);
    }
    if (step.IsTierCompleted) {
        runState.CompletedTierId = tier.TierId;
        // After the last tier the first one follows: with two tiers, index 1 leads to 0.
        runState.CurrentTierIndex = (index + 1) % static_cast<std::int32_t>(tiers.size());
        runState.CurrentTierProgress = 0;
    }
    return step;
}

}  // namespace Kavo::Features::InviteFriends::InviteFriendsProgressPlanner

#pragma once

#include "Kavo/Features/InviteFriends/InviteFriendsFeatureState.h"

namespace Kavo::Features::InviteFriends {

// How one count of friends has changed a tier.
struct InviteFriendsProgressStep {
    std::int32_t FromProgress = 0;
    std::int32_t ToProgress = 0;
    std::int32_t TotalMilestones = 0;
    std::int32_t TierIndex = 0;
    bool IsTierCompleted = false;
};

// How friends fill tiers. Each friend counts as one.
namespace InviteFriendsProgressPlanner {

std::int32_t GetMilestoneCostAmount(const OvraMilestoneDataModel& milestone);
// How many friends all milestones of the tier need.
std::int32_t GetTotalMilestones(const OvraTierDataModel& tier);
// The last milestone that `progressIndex` + 1 friends reach; empty if they reach none.
std::optional<std::string> GetMilestoneId(const std::vector<OvraMilestoneDataModel>& milestones,
                                          std::int32_t progressIndex);
// The tier that the player is in: the first one before he has begun. Null without tiers.
const OvraTierDataModel* CurrentTier(const std::vector<OvraTierDataModel>& tiers,
                                     const InviteFriendsRunState* runState);

// Counts the friends who wait, up to the end of the tier. Empty, and nothing changed, if nobody waits or the tier has
// no room.
std::optional<InviteFriendsProgressStep> TryConsumeStep(InviteFriendsRunState& runState,
                                                        const std::vector<OvraTierDataModel>& tiers);

}  // namespace InviteFriendsProgressPlanner

}  // namespace Kavo::Features::InviteFriends

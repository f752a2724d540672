/*
 * Adds the features' overlay cheats to a container builder, with one templated call for each cheat
 * type. The calls carry nothing but the type, so a new cheat needs both its header among the
 * includes and a line in Install. The installer keeps nothing itself, as it has no fields: the
 * result is all in the builder.
 */
#include "Kavo/Cheats/OverlayCheatsInstaller.h"

#include "Kavo/Features/DailyReward/Cheats/DailyRewardOverlayCheat.h"
#include "Kavo/Features/Friends/Cheats/FriendsMocks.h"
#include "Kavo/Features/InviteFriends/Cheats/InviteFriendsOverlayCheats.h"
#include "Kavo/Features/Leagues/Cheats/LeaguesMocks.h"
#include "Kavo/Features/Momentum/Cheats/MomentumOverlayCheat.h"
#include "Kavo/Features/Monetization/Cheats/MonetizationOverlayCheat.h"
#include "Kavo/Features/Puzzles/Cheats/PuzzlesOverlayCheat.h"
#include "Kavo/Features/Quest/Cheats/QuestOverlayCheat.h"
#include "Kavo/Features/Store/Cheats/StoreOverlayCheat.h"

namespace Kavo::Cheats {

// The order of the calls is visible to developers: moving a line moves that cheat's place in their
// tab.
void OverlayCheatsInstaller::Install(ContainerBuilder& builder) {
    Core::RegisterFeatureOverlayCheat<Features::Momentum::MomentumOverlayCheat>(builder);
    Core::RegisterFeatureOverlayCheat<Features::Puzzles::PuzzlesOverlayCheat>(builder);
    Core::RegisterFeatureOverlayCheat<Features::Store::StoreOverlayCheat>(builder);
    Core::RegisterFeatureOverlayCheat<Features::Monetization::MonetizationOverlayCheat>(builder);
    Core::RegisterFeatureOverlayCheat<Features::DailyReward::DailyRewardOverlayCheat>(builder);
    Core::RegisterFeatureOverlayCheat<Features::Quest::QuestOverlayCheat>(builder);
    Core::RegisterFeatureOverlayCheat<Features::Leagues::LeaguesOverlayCheat>(builder);
    Core::RegisterFeatureOverlayCheat<Features::InviteFriends::InviteFriendsOverlayCheat>(builder);
    // InviteFriends has two cheats, and each needs a call of its own.
    Core::RegisterFeatureOverlayCheat<Features::InviteFriends::InviteLinkOverlayCheat>(builder);
    Core::RegisterFeatureOverlayCheat<Features::Friends::FriendsOverlayCheat>(builder);
}

}  // namespace Kavo::Cheats

/*
 * Puts the invite feature's configurations, remote state, services, cheats and widget into the
 * container. The configuration and TierRewards are registered as singletons, so the widget, the
 * popup and the cheats that resolve them here share one progress and one store of earned rewards.
 * The popup's timer isn't among them: InviteFriendsPopupScopedController registers it in the
 * popup's own scope.
 */
#include "Kavo/Features/InviteFriends/InviteFriendsInstaller.h"

#include "Kavo/Features/InviteFriends/Cheats/InviteFriendsCheatsTabHandler.h"
#include "Kavo/Features/InviteFriends/InviteFriendsWidgetController.h"
#include "Kavo/Features/InviteFriends/InviteShareService.h"
#include "Kavo/Features/InviteFriends/Referral/ReferralConfirmService.h"
#include "Kavo/Features/InviteFriends/TierRewards.h"

namespace Kavo::Features::InviteFriends {

void InviteFriendsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<InviteFriendsFeatureConfiguration>(Lifetime::Singleton)
        .As<InviteFriendsFeatureConfiguration, IFeatureConfiguration>();
    // Through the second interface the state adds its offset to the event's request.
    RegisterRemoteFeatureState<InviteFriendsFeatureState>(builder).As<IFeatureEventRequestParametersProvider>();
    builder.Register<InviteLinkFeatureConfiguration>(Lifetime::Singleton)
        .As<InviteLinkFeatureConfiguration, IFeatureConfiguration>();
    builder.Register<InviteFriendsEligibilityTracker>(Lifetime::Singleton);
    // TierRewards is listed besides IInitializable because the popup and reward controllers take
    // the class itself.
    builder.Register<TierRewards>(Lifetime::Singleton).As<TierRewards, IInitializable>();
    builder.Register<InviteShareService>(Lifetime::Singleton).As<IInviteShareService>();
    builder.Register<ReferralLinkClient>(Lifetime::Singleton).As<IReferralLinkClient>();
    builder.Register<ReferralConfirmService>(Lifetime::Singleton).As<IInitializable>();
    builder.Register<InviteFriendsTierCheatActions>(Lifetime::Singleton);
    builder.Register<ReferralCheatActions>(Lifetime::Singleton);
    RegisterCheatsTab<InviteFriendsCheatsTabHandler>(builder);
    RegisterViewController<InviteFriendsWidgetController, InviteFriendsWidgetView>(builder);
}

}  // namespace Kavo::Features::InviteFriends

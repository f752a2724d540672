/*
 * Gives the inherited reward popup a type of its own for invitations, without adding members or
 * behaviour.
 */
#pragma once

#include "Kavo/Features/SkuSystem/Widgets/RewardPopupView.h"

namespace Kavo::Features::InviteFriends {

class InviteFriendsRewardPopupView : public SkuSystem::RewardPopupView {
    BOOST_DESCRIBE_CLASS(InviteFriendsRewardPopupView, (SkuSystem::RewardPopupView), (), (), ())
};

}  // namespace Kavo::Features::InviteFriends

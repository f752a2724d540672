#pragma once

#include "Kavo/Features/InviteFriends/InviteFriendsFeature.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerController.h"

namespace Kavo::Features::InviteFriends {

// How long friends can still be invited for gifts.
class InviteFriendsTimerController final : public Monetization::TimerController {
public:
    InviteFriendsTimerController(const Ref<InviteFriendsFeatureConfiguration>& configuration, Ref<ITimerService> timers)
        : TimerController(configuration, EventIdOf(configuration->GetActiveEntry()), std::move(timers)) {}
};

}  // namespace Kavo::Features::InviteFriends

/*
 * Plays the bounce of the room's target, alone or with a vibration from the play button, without
 * waiting for its end.
 */
#include "Kavo/Features/Room/Views/RoomTargetView.h"

namespace Kavo::Features::Room {

COMPONENT(RoomTargetView);
COMPONENT(PlayButtonView);

static const ClassLogger Log("RoomTargetView");

void RoomTargetView::Bounce() {
    Forget(_reactionAnimator->PlayOnItemCompleteAnimationAsync(LifetimeToken()), Log, LifetimeToken());
}

void PlayButtonView::Bounce() {
    _roomTarget->Bounce();
    _haptic->Trigger();
}

}  // namespace Kavo::Features::Room

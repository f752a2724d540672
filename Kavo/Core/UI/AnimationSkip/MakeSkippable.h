#pragma once

#include "Engine/Animation/Tween.h"

#include "Kavo/Core/UI/AnimationSkip/IAnimationSkipService.h"
#include "Kavo/Core/Utility/TimeScalableDelay.h"

// What the player's double tap hurries, until it ends:
//
//     co_await MakeSkippable(Tween::Fade(_reward, 1, 0.5)).Done(token);
namespace Kavo::Core {

// The service does it for all below: tells `setSpeed` the speed at each trigger.
[[nodiscard]] Subscription RegisterSkippable(std::function<void(float speed)> setSpeed, AnimationSkipConfig config);

Tween MakeSkippable(Tween tween, AnimationSkipConfig config = {});
Ref<TimeScalableDelay> MakeSkippable(Ref<TimeScalableDelay> delay, AnimationSkipConfig config = {});

}  // namespace Kavo::Core

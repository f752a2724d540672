#pragma once

#include "Engine/Animation/Tween.h"

#include "Kavo/Core/A2BAnimation/A2BAnimationBase.h"
#include "Kavo/Core/UI/AnimationSkip/IAnimationSkipService.h"
#include "Kavo/Core/Utility/TimeScalableDelay.h"

// Lets the player's double tap hurry a tween, a delay or a flight until it ends:
//
//     co_await MakeSkippable(Tween::Fade(_reward, 1, 0.5)).Done(token);
namespace Kavo::Core {

Tween MakeSkippable(Tween tween, AnimationSkipConfig config = {});
Ref<TimeScalableDelay> MakeSkippable(Ref<TimeScalableDelay> delay, AnimationSkipConfig config = {});
void MakeSkippable(A2BFlight& flight, AnimationSkipConfig config = {});

}  // namespace Kavo::Core

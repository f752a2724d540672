#pragma once

#include "Kavo/Core/UI/AnimationSkip/MakeSkippable.h"

// For animations that the player can hurry by tapping while his quests are played back. Each tap speeds them up by
// another step.
namespace Kavo::Features::Quest::QuestAnimations {

inline AnimationSkipConfig SpeedUp() {
    return {.SkipType = AnimationSkipType::SpeedUp};
}
inline Task<> DelaySkippableAsync(double seconds, CancellationToken token) {
    return MakeSkippable(Make<TimeScalableDelay>(seconds), SpeedUp())->RunAsync(std::move(token));
}

}  // namespace Kavo::Features::Quest::QuestAnimations

#pragma once

#include "Kavo/Core/UI/AnimationSkip/MakeSkippable.h"

// What the player hurries by tapping while his quests are played back: each tap by another step.
namespace Kavo::Features::Quest::QuestAnimations {

inline AnimationSkipConfig SpeedUp() {
    return {.SkipType = AnimationSkipType::SpeedUp};
}
inline Task<> DelaySkippableAsync(double seconds, CancellationToken token) {
    return MakeSkippable(Make<TimeScalableDelay>(seconds), SpeedUp())->RunAsync(std::move(token));
}

}  // namespace Kavo::Features::Quest::QuestAnimations

#pragma once

#include "Engine/Animation/Ease.h"

namespace Kavo::Core {

// How the parts of a screen come and go: they shoot past their place and settle in it, and wind up before they leave.
// Durations are counted in frames of the animation, not of the game.
struct ScreenConstructSettings {
    float FrameDuration = 1 / 30.0f;
    float ShowDelaySeconds = 0;
    float HideDelaySeconds = 0;
    int ExitFrames = 4;
    int ExitHoldFrames = 2;
    int AnticipationFrames = 2;
    int EnterFrames = 4;
    int EnterHoldFrames = 2;
    int SettleFrames = 2;
    Ease AnticipationEase = Ease::InOutCubic;
    Ease ExitEase = Ease::InCubic;
    Ease EnterEase = Ease::OutCubic;
    Ease SettleEase = Ease::InOutCubic;

    double Seconds(int frames) const { return static_cast<double>(FrameDuration) * frames; }
};
BOOST_DESCRIBE_STRUCT(ScreenConstructSettings, (),
                      (FrameDuration, ShowDelaySeconds, HideDelaySeconds, ExitFrames, ExitHoldFrames,
                       AnticipationFrames, EnterFrames, EnterHoldFrames, SettleFrames, AnticipationEase, ExitEase,
                       EnterEase, SettleEase))

}  // namespace Kavo::Core

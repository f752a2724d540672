/*
 * Does what the film's clips ask for: passes their triggers to the greeting and lets the ambient
 * sounds die away.
 */
#include "Kavo/Bingo/Modules/Core/Round/Ftue/FtueCinematicView.h"

#include "Kavo/Core/Audio/AudioCueIds.h"

namespace Kavo::Bingo::Round {

COMPONENT(FtueCinematicView);

static const ClassLogger Log("FtueCinematicView");

void FtueCinematicView::MoveGreeting(const std::string& trigger) {
    // Without a bound animator the trigger is dropped.
    if (_greeting) {
        _greeting->SetTrigger(trigger);
    }
}

void FtueCinematicView::FadeOutFtueAmbientEvent() {
    constexpr int fadeMs = 10000;
    for (const auto* cue :
         {AudioCueIds::FtueSeagullDistant, AudioCueIds::FtueSeagullClose, AudioCueIds::FtueStartWaves}) {
        // Not awaited, so the three fades run side by side.
        Forget(_audio->FadeOutAndStopAmbientAsync(cue, fadeMs, LifetimeToken()), Log, LifetimeToken());
    }
}

}  // namespace Kavo::Bingo::Round

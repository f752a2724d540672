/*
 * Follows the countdown of the running event: each change of the configuration binds to the timer
 * that it names now, and each tick hands the formatted rest to the view.
 */
#include "Kavo/Core/FeatureManager/FeatureCountdown.h"

#include "Kavo/Core/Utility/TimeText.h"

namespace Kavo::Core {

void FeatureCountdown::Created() {
    _changed = _configuration->Changed().Subscribe(this, &FeatureCountdown::Bind);
    Bind();
}

void FeatureCountdown::Dispose() {
    _changed.Reset();
    _ticked.Reset();
}

void FeatureCountdown::Bind() {
    _ticked.Reset();
    const auto timerId = _configuration->GetRunningCountdownTimerId();
    if (!timerId) {
        _show("");
        return;
    }
    _timer = _timers->GetActiveTimer(*timerId);
    _ticked = _timer->TimerTicked.Subscribe(this, &FeatureCountdown::OnTicked);
    // Without this the view would keep its old text until the next tick.
    OnTicked(_timer->RemainingTimeInSeconds());
}

void FeatureCountdown::OnTicked(std::int64_t seconds) {
    _show(FormatTimeSpan(seconds));
}

}  // namespace Kavo::Core

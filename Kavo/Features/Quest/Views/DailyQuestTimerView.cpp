/*
 * Shows the time left on a timer, updated with each tick while the component is enabled. Follow()
 * must be given a timer, not null.
 */
#include "Kavo/Features/Quest/Views/DailyQuestTimerView.h"

#include "Kavo/Core/Utility/TimeText.h"

namespace Kavo::Features::Quest {

COMPONENT(DailyQuestTimerView);

void DailyQuestTimerView::Follow(Ref<Timer> timer) {
    SetVisible(false);
    _timer = std::move(timer);
    SetVisible(!_timer->HasTimerEnded());
}

void DailyQuestTimerView::OnEnabled() {
    TimerView::OnEnabled();
    // The view can be enabled before Follow() has given it a timer.
    if (_timer) {
        _ticked = _timer->TimerTicked.Subscribe(this, &DailyQuestTimerView::ShowSecondsLeft);
        // Fills in the text now, without waiting for the next tick.
        ShowSecondsLeft(_timer->RemainingTimeInSeconds());
    }
}

void DailyQuestTimerView::OnDisabled() {
    _ticked.Reset();
    TimerView::OnDisabled();
}

void DailyQuestTimerView::ShowSecondsLeft(std::int64_t seconds) {
    SetTime(FormatTimeSpan(seconds));
}

}  // namespace Kavo::Features::Quest

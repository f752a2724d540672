#include "Kavo/Features/Quest/Views/DailyQuestTimerView.h"

#include "Kavo/Core/Utility/TimeText.h"

namespace Kavo::Features::Quest {

COMPONENT(DailyQuestTimerView);

void DailyQuestTimerView::Follow(Ref<Timer> timer) {
    Owner().SetActive(false);
    _timer = std::move(timer);
    Owner().SetActive(!_timer->HasTimerEnded());
}

void DailyQuestTimerView::OnEnabled() {
    Component::OnEnabled();
    if (_timer) {
        _ticked = _timer->TimerTicked.Subscribe(this, &DailyQuestTimerView::ShowSecondsLeft);
        ShowSecondsLeft(_timer->RemainingTimeInSeconds());
    }
}

void DailyQuestTimerView::OnDisabled() {
    _ticked.Reset();
    Component::OnDisabled();
}

void DailyQuestTimerView::ShowSecondsLeft(std::int64_t seconds) {
    _timerText->Text = FormatTimeSpan(seconds);
}

}  // namespace Kavo::Features::Quest

#pragma once

#include "Engine/UI/Label.h"
#include "Kavo/Core/TimerService/Timer.h"

namespace Kavo::Features::Quest {

// The time that is left for the quests. Nothing is seen of it without any.
class DailyQuestTimerView : public Component {
public:
    void Follow(Ref<Timer> timer);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void ShowSecondsLeft(std::int64_t seconds);

    Handle<Label> _timerText;
    Ref<Timer> _timer;
    Subscription _ticked;

    BOOST_DESCRIBE_CLASS(DailyQuestTimerView, (Component), (), (), (_timerText))
};

}  // namespace Kavo::Features::Quest

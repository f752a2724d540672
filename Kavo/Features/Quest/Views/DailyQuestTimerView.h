#pragma once

#include "Kavo/Core/TimerService/Timer.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerView.h"

namespace Kavo::Features::Quest {

// The time that is left for the quests. Nothing is seen of it without any.
class DailyQuestTimerView : public Monetization::TimerView {
public:
    void Follow(Ref<Timer> timer);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void ShowSecondsLeft(std::int64_t seconds);

    Ref<Timer> _timer;
    Subscription _ticked;

    BOOST_DESCRIBE_CLASS(DailyQuestTimerView, (Monetization::TimerView), (), (), ())
};

}  // namespace Kavo::Features::Quest

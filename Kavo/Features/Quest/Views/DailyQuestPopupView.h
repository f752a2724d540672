/*
 * Gives the quest popup's controller access to the bar, rewards, timer and buttons, with no logic
 * of its own. The bar is a type of its own, so it can be told apart from the other quest bar while
 * it behaves the same.
 */
#pragma once

#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Features/Quest/Views/DailyQuestBarView.h"

namespace Kavo::Features::Quest {

// The bar in the popup. It has no view controller of its own: DailyQuestPopupController fills it.
class DailyQuestPopupBarView : public DailyQuestBarView {
    BOOST_DESCRIBE_CLASS(DailyQuestPopupBarView, (DailyQuestBarView), (), (), ())
};

class DailyQuestPopupView : public BaseView {
public:
    // Within this class, the name DailyQuestBarView means this method and hides the type of the
    // same name.
    Handle<DailyQuestPopupBarView> DailyQuestBarView() const { return _dailyQuestBarView; }
    Handle<SkuSystem::CommonRewardPanelWidgetView> RewardsPanel() const { return _rewardsPanel; }
    Handle<Monetization::TimerView> TimerView() const { return _timerView; }
    Event<>& PlayClicked() { return _cta->Clicked; }
    Event<>& CloseClicked() { return _closeButton->Clicked; }

private:
    Handle<DailyQuestPopupBarView> _dailyQuestBarView;
    Handle<SkuSystem::CommonRewardPanelWidgetView> _rewardsPanel;
    Handle<Monetization::TimerView> _timerView;
    Handle<Button> _cta;
    Handle<Button> _closeButton;

    // A new handle must be added to this list too if it is to be found by name.
    BOOST_DESCRIBE_CLASS(DailyQuestPopupView, (BaseView), (), (),
                         (_dailyQuestBarView, _rewardsPanel, _timerView, _cta, _closeButton))
};

}  // namespace Kavo::Features::Quest

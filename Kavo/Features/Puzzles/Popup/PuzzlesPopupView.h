/*
 * Gives the popup's controllers access to the parts of its layout. It decides nothing itself: the
 * getters hand out the nested views, and the callers fill them with progress, rewards and time.
 * What comes back through it directly are the taps on the close and info buttons.
 */
#pragma once

#include "Kavo/Core/A2BAnimation/A2BPreset.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerView.h"
#include "Kavo/Features/Puzzles/Popup/PuzzleBoardView.h"
#include "Kavo/Features/Puzzles/Popup/PuzzlesProgressBarView.h"
#include "Kavo/Features/SkuSystem/Widgets/BalancePanelWidgetView.h"
#include "Kavo/Features/SkuSystem/Widgets/RewardPanelWidgetView.h"

namespace Kavo::Features::Puzzles {

class PuzzlesPopupView : public BaseView {
public:
    // Closing is awaited once, as it ends the popup, whereas the info button is offered as an
    // event because it can be tapped again and again.
    Task<> WaitCloseButtonClickedAsync(CancellationToken token) { return _closeButton->NextClick(std::move(token)); }
    Event<>& InfoButtonClicked() { return _infoButton->Clicked; }

    Handle<Monetization::TimerView> Timer() const { return _timerView; }
    Handle<SkuSystem::BalancePanelWidgetView> BalancePanel() const { return _balancePanel; }
    Handle<SkuSystem::RewardPanelWidgetView> GrandReward() const { return _grandReward; }
    Handle<PuzzleBoardView> Board() const { return _board; }
    Handle<PuzzlesProgressBarView> ProgressBar() const { return _progressBar; }
    // How a token flies to the piece that it buys.
    const Ref<const A2BPreset>& TokenPreset() const { return _tokenPreset; }

private:
    Handle<Button> _closeButton;
    Handle<Button> _infoButton;
    Handle<SkuSystem::BalancePanelWidgetView> _balancePanel;
    Handle<Monetization::TimerView> _timerView;
    Handle<SkuSystem::RewardPanelWidgetView> _grandReward;
    Handle<PuzzleBoardView> _board;
    Handle<PuzzlesProgressBarView> _progressBar;
    Ref<const A2BPreset> _tokenPreset;

    // Boost.Describe makes these private fields visible to code that walks the members of the
    // class. Nothing in the class assigns them, so a new field must be added to the list too if it
    // is to be found that way.
    BOOST_DESCRIBE_CLASS(PuzzlesPopupView, (BaseView), (), (),
                         (_closeButton, _infoButton, _balancePanel, _timerView, _grandReward, _board, _progressBar,
                          _tokenPreset))
};

}  // namespace Kavo::Features::Puzzles

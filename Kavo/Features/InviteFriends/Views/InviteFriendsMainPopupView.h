/*
 * Wraps the popup's child widgets, so that outside code deals with events, numbers and rewards
 * instead of the widgets. Clicks go out as the buttons' own events, while progress, rewards and
 * the hint's level are passed straight on to the child that shows them. The class stores no values
 * of its own, so its user has to supply them again after a change.
 */
#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"
#include "Kavo/Core/UI/BaseView.h"
#include "Kavo/Core/UI/Progress/ProgressView.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerView.h"
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"

namespace Kavo::Features::InviteFriends {

class InviteFriendsMainPopupView : public BaseView {
public:
    Event<>& CloseButtonClicked() { return _closeButton->Clicked; }
    Event<>& InfoButtonClicked() { return _infoButton->Clicked; }
    Event<>& InviteButtonClicked() { return _inviteButton->Clicked; }

    // Shows which room the player has to reach before friends who join count for him.
    void SetUnlockLevel(int level) { _hintLocalize->Bind("Friends", "friends.invite-popup-hint", level); }
    void SetProgress(int current, int total) { _progressView->UpdateProgress(current, total); }
    void SetupReward(const std::vector<SkuItemDataModel>& skus) { _chestWithReward->Setup(skus); }
    // Returns the child's task without awaiting it; the caller awaits the animation and can cancel
    // it through the token.
    Task<> AnimateProgressAsync(int from, int to, int total, float seconds, CancellationToken token) {
        return _progressView->UpdateProgressAnimatedAsync(from, to, total, seconds, std::move(token));
    }
    Task<> ShowNextRewardTooltipAsync(CancellationToken token) {
        return _nextRewardTooltip->ShowAndWaitUntilHiddenAsync(1, std::move(token));
    }

private:
    Handle<Button> _closeButton;
    Handle<Button> _infoButton;
    Handle<Button> _inviteButton;
    Handle<ProgressView> _progressView;
    Handle<SkuSystem::CommonRewardPanelWidgetView> _chestWithReward;
    Handle<Monetization::TimerView> _timerView;
    Handle<TooltipView> _nextRewardTooltip;
    Handle<LocalizedLabel> _hintLocalize;

    // Boost.Describe takes bases, then public, protected and private members; a handle missing
    // from the last list stays invisible to reflection.
    BOOST_DESCRIBE_CLASS(InviteFriendsMainPopupView, (BaseView), (), (),
                         (_closeButton, _infoButton, _inviteButton, _progressView, _chestWithReward, _timerView,
                          _nextRewardTooltip, _hintLocalize))
};

}  // namespace Kavo::Features::InviteFriends

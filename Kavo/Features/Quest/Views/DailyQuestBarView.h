/*
 * Declares the quest bar: quest data comes in through the interface and goes on to the widgets
 * held here. The progress and target are kept as numbers too, since the slider's share can't be
 * turned back into them. The two tweens are kept so that later calls can tell whether one still
 * runs, or end it.
 */
#pragma once

#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Slider.h"
#include "Kavo/Core/UI/Reactions/A2bReactionAnimatorBase.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerView.h"
#include "Kavo/Features/Quest/Views/IDailyQuestBarView.h"
#include "Kavo/Features/SkuSystem/Views/SkuIconView.h"
#include "Kavo/Features/SkuSystem/Widgets/CommonRewardPanelWidgetView.h"

namespace Kavo::Features::Quest {

// Where this view is loaded with its view controllers, DailyQuestBarController shows the player's quest in it.
class DailyQuestBarView : public Component, public IDailyQuestBarView {
public:
    void ShowObjective(const DailyQuestsTargetDataModel& target) override;
    void ShowRewards(const std::vector<SkuItemDataModel>& rewards) override { _rewardContentsPanel->Setup(rewards); }
    void SetQuestTimer(const std::string& timeLeft) override;
    Task<> UpdateQuestBarProgressAsync(int progress, int target, CancellationToken token, bool animate) override;
    // The progress last accepted, which is ahead of the text while the bar fills up. A call that
    // comes during the filling changes neither this nor the target.
    int CurrentProgress() const override { return _progress; }
    int CurrentTarget() const override { return _target; }

    void ToggleDailyQuestBar(bool isVisible) override;
    Task<> ToggleDailyQuestBarAsync(bool isVisible, CancellationToken token) override;
    void ToggleQuestBarButton(bool isInteractable) override { _questBarButton->Interactable = isInteractable; }
    // Hands out the button's own event, so subscribers are called by the button directly and end
    // their subscriptions themselves.
    Event<>& DailyQuestBarButtonClickedEvent() override { return _questBarButton->Clicked; }

    Handle<RectTransform> Transform() const override { return &OwnTransform(); }
    Handle<RectTransform> RewardAnchor() const override { return &_rewardIcon->OwnTransform(); }

    // Flying quest points head for the currency icon, not for the middle of the bar.
    Handle<RectTransform> SkuAnchor() const override { return &_questCurrencyIcon->OwnTransform(); }
    void Bounce() override;
    // One item and the last item get the same reaction.
    void PlayItemReceivedReactAnimation() override { Bounce(); }
    void PlayAllItemsCompletedAnimation() override { Bounce(); }

    void OnEnabled() override;
    void OnDisabled() override;

private:
    void OnTooltipClicked();
    void ShowProgress(double progress);

    Handle<Slider> _slider;
    Handle<Label> _progressText;
    Handle<LocalizedLabel> _objectiveText;
    Handle<Monetization::TimerView> _dailyQuestTimerView;
    Handle<SkuSystem::SkuIconView> _questCurrencyIcon;
    Handle<SkuSystem::SkuIconView> _rewardIcon;
    Handle<Button> _questBarButton;
    Handle<Button> _rewardTooltipButton;
    Handle<TooltipView> _rewardTooltip;
    Handle<SkuSystem::CommonRewardPanelWidgetView> _rewardContentsPanel;
    Handle<A2bReactionAnimatorBase> _a2BReactionAnimator;
    // Seconds for a move across the whole bar; a shorter move takes its share of them, so the
    // speed stays the same. 0 turns the animation off.
    float _fullBarAnimationDuration = 2;
    // Seconds for growing and for shrinking alike.
    float _visibilityAnimationDuration = 0.3f;

    int _progress = 0;
    int _target = 0;
    // While it is alive, new progress is dropped, not queued.
    Tween _fill;
    // Both ways of toggling end it first, so two scale changes never run against each other.
    Tween _visibility;
    Subscription _tooltipClicked;

    // Describes the handles and durations by name for Boost.Describe. The progress, tweens and
    // subscription are left out, as they belong to the running view.
    BOOST_DESCRIBE_CLASS(DailyQuestBarView, (Component), (), (),
                         (_slider, _progressText, _objectiveText, _dailyQuestTimerView, _questCurrencyIcon, _rewardIcon,
                          _questBarButton, _rewardTooltipButton, _rewardTooltip, _rewardContentsPanel,
                          _a2BReactionAnimator, _fullBarAnimationDuration, _visibilityAnimationDuration))
};

}  // namespace Kavo::Features::Quest

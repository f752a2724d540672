/*
 * Draws a quest's progress as a slider with a text beside it, and shows or hides the bar as a
 * whole. One tween moves the fill and another the scale, and both kinds of change can also be made
 * at once. Disabling the component completes both tweens, and clicks for the tooltip are heard
 * only while it is enabled.
 */
#include "Kavo/Features/Quest/Views/DailyQuestBarView.h"

#include "Kavo/Core/UI/AnimationSkip/MakeSkippable.h"

namespace Kavo::Features::Quest {

COMPONENT(DailyQuestBarView);

static const ClassLogger Log("DailyQuestBarView");

// Returns how full the bar looks. Even little progress can be seen, and only a finished quest fills the bar.
static float VisibleShare(int progress, int target) {
    // 1 of 20 is drawn as 0.1 instead of 0.05, and 19 of 20 as 0.8 instead of 0.95.
    constexpr float least = 0.1f;
    constexpr float most = 0.8f;
    // A target below 1 gives an empty bar instead of a division by zero. Without the casts, 3 of 4
    // would be 0.
    const float share = target < 1 ? 0 : static_cast<float>(progress) / static_cast<float>(target);
    return share > 0 && share < 1 ? std::clamp(share, least, most) : share;
}

void DailyQuestBarView::ShowObjective(const DailyQuestsTargetDataModel& target) {
    // The text's key ends in the enum's name in lower case, so renaming a target type also changes
    // the key that is looked up.
    _objectiveText->Bind("Quests", "quest.objective-" + Text::Lower(Enums::Name(target.TargetType)));
}

void DailyQuestBarView::SetQuestTimer(const std::string& timeLeft) {
    _dailyQuestTimerView->SetVisible(!timeLeft.empty());
    _dailyQuestTimerView->SetTime(timeLeft);
}

Task<> DailyQuestBarView::UpdateQuestBarProgressAsync(int progress, int target, CancellationToken token, bool animate) {
    if (_fill.IsAlive()) {
        co_return;
    }
    // Stored before the animation, so CurrentProgress() already gives the new value while the text
    // still counts up from the old one.
    const int before = std::exchange(_progress, progress);
    // ShowProgress() reads the target, so it must be set before the first step of the tween.
    _target = target;
    const float from = _slider->Value();
    const float to = VisibleShare(progress, target);
    // The time grows with the distance: at 2 seconds for a full bar, going from 0.1 to 0.8 takes
    // 1.4. It is 0 if the bar doesn't move, as from 1 to 5 of 100, where both look like 0.1; then
    // the text changes at once.
    const double seconds = animate ? _fullBarAnimationDuration * std::abs(to - from) : 0;
    if (seconds > 0) {
        _fill = MakeSkippable(Tween::Value(0, 1, seconds, this,
                                           [=](DailyQuestBarView* self, float share) {
                                               self->_slider->SetValue(std::lerp(from, to, share));
                                               // The numbers run from the old to the new progress,
                                               // not along the slider's clamped share, so the text
                                               // ends on the exact value.
                                               self->ShowProgress(std::lerp(before, progress, share));
                                           })
                                  .Eased(Ease::Linear),
                              {.SkipType = AnimationSkipType::SpeedUp});
        co_await Quietly(_fill.Done(std::move(token)));
        co_return;
    }
    _slider->SetValue(to);
    ShowProgress(progress);
}

void DailyQuestBarView::ShowProgress(double progress) {
    _progressText->SetText("{0}/{1}", RoundToInt(progress), _target);
}

void DailyQuestBarView::ToggleDailyQuestBar(bool isVisible) {
    // A tween that still runs would go on changing the scale that is set next.
    _visibility.Kill();
    OwnTransform().SetLocalScale(1);
    Owner().SetActive(isVisible);
}

Task<> DailyQuestBarView::ToggleDailyQuestBarAsync(bool isVisible, CancellationToken token) {
    _visibility.Kill();
    if (isVisible) {
        // Set before the bar becomes active, so that it isn't seen at full size before it grows.
        OwnTransform().SetLocalScale(0);
        Owner().SetActive(true);
    }
    _visibility = Tween::Scale(this, isVisible ? 1 : 0, _visibilityAnimationDuration)
                      .Eased(isVisible ? Ease::OutBack : Ease::InBack);
    co_await Quietly(_visibility.Done(std::move(token)));
    if (!isVisible) {
        // Shrinking leaves the scale at 0. This deactivates the bar and sets the scale back to 1
        // for the next time it is shown.
        ToggleDailyQuestBar(false);
    }
}

void DailyQuestBarView::Bounce() {
    Forget(_a2BReactionAnimator->PlayOnItemCompleteAnimationAsync(LifetimeToken()), Log, LifetimeToken());
}

void DailyQuestBarView::OnEnabled() {
    Component::OnEnabled();
    _tooltipClicked = _rewardTooltipButton->Clicked.Subscribe(this, &DailyQuestBarView::OnTooltipClicked);
}

void DailyQuestBarView::OnDisabled() {
    _tooltipClicked.Reset();
    // Completes the animations, so that the bar isn't half-way when it is shown again.
    _fill.Kill(Tween::Complete);
    _visibility.Kill(Tween::Complete);
    Component::OnDisabled();
}

void DailyQuestBarView::OnTooltipClicked() {
    Forget(_rewardTooltip->ShowAsync(LifetimeToken()), Log, LifetimeToken());
}

}  // namespace Kavo::Features::Quest

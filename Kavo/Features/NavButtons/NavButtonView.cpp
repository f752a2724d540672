/*
 * Draws the state of a feature's button. SetProgressType decides whether the bar or the red dot is
 * visible, and UpdateProgress then passes the provider's numbers to the part that fits its type.
 * Both steps are needed, in this order, when a button is set up.
 */
#include "Kavo/Features/NavButtons/NavButtonView.h"

namespace Kavo::Features::NavButtons {

COMPONENT(RedDotNotificationView);
COMPONENT(RoundedProgressBarView);
COMPONENT(NavButtonView);

static const ClassLogger Log("NavButtonView");

void RedDotNotificationView::ChangeStateByCount(int count) {
    // A count of 0 or less hides the dot; the text is written all the same.
    Owner().SetActive(count > 0);
    _countText->Text = std::to_string(count);
}

void RedDotNotificationView::ChangeEmptyDotState(bool isEnabled) {
    Owner().SetActive(isEnabled);
    _countText->Text.clear();
}

void RoundedProgressBarView::UpdateProgress(float currentProgress, float totalProgress) {
    _currentProgress = currentProgress;
    _totalProgress = totalProgress;
    // A total of 0 or less leaves the bar empty instead of dividing by it. 3 of 4 fills 0.75, and
    // 5 of 4 stays at 1.
    _progressImage->Amount = totalProgress > 0 ? std::clamp(currentProgress / totalProgress, 0.0f, 1.0f) : 0;
}

Task<> RoundedProgressBarView::UpdateProgressAnimatedAsync(float from, float to, float total, CancellationToken token) {
    UpdateProgress(from, total);
    // Runs when the coroutine's frame goes, thus also after a cancellation. The bar may be
    // destroyed by then, hence the check. Until then `_currentProgress` remains at `from`.
    const Subscription end([bar = Handle<RoundedProgressBarView>(this), to, total] {
        if (bar) {
            bar->UpdateProgress(to, total);
        }
    });
    const auto share = [total](float progress) { return total > 0 ? std::clamp(progress / total, 0.0f, 1.0f) : 0; };
    const auto tween =
        Tween::Member(_progressImage, &Image::Amount, share(to), _animatedUpdateDuration).Eased(Ease::Linear);
    co_await tween.Done(std::move(token));
}

void NavButtonView::SetIcon(Ref<const Picture> icon) {
    _icon->Sprite = std::move(icon);
}

// A type other than these two hides both parts. The dot's count switches the same object on and
// off, so a count of 0 has to be applied after this call, or the dot would stay visible.
void NavButtonView::SetProgressType(NavButtonProgressType type) {
    _progressBar->Owner().SetActive(type == NavButtonProgressType::ProgressBar);
    _redDotNotification->Owner().SetActive(type == NavButtonProgressType::RedDotNotification);
}

void NavButtonView::UpdateProgress(const INavButtonProgressProvider& progress) {
    if (progress.ProgressType() == NavButtonProgressType::ProgressBar) {
        _progressBar->UpdateProgress(progress.Progress(), progress.Capacity());
    } else if (progress.ProgressType() == NavButtonProgressType::RedDotNotification) {
        // The cast drops the fraction: 3.7 shows 3, and 0.9 becomes 0 and hides the dot.
        _redDotNotification->ChangeStateByCount(static_cast<int>(progress.Progress()));
    }
}

void NavButtonView::Bounce() {
    if (_reactionAnimator) {
        Forget(_reactionAnimator->PlayOnItemCompleteAnimationAsync(LifetimeToken()), Log, LifetimeToken());
    }
}

}  // namespace Kavo::Features::NavButtons

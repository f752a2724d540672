/*
 * Switches an object on to show it and off once it is hidden, with clips in the base class and a
 * fade of alpha in the derived one. A hide that waits must not switch off what has been shown
 * again meanwhile: the first compares a call counter for that, the second the tween that it
 * started.
 */
#include "Kavo/Core/UI/Transitions/TransitionView.h"

namespace Kavo::Core {

COMPONENT(TransitionView);
COMPONENT(AlphaTransitionView);

static constexpr auto showAnimation = "Show";
static constexpr auto hideAnimation = "Hide";

void TransitionView::ShowImmediate() {
    _latestCall++;
    Owner().SetActive(true);
    ShowEndOf(showAnimation);
}

void TransitionView::HideImmediate() {
    _latestCall++;
    ShowEndOf(hideAnimation);
    Owner().SetActive(false);
}

Task<> TransitionView::ShowAsync(CancellationToken token) {
    _latestCall++;
    Owner().SetActive(true);
    return PlayAsync(showAnimation, std::move(token));
}

Task<> TransitionView::HideAsync(CancellationToken token) {
    // Returns before the counter changes, so a hide under an inactive parent leaves the object's
    // own switch as it is.
    if (!Owner().IsActiveInHierarchy()) {
        co_return;
    }
    auto call = ++_latestCall;
    co_await PlayAsync(hideAnimation, std::move(token));
    if (call == _latestCall) {
        Owner().SetActive(false);
    }
}

Task<> TransitionView::PlayAsync(const char* clip, CancellationToken token) {
    // Without such a clip the task is finished at once.
    return _animation->Find(clip) ? _animation->PlayAsync(clip, std::move(token)) : ReadyTask();
}

void TransitionView::ShowEndOf(const char* clip) {
    if (_animation->Find(clip)) {
        _animation->Stop();
        _animation->ShowLastFrame(clip);
    }
}

void AlphaTransitionView::ShowImmediate() {
    StopFade();
    _canvasGroup->Alpha = 1;
    Owner().SetActive(true);
}

void AlphaTransitionView::HideImmediate() {
    StopFade();
    _canvasGroup->Alpha = 0;
    Owner().SetActive(false);
}

Task<> AlphaTransitionView::ShowAsync(CancellationToken token) {
    StopFade();
    // Set before switching on, so that the old alpha isn't seen for a frame.
    _canvasGroup->Alpha = 0;
    Owner().SetActive(true);
    return FadeAsync(1, Ease::OutSine, std::move(token));
}

Task<> AlphaTransitionView::HideAsync(CancellationToken token) {
    if (!Owner().IsActiveInHierarchy()) {
        co_return;
    }
    auto fading = FadeAsync(0, Ease::InSine, std::move(token));
    // FadeAsync isn't a coroutine, so it has set the new tween by the time it returns. The copy
    // tells later whether this fade is still the latest.
    auto fade = _fade;
    co_await std::move(fading);
    if (_fade == fade) {
        Owner().SetActive(false);
    }
}

Task<> AlphaTransitionView::FadeAsync(float alpha, Ease ease, CancellationToken token) {
    StopFade();
    _fade = Tween::Fade(_canvasGroup, alpha, FadeDurationSeconds).Eased(ease);
    return _fade.Done(std::move(token));
}

}  // namespace Kavo::Core

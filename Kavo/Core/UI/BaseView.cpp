#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Core {

COMPONENT(BaseView);

void BaseView::OnCreated() {
    Component::OnCreated();
    if (_latestCall == 0) {
        Owner().SetActive(false);
    }
}

Task<> BaseView::ShowAsync(CancellationToken token) {
    _latestCall++;
    Owner().SetActive(true);
    return _baseConstructAnimator ? _baseConstructAnimator->PlayConstructAsync(std::move(token)) : ReadyTask();
}

Task<> BaseView::HideAsync(CancellationToken token) {
    auto call = ++_latestCall;
    if (_baseConstructAnimator) {
        co_await _baseConstructAnimator->PlayDeconstructAsync(token);
    }
    if (!token.IsCancelled() && call == _latestCall) {
        Owner().SetActive(false);
    }
}

Task<> BaseAnimatedView::ShowAsync(CancellationToken token) {
    Begin();
    return EndAfterAsync(BaseView::ShowAsync(std::move(token)));
}

Task<> BaseAnimatedView::HideAsync(CancellationToken token) {
    Begin();
    return EndAfterAsync(BaseView::HideAsync(std::move(token)));
}

void BaseAnimatedView::Begin() {
    _playing++;
    IsAnimationPlaying = true;
}

// Counts the animations that play, because one that gives way to the next ends while the next one plays.
Task<> BaseAnimatedView::EndAfterAsync(Task<> animation) {
    auto outcome = co_await Settled(std::move(animation));
    IsAnimationPlaying = --_playing > 0;
    outcome.Rethrow();
}

}  // namespace Kavo::Core

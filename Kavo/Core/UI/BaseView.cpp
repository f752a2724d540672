#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Core {

void BaseView::OnCreated() {
    Component::OnCreated();
    if (!_isShown) {
        Owner().SetActive(false);
    }
}

Task<> BaseView::ShowAsync(CancellationToken token) {
    _isShown = true;
    Owner().SetActive(true);
    return _baseConstructAnimator ? _baseConstructAnimator->PlayConstructAsync(std::move(token)) : ReadyTask();
}

Task<> BaseView::HideAsync(CancellationToken token) {
    if (_baseConstructAnimator) {
        co_await _baseConstructAnimator->PlayDeconstructAsync(token);
    }
    if (!token.IsCancelled()) {
        Owner().SetActive(false);
    }
}

Task<> BaseAnimatedView::ShowAsync(CancellationToken token) {
    IsAnimationPlaying = true;
    return PlayAsync(BaseView::ShowAsync(std::move(token)));
}

Task<> BaseAnimatedView::HideAsync(CancellationToken token) {
    IsAnimationPlaying = true;
    return PlayAsync(BaseView::HideAsync(std::move(token)));
}

Task<> BaseAnimatedView::PlayAsync(Task<> animation) {
    auto outcome = co_await Settled(std::move(animation));
    IsAnimationPlaying = false;
    outcome.Rethrow();
}

}  // namespace Kavo::Core

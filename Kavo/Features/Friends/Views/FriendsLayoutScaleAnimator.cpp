/*
 * Drives a list element's scale and its preferred height from one number, _scale, so its
 * neighbours move up or make room as it changes. SetVisible jumps to the end and SetVisibleAsync
 * plays a tween; both store the target in _isVisible. OnPlayed reads that to switch off only an
 * element that was meant to hide.
 */
#include "Kavo/Features/Friends/Views/FriendsLayoutScaleAnimator.h"

namespace Kavo::Features::Friends {

COMPONENT(FriendsLayoutScaleAnimator);

Handle<FriendsLayoutScaleAnimator> FriendsLayoutScaleAnimator::Of(const Component& element) {
    auto& object = element.Owner();
    if (auto existing = object.Get<FriendsLayoutScaleAnimator>()) {
        return existing;
    }
    auto animator = object.Add<FriendsLayoutScaleAnimator>();
    animator->_element = object.Get<LayoutElement>();
    animator->_expandedHeight = animator->_element->PreferredHeight;
    return animator;
}

void FriendsLayoutScaleAnimator::SetVisible(bool isVisible) {
    _isVisible = isVisible;
    _tween.Kill();
    SetScale(isVisible ? 1 : 0);
    Owner().SetActive(isVisible);
}

Task<> FriendsLayoutScaleAnimator::SetVisibleAsync(bool isVisible, CancellationToken token) {
    // ShrinkAsync and CollapseAsync leave _isVisible alone. After one of them SetVisible(true)
    // restores the element, while SetVisibleAsync(true) returns at once.
    if (std::exchange(_isVisible, isVisible) == isVisible) {
        return ReadyTask();
    }
    // An element that is still shrinking is switched on, so it skips this and grows from the scale
    // it has.
    if (isVisible && !Owner().IsActiveSelf()) {
        SetScale(0);
        Owner().SetActive(true);
    }
    return PlayAsync(isVisible ? 1 : 0, isVisible ? Ease::OutBack : Ease::InBack, std::move(token));
}

Task<> FriendsLayoutScaleAnimator::PlayAsync(float scale, Ease ease, CancellationToken token) {
    _tween.Kill();
    _tween = Tween::Value(_scale, scale, 0.25, this, &FriendsLayoutScaleAnimator::SetScale)
                 .Eased(ease)
                 .OnComplete(this, &FriendsLayoutScaleAnimator::OnPlayed);
    return _tween.Watch(std::move(token));
}

void FriendsLayoutScaleAnimator::SetScale(float scale) {
    _scale = scale;
    OwnTransform().SetLocalScale(scale);
    // The Back easings pass 1 for a moment: at scale 1.1 a height of 100 becomes 110.
    _element->PreferredHeight = std::max(_expandedHeight * scale, 0.0f);
}

void FriendsLayoutScaleAnimator::OnPlayed() {
    if (!_isVisible && _scale <= 0) {
        Owner().SetActive(false);
    }
}

}  // namespace Kavo::Features::Friends

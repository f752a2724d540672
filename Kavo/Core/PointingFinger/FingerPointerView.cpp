/*
 * Places the hand, fades it in and out, and repeats the tapping movement. PlaceAt() has to come
 * before Show() or ShowAsync(), because Tap() takes the current position and direction for its
 * whole loop. Each call that shows or hides first stops the running tweens; a coroutine whose fade
 * was replaced sees that _fade is no longer its own and leaves the hand alone.
 */
#include "Kavo/Core/PointingFinger/FingerPointerView.h"

namespace Kavo::Core {

COMPONENT(FingerPointerView);

void FingerPointerView::OnCreated() {
    Component::OnCreated();
    Owner().SetActive(false);
}

void FingerPointerView::PlaceAt(Vector2 point, const Rect& screen) {
    constexpr float degreesToLevel = 48;
    // With a HandReach of 100 and a right edge at 500, a point at 450 gives -1 and one at 300
    // gives 1.
    const float side = point.X + HandReach > screen.Right() ? -1.0f : 1.0f;
    const bool isLevel = point.Y - HandReach < screen.Y;
    // Unmirrored this is up and to the left, about (-0.71, 0.71). A level hand strikes only
    // sideways.
    _direction = Vector2(-side, isLevel ? 0.0f : 1.0f).Normalized();
    OwnTransform().SetAnchoredPosition(point);
    OwnTransform().SetLocalScale({side, 1, 1});
    // The scale of -1 mirrors the hand, so the angle changes its sign with the side.
    OwnTransform().SetLocalEuler({0, 0, isLevel ? side * degreesToLevel : 0});
}

void FingerPointerView::Show() {
    Stop();
    Owner().SetActive(true);
    _canvasGroup->Alpha = 1;
    Tap();
}

Task<> FingerPointerView::ShowAsync(CancellationToken token) {
    Stop();
    Owner().SetActive(true);
    _canvasGroup->Alpha = 0;
    auto fade = _fade = Tween::Fade(_canvasGroup, 1, FadeInDuration);
    // Settled() keeps a cancellation from throwing here, so that the hand can be hidden before
    // Rethrow() passes it on.
    auto outcome = co_await Settled(fade.Done(std::move(token)));
    if (_fade == fade) {
        outcome.IsCompleted() ? Tap() : Hide();
    }
    outcome.Rethrow();
}

void FingerPointerView::Hide() {
    Stop();
    _canvasGroup->Alpha = 0;
    Owner().SetActive(false);
}

Task<> FingerPointerView::HideAsync(CancellationToken token) {
    Stop();
    auto fade = _fade = Tween::Fade(_canvasGroup, 0, FadeOutDuration);
    // A cancellation throws here, which skips the lines below and leaves the object active.
    co_await fade.Done(std::move(token));
    if (_fade == fade) {
        Owner().SetActive(false);
    }
}

void FingerPointerView::Stop() {
    _tapping.Kill();
    // Clears _fade before the kill: ShowAsync() and HideAsync() go on inside of it, and must find that their fade is
    // not the newest any more.
    std::exchange(_fade, {}).Kill();
}

void FingerPointerView::Tap() {
    constexpr float anticipationDistance = 10;
    constexpr float strikeDistance = 32;
    const auto origin = OwnTransform().AnchoredPosition();
    // Draws back by 10, strikes by 32 and returns, then rests: 0.18 + 0.12 + 0.7 + 1 = 2 seconds a
    // cycle.
    _tapping = Sequence()
                   .Append(Tween::AnchoredMove(this, origin - _direction * anticipationDistance, 0.18))
                   .Append(Tween::AnchoredMove(this, origin + _direction * strikeDistance, 0.12).Eased(Ease::InCubic))
                   .Append(Tween::AnchoredMove(this, origin, 0.7).Eased(Ease::OutCubic))
                   .Interval(1)
                   .Loops(Tween::Forever)
                   .LinkTo(this);
}

}  // namespace Kavo::Core

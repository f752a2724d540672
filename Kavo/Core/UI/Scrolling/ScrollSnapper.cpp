/*
 * Lets a scroll view settle on a child of its content. Scrolling that no snap caused sets
 * _mustSettle, and LateUpdate looks for the nearest child once the view is slow and not dragged. A
 * child named by code clears _canSnapToClosest, which blocks that search until a drag ends. Both
 * ways use PositionOf to turn a child into a scroll position.
 */
#include "Kavo/Core/UI/Scrolling/ScrollSnapper.h"

namespace Kavo::Core {

COMPONENT(ScrollSnapper);

void ScrollSnapper::OnEnabled() {
    Component::OnEnabled();
    auto& scroll = Scroll();
    _subscriptions.push_back(scroll.DragBegan.Subscribe(this, &ScrollSnapper::StopSnap));
    _subscriptions.push_back(scroll.DragEnded.Subscribe(this, &ScrollSnapper::OnDragEnded));
    _subscriptions.push_back(scroll.Changed.Subscribe(this, &ScrollSnapper::OnScrolled));
}

void ScrollSnapper::OnDisabled() {
    _subscriptions.clear();
    // Completing the snap leaves the view at its child instead of between two. The subscriptions
    // are gone by now, so this doesn't count as scrolling.
    _snap.Kill(Tween::Complete);
    _pendingChild = _deferredChild = nullptr;
    Component::OnDisabled();
}

void ScrollSnapper::OnDragEnded() {
    _canSnapToClosest = true;
    SnapToClosest();
}

void ScrollSnapper::OnScrolled(Vector2) {
    _mustSettle = !_snap.IsAlive();
}

void ScrollSnapper::SnapToClosest() {
    if (!IsActive || !_canSnapToClosest || Scroll().Velocity.Length() >= VelocityThreshold) {
        return;
    }
    if (const auto* closest = FindClosest()) {
        MoveTo(PositionOf(*closest));
    }
}

RectTransform* ScrollSnapper::FindClosest() const {
    auto& scroll = Scroll();
    std::vector<RectTransform*> children;
    if (scroll.Content) {
        for (const auto& child : scroll.Content->Owner().Children()) {
            // Hidden children are no places to rest at.
            if (child->IsActiveSelf()) {
                children.push_back(&child->OwnTransform());
            }
        }
    }
    if (children.empty()) {
        return nullptr;
    }
    Vector2 position = scroll.NormalizedPosition();
    // Vertically 1 is the top, so the start lies at the high end there.
    bool isAtStart = (scroll.Horizontal && position.X <= BoundaryThreshold) ||
                     (scroll.Vertical && position.Y >= 1 - BoundaryThreshold);
    bool isAtEnd = (scroll.Horizontal && position.X >= 1 - BoundaryThreshold) ||
                   (scroll.Vertical && position.Y <= BoundaryThreshold);
    if (isAtStart || isAtEnd) {
        return isAtStart ? children.front() : children.back();
    }
    auto middle = scroll.Content->ToLocal(scroll.Viewport->ToWorld(scroll.Viewport->Rect().Centre()));
    return *std::ranges::min_element(children, {}, [&](const RectTransform* child) {
        auto way = scroll.Content->ToLocal(child->ToWorld(child->Rect().Centre())) - middle;
        // Only one axis counts; the horizontal one if the view scrolls both ways.
        return std::abs(scroll.Horizontal ? way.X : way.Y);
    });
}

Vector2 ScrollSnapper::PositionOf(const RectTransform& child) const {
    auto& scroll = Scroll();
    auto content = scroll.Content->Rect();
    Vector2 view = scroll.Viewport->Size();
    Vector2 centre = scroll.Content->ToLocal(child.ToWorld(child.Rect().Centre())).Xy();
    auto position = [](float from, float hidden, float viewLength) {
        // A child centred at 1300 in a content of 4000, seen through 1000, gives (1300 - 500) /
        // 3000 = 0.27. One centred at 300 would need a negative position and is clamped to 0.
        // Content that fits has nothing hidden to divide by.
        return hidden > 0 ? std::clamp((from - viewLength / 2) / hidden, 0.0f, 1.0f) : 0.5f;
    };
    Vector2 now = scroll.NormalizedPosition();
    return {scroll.Horizontal ? position(centre.X - content.X, content.Width - view.X, view.X) : now.X,
            scroll.Vertical ? position(centre.Y - content.Y, content.Height - view.Y, view.Y) : now.Y};
}

void ScrollSnapper::MoveTo(Vector2 position) {
    auto& scroll = Scroll();
    _snap.Kill();
    // Left-over speed would pull against the tween.
    scroll.StopMovement();
    _snap = Tween::Scroll(&scroll, position, SnapDuration).Eased(SnapEase).LinkTo(this);
}

bool ScrollSnapper::IsItem(const Handle<RectTransform>& child) const {
    return child && Scroll().Content && child->Owner().Parent() == &Scroll().Content->Owner();
}

Task<> ScrollSnapper::SnapToChildAsync(Handle<RectTransform> child, CancellationToken token) {
    if (!IsItem(child)) {
        return ReadyTask();
    }
    _canSnapToClosest = false;
    MoveTo(PositionOf(*child));
    return _snap.Done(CancellationSource(token, LifetimeToken()).Token());
}

void ScrollSnapper::SnapToChildNextFrame(const Handle<RectTransform>& child) {
    if (IsItem(child)) {
        // The jump itself counts as scrolling; without this the view would then settle on the
        // nearest child.
        _canSnapToClosest = false;
        _pendingChild = child;
    }
}

void ScrollSnapper::LateUpdate() {
    // Settles also when a touch has stopped the scrolling.
    if (_mustSettle && !Scroll().IsDragging() && Scroll().Velocity.Length() < VelocityThreshold) {
        _mustSettle = false;
        SnapToClosest();
    }
    // The inner exchange moves this frame's child on, the outer one takes out that of the frame
    // before. So a child named before this frame's LateUpdate is reached in the next one.
    if (auto child = std::exchange(_deferredChild, std::exchange(_pendingChild, nullptr))) {
        _snap.Kill();
        Scroll().StopMovement();
        Scroll().SetNormalizedPosition(PositionOf(*child));
    }
}

}  // namespace Kavo::Core

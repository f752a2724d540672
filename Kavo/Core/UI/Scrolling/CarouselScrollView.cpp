/*
 * Turns free scrolling into pages. Each change of page, from code or from a drag, goes through
 * SetActiveIndex, which clamps the index, moves the view and raises the event. Update compares the
 * number of children with the last count and refits the view when they differ.
 */
#include "Kavo/Core/UI/Scrolling/CarouselScrollView.h"

#include "Engine/UI/Layout.h"

namespace Kavo::Core {

COMPONENT(CarouselScrollView);

void CarouselScrollView::OnEnabled() {
    Component::OnEnabled();
    // Has the pages counted anew: the view may have been switched off between two pages.
    _itemCount = -1;
    auto& scroll = Scroll();
    _subscriptions.push_back(scroll.DragBegan.Subscribe(this, &CarouselScrollView::OnDragBegan));
    _subscriptions.push_back(scroll.DragEnded.Subscribe(this, &CarouselScrollView::OnDragEnded));
    _subscriptions.push_back(scroll.Changed.Subscribe(this, &CarouselScrollView::OnScrolled));
}

void CarouselScrollView::OnDisabled() {
    _subscriptions.clear();
    _snap.Kill();
    Component::OnDisabled();
}

int CarouselScrollView::CountPages() const {
    return Scroll().Content ? static_cast<int>(Scroll().Content->Owner().Children().size()) : 0;
}

void CarouselScrollView::Update() {
    if (CountPages() != _itemCount) {
        Refresh();
    }
}

void CarouselScrollView::Refresh() {
    _itemCount = CountPages();
    if (Indicator) {
        Indicator->Setup(_itemCount);
    }
    // Where a page lies depends on all pages.
    RebuildLayout(OwnTransform());
    // Keeps the page if it still exists; if pages were removed, the index is clamped to the last
    // one.
    SetActiveIndex(_activeIndex, false);
}

void CarouselScrollView::SetActiveIndex(int index, bool animate) {
    // Pages may have been added just now.
    if (CountPages() != _itemCount) {
        // Refresh calls this method again, but the count fits by then, so it goes no deeper.
        Refresh();
    }
    if (_itemCount == 0) {
        return;
    }
    index = std::clamp(index, 0, _itemCount - 1);
    int previous = std::exchange(_activeIndex, index);
    auto& scroll = Scroll();
    // Page 2 of five lies at 2 / 4 = 0.5. A single page has no way to divide by and stays at 0.
    Vector2 target{_itemCount > 1 ? static_cast<float>(index) / static_cast<float>(_itemCount - 1) : 0,
                   scroll.NormalizedPosition().Y};
    _snap.Kill();
    scroll.StopMovement();
    if (animate) {
        _snap = Tween::Scroll(&scroll, target, SnapDurationSeconds).Eased(SnapEase).LinkTo(this);
    } else {
        scroll.SetNormalizedPosition(target);
    }
    // Dots that Setup has just made need their state even if the position stays the same.
    OnScrolled(scroll.NormalizedPosition());
    if (index != previous) {
        ActiveIndexChanged.Raise(index);
    }
}

Task<> CarouselScrollView::ScrollToAsync(int index, CancellationToken token) {
    SetActiveIndex(index, true);
    return _snap.Watch(std::move(token));
}

void CarouselScrollView::OnDragBegan() {
    _snap.Kill();
    _dragStart = Scroll().NormalizedPosition().X;
}

void CarouselScrollView::OnDragEnded() {
    // From position 0.5 to 0.57 with five pages is 0.28 of a page, enough for the next one at the
    // default threshold. Anything less snaps back.
    float pages = (Scroll().NormalizedPosition().X - _dragStart) * static_cast<float>(_itemCount - 1);
    SetActiveIndex(_activeIndex + (pages >= SwipeThreshold ? 1 : pages <= -SwipeThreshold ? -1 : 0), true);
}

void CarouselScrollView::OnScrolled(Vector2 position) {
    if (Indicator && _itemCount > 1) {
        Indicator->SetPosition(position.X);
    }
}

}  // namespace Kavo::Core

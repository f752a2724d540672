#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/ScrollView.h"

#include "Kavo/Core/UI/Scrolling/CarouselPageIndicatorView.h"

namespace Kavo::Core {

// Makes the horizontal ScrollView beside it turn pages, which are the children of its content: a swipe moves on by one
// at most. Pages may come and go.
class CarouselScrollView : public Component {
public:
    Handle<CarouselPageIndicatorView> Indicator;
    float SnapDurationSeconds = 0.3f;
    Ease SnapEase = Ease::OutCubic;
    float SwipeThreshold = 0.25f;  // the share of a page that a drag must cover to turn it

    // Raised with the new page, before it is reached.
    Event<int> ActiveIndexChanged;
    int ActiveIndex() const { return _activeIndex; }
    void SetActiveIndex(int index, bool animate);
    // Cancelling ends the wait only.
    Task<> ScrollToAsync(int index, CancellationToken token = {});
    // Fits itself to the pages that there are now.
    void Refresh();

    void OnEnabled() override;
    void Update() override;
    void OnDisabled() override;

private:
    ScrollView& Scroll() const { return *Get<ScrollView>(); }
    int CountPages() const;
    void OnDragBegan();
    void OnDragEnded();
    void OnScrolled(Vector2 position);

    int _itemCount = -1;  // not counted yet
    int _activeIndex = 0;
    float _dragStart = 0;
    Tween _snap;
    std::vector<Subscription> _subscriptions;

    BOOST_DESCRIBE_CLASS(CarouselScrollView, (Component), (Indicator, SnapDurationSeconds, SnapEase, SwipeThreshold),
                         (), ())
};

}  // namespace Kavo::Core

#pragma once

#include "Engine/Assets/Template.h"
#include "Engine/UI/CanvasGroup.h"

namespace Kavo::Core {

// A dot that grows into its selected look.
class CarouselPageDotView : public Component {
public:
    Handle<CanvasGroup> Selected;
    float MinWidth = 31;
    float MaxWidth = 55;

    // From 0 to 1.
    void SetWidthProgress(float progress);

private:
    BOOST_DESCRIBE_CLASS(CarouselPageDotView, (Component), (Selected, MinWidth, MaxWidth), (), ())
};

// A dot a page; hidden while there is only one.
class CarouselPageIndicatorView : public Component {
public:
    void Setup(int itemCount);
    // Between the first and the last page, from 0 to 1.
    void SetPosition(float normalizedX);

private:
    Template<CarouselPageDotView> _dot;
    std::vector<Handle<CarouselPageDotView>> _dots;

    BOOST_DESCRIBE_CLASS(CarouselPageIndicatorView, (Component), (), (), (_dot))
};

}  // namespace Kavo::Core

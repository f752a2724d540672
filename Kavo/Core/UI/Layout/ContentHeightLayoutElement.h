#pragma once

#include "Engine/UI/Layout.h"

namespace Kavo::Core {

// Tells the layout above that its object is as high as another rectangle would like to be.
class ContentHeightLayoutElement : public Component, public IMeasured {
public:
    Handle<RectTransform> Content;

    LayoutSize MeasureWidth() override { return {-1, -1, -1}; }
    LayoutSize MeasureHeight() override;
    int MeasurePriority() const override { return 1; }

private:
    BOOST_DESCRIBE_CLASS(ContentHeightLayoutElement, (Component), (Content), (), ())
};

}  // namespace Kavo::Core

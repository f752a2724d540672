#pragma once

#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"

namespace Kavo::Features::SkuSystem {

// How a round mode's badge looks.
struct SkuMultiplierColorsData {
    Ref<const Picture> BackgroundSprite;
    Colour TextTopColor;
    Colour TextBottomColor;
    Colour TextOutlineColor;
};
BOOST_DESCRIBE_STRUCT(SkuMultiplierColorsData, (), (BackgroundSprite, TextTopColor, TextBottomColor, TextOutlineColor))

// Shows how many times a round's mode pays a reward, such as "X3".
class SkuMultiplierView : public Component {
public:
    void ApplyColors(int multiplier, const SkuMultiplierColorsData& data);

private:
    Handle<Image> _background;
    Handle<Label> _multiplierText;

    BOOST_DESCRIBE_CLASS(SkuMultiplierView, (Component), (), (), (_background, _multiplierText))
};

}  // namespace Kavo::Features::SkuSystem

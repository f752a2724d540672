#pragma once

#include "Engine/UI/Graphic.h"

namespace Kavo::Bingo::XToGo {

// The colours of the frame, by how many bingos the card has already: none, one, two, or more than two.
struct XToGoIndicatorColours {
    Colour Single;
    Colour Double;
    Colour Triple;
    Colour Multi;
};
BOOST_DESCRIBE_STRUCT(XToGoIndicatorColours, (), (Single, Double, Triple, Multi))

// The frame around a cell whose daub would win a bingo. It moves once the cell can be daubed.
class XToGoIndicatorView : public Component {
public:
    Colour GetColourByBingoCount(int bingoCount) const;
    bool IsActive() const { return Owner().IsActiveSelf(); }
    void SetActive(bool isActive) { Owner().SetActive(isActive); }
    void ToggleAnimated(bool shouldAnimate);
    void SetIndicatorColour(Colour colour);

private:
    XToGoIndicatorColours _colours;
    Handle<Graphic> _staticIndicator;
    Handle<Graphic> _animatedIndicator;

    BOOST_DESCRIBE_CLASS(XToGoIndicatorView, (Component), (), (), (_colours, _staticIndicator, _animatedIndicator))
};

}  // namespace Kavo::Bingo::XToGo

/*
 * Picks the colour of a frame from a bingo count, and keeps its still and its moving graphic in
 * step.
 */
#include "Kavo/Bingo/Modules/Plugins/XToGo/XToGoIndicatorView.h"

namespace Kavo::Bingo::XToGo {

COMPONENT(XToGoIndicatorView);

// The count is of bingos already won, so 0 gives the colour for the first one to come. A negative
// count is treated as 0, and 3 or more share Multi.
Colour XToGoIndicatorView::GetColourByBingoCount(int bingoCount) const {
    return bingoCount <= 0   ? _colours.Single
           : bingoCount == 1 ? _colours.Double
           : bingoCount == 2 ? _colours.Triple
                             : _colours.Multi;
}

// The two objects get opposite states, so exactly one of them is switched on after each call.
void XToGoIndicatorView::ToggleAnimated(bool shouldAnimate) {
    _staticIndicator->Owner().SetActive(!shouldAnimate);
    _animatedIndicator->Owner().SetActive(shouldAnimate);
}

// Both graphics are coloured, including the hidden one, so a later toggle doesn't bring up an old
// colour.
void XToGoIndicatorView::SetIndicatorColour(Colour colour) {
    _staticIndicator->Colour = colour;
    _animatedIndicator->Colour = colour;
}

}  // namespace Kavo::Bingo::XToGo

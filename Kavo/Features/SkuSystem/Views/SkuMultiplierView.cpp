/*
 * Dresses the badge for one round mode: the background and the factor change together, the outline
 * and the shadow share a colour, and the text's corners share the other two.
 */
#include "Kavo/Features/SkuSystem/Views/SkuMultiplierView.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(SkuMultiplierView);

void SkuMultiplierView::ApplyColors(int multiplier, const SkuMultiplierColorsData& data) {
    _background->Sprite = data.BackgroundSprite;
    _multiplierText->SetText("X{0}", multiplier);
    _multiplierText->Corners = {data.TextBottomColor, data.TextTopColor, data.TextTopColor, data.TextBottomColor};
    _multiplierText->OutlineColour = data.TextOutlineColor;
    _multiplierText->ShadowColour = data.TextOutlineColor;
}

}  // namespace Kavo::Features::SkuSystem

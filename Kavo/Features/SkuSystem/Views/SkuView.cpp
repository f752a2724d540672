#include "Kavo/Features/SkuSystem/Views/SkuView.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(SkuView);

Task<> SkuView::PlayMultiplierSequenceAsync(int amountToAdd, int multiplier, const SkuMultiplierColorsData& colorsData,
                                            CancellationToken token) {
    if (!_multiplierView) {
        return ReadyTask();
    }
    _pendingAmountToAdd = amountToAdd;
    _multiplierView->ApplyColors(multiplier, colorsData);
    _multiplierView->Owner().SetActive(true);
    return _claimAnimation->PlayOrThrow(MultiplierAnimationName, std::move(token));
}

}  // namespace Kavo::Features::SkuSystem

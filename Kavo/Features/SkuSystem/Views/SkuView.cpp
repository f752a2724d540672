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
    return PlayMultiplierClipAsync(std::move(token));
}

Task<> SkuView::PlayMultiplierClipAsync(CancellationToken token) {
    co_await _claimAnimation->PlayOrThrow(MultiplierAnimationName, std::move(token));
    if (_claimAnimation) {
        // If something covers the view, the clip is cut short, and this does what the clip had yet to do.
        _claimAnimation->ShowLastFrame(MultiplierAnimationName);
        if (_pendingAmountToAdd != 0) {
            OnMultiplierAmountTweenEvent();
        }
    }
}

}  // namespace Kavo::Features::SkuSystem

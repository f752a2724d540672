#pragma once

#include "Kavo/Features/SkuSystem/Views/BaseSkuView.h"
#include "Kavo/Features/SkuSystem/Views/SkuMultiplierView.h"

namespace Kavo::Features::SkuSystem {

// The usual view of an item. The clip of its multiplier calls OnMultiplierAmountTweenEvent when the amount shall begin
// to grow.
class SkuView : public BaseSkuView {
public:
    std::string MultiplierAnimationName = "sku_item_multiplier_animation";

    Task<> PlayMultiplierSequenceAsync(int amountToAdd, int multiplier, const SkuMultiplierColorsData& colorsData,
                                       CancellationToken token) override;
    void OnMultiplierAmountTweenEvent() { TweenAmountBy(std::exchange(_pendingAmountToAdd, 0)); }

private:
    Task<> PlayMultiplierClipAsync(CancellationToken token);

    Handle<SkuMultiplierView> _multiplierView;  // may be empty
    int _pendingAmountToAdd = 0;

    BOOST_DESCRIBE_CLASS(SkuView, (BaseSkuView), (MultiplierAnimationName, OnMultiplierAmountTweenEvent), (),
                         (_multiplierView))
};

}  // namespace Kavo::Features::SkuSystem

#pragma once

#include "Kavo/Features/SkuSystem/Views/BaseSkuView.h"

namespace Kavo::Features::SkuSystem {

// Shows one reward that stands out: a pile of it, and the amount before an offer, crossed out. Without an old amount,
// icon and amount stand in the middle of the view.
class PrimeSkuView : public BaseSkuView {
public:
    PileSize Size = PileSize::Huge;
    float CrosslinePadding = 8;

    void SetSku(const SkuItemDataModel& sku, const std::string& prefix = "",
                Ref<const Picture> sprite = nullptr) override;
    Ref<const Picture> GetSkuIcon(SkuId skuId, PileSize pileSize) const override;
    void RefreshLayout() override;
    SkuAmountFormat AmountFormat() const override {
        return _isPowerUp ? SkuAmountFormat::Short : SkuAmountFormat::Full;
    }

    void SetOldAmount(int oldAmount);
    void ClearOldAmount() { SetOldAmount(0); }
    // Takes effect with the next SetSku().
    void SetPileSize(PileSize size) { Size = size; }

private:
    struct Places {
        Vector2 IconSize;
        Vector2 Icon;
        Vector2 Amount;
        Vector2 Shadow;
    };
    // The places of the parts in the template. They are read before anything moves, because an item may be set before
    // the view is active for the first time.
    const Places& Authored();
    void ApplyPositions();

    Handle<SceneObject> _oldAmountGroup;
    Handle<Label> _oldAmountText;
    Handle<Graphic> _crossline;  // may be empty
    std::optional<Places> _authored;
    int _oldAmount = 0;
    bool _isPowerUp = false;

    BOOST_DESCRIBE_CLASS(PrimeSkuView, (BaseSkuView), (Size, CrosslinePadding), (),
                         (_oldAmountGroup, _oldAmountText, _crossline))
};

}  // namespace Kavo::Features::SkuSystem

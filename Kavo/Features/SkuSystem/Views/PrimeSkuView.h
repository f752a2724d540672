#pragma once

#include "Kavo/Features/SkuSystem/Views/BaseSkuView.h"

namespace Kavo::Features::SkuSystem {

// One reward that stands out: a pile of it, and what there was of it before an offer, crossed out. Without that, icon
// and amount stand in the middle of the view.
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
    // For the next item.
    void SetPileSize(PileSize size) { Size = size; }

    void OnCreated() override;

private:
    void ApplyPositions();

    Handle<SceneObject> _oldAmountGroup;
    Handle<Label> _oldAmountText;
    Handle<Graphic> _crossline;  // there need not be one
    // As authored.
    Vector2 _iconSize;
    Vector2 _iconPosition;
    Vector2 _amountPosition;
    Vector2 _shadowOffset;
    int _oldAmount = 0;
    bool _isPowerUp = false;

    BOOST_DESCRIBE_CLASS(PrimeSkuView, (BaseSkuView), (Size, CrosslinePadding), (),
                         (_oldAmountGroup, _oldAmountText, _crossline))
};

}  // namespace Kavo::Features::SkuSystem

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

private:
    struct Places {
        Vector2 IconSize;
        Vector2 Icon;
        Vector2 Amount;
        Vector2 Shadow;
    };
    // By the template. Read before anything moves: an item may come before the view is active for the first time.
    const Places& Authored();
    void ApplyPositions();

    Handle<SceneObject> _oldAmountGroup;
    Handle<Label> _oldAmountText;
    Handle<Graphic> _crossline;  // there need not be one
    std::optional<Places> _authored;
    int _oldAmount = 0;
    bool _isPowerUp = false;

    BOOST_DESCRIBE_CLASS(PrimeSkuView, (BaseSkuView), (Size, CrosslinePadding), (),
                         (_oldAmountGroup, _oldAmountText, _crossline))
};

}  // namespace Kavo::Features::SkuSystem

#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Kavo/Core/Presentation/OverlaySystem/OverlaySystem.h"
#include "Kavo/Core/SkuSystem/Dto/SkuItemDataModel.h"
#include "Kavo/Features/SkuSystem/Views/SkuIcons.h"

namespace Kavo::Features::SkuSystem {

struct SkuMultiplierColorsData;

// Shows an item with its amount on a canvas; SkuViewWorld does that in the world. The content keeps the size that it
// was laid out for, and is scaled with the view.
class BaseSkuView : public Component, public IOverlayItem {
public:
    Ref<const SkuIconSettings> IconSettings;
    bool ShouldFormatAmount = true;  // otherwise a plain number
    SkuAmountFormat Format = SkuAmountFormat::Short;
    std::string ClaimAnimationName = "sku_item_claim_animation";
    double AmountTweenDuration = 0.35;
    Ease AmountTweenEase = Ease::OutQuad;

    // Throws for an item without a picture, unless `sprite` is given.
    virtual void SetSku(const SkuItemDataModel& sku, const std::string& prefix = "",
                        Ref<const Picture> sprite = nullptr);
    virtual Ref<const Picture> GetSkuIcon(SkuId skuId, PileSize pileSize) const;
    // Arranges the parts after their content has changed.
    virtual void RefreshLayout() {}
    virtual SkuAmountFormat AmountFormat() const { return Format; }

    int CurrentAmount() const { return _currentAmount; }
    std::string FormatAmount(int amount) const;
    void SetAmountText(const std::string& text);
    void ToggleAmountText(bool isShown);
    void AddToAmount(int delta);
    // Changes the amount by counting to the new one.
    void TweenAmountBy(int delta);
    // Makes the icon as large as its picture.
    void SetNativeSize() { _icon->SetNativeSize(); }
    // The place of the icon, where flights begin.
    Handle<RectTransform> IconRect() const { return &_icon->OwnTransform(); }

    // Plays how the item is claimed.
    Task<> AnimateAsync(CancellationToken token) override;
    // Shows a badge with the multiplier, and lets the amount grow. Ends when that is done. Without a badge it does
    // nothing.
    virtual Task<> PlayMultiplierSequenceAsync(int, int, const SkuMultiplierColorsData&, CancellationToken) {
        return ReadyTask();
    }

    void OnCreated() override;
    void OnEnabled() override;
    void OnRectChanged() override;

protected:
    Handle<SceneObject> _content;
    Handle<Image> _icon;
    Handle<Label> _amountText;
    Handle<Label> _amountShadowText;  // may be empty
    Handle<ClipPlayer> _claimAnimation;

private:
    void ShowAmount(int amount) { SetAmountText(FormatAmount(amount)); }

    int _currentAmount = 0;
    Tween _amountTween;

    BOOST_DESCRIBE_CLASS(BaseSkuView, (Component),
                         (IconSettings, ShouldFormatAmount, Format, ClaimAnimationName, AmountTweenDuration,
                          AmountTweenEase),
                         (_content, _icon, _amountText, _amountShadowText, _claimAnimation), ())
};

}  // namespace Kavo::Features::SkuSystem

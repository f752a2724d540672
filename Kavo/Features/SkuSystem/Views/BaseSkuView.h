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

// An item with its amount, on a canvas; SkuViewWorld shows one in the world. What stands in its content has the size
// that it was laid out for, and grows and shrinks with the view.
class BaseSkuView : public Component, public IOverlayItem {
public:
    Ref<const SkuIconSettings> IconSettings;
    bool ShouldFormatAmount = true;  // or a plain number
    SkuAmountFormat Format = SkuAmountFormat::Short;
    std::string ClaimAnimationName = "sku_item_claim_animation";
    double AmountTweenDuration = 0.35;
    Ease AmountTweenEase = Ease::OutQuad;

    // Throws for an item without a picture, unless one is given.
    virtual void SetSku(const SkuItemDataModel& sku, const std::string& prefix = "",
                        Ref<const Picture> sprite = nullptr);
    virtual Ref<const Picture> GetSkuIcon(SkuId skuId, PileSize pileSize) const;
    // After changes of what is shown.
    virtual void RefreshLayout() {}
    virtual SkuAmountFormat AmountFormat() const { return Format; }

    int CurrentAmount() const { return _currentAmount; }
    std::string FormatAmount(int amount) const;
    void SetAmountText(const std::string& text);
    void ToggleAmountText(bool isShown);
    void AddToAmount(int delta);
    // Counts there.
    void TweenAmountBy(int delta);
    // Its icon is as large as the picture.
    void SetNativeSize() { _icon->SetNativeSize(); }
    // Of the icon: where flights begin.
    Handle<RectTransform> IconRect() const { return &_icon->OwnTransform(); }

    // How it is taken away.
    Task<> AnimateAsync(CancellationToken token) override;
    // Lets a badge appear with the multiplier, and the amount grow. Ends when that is done.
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
    Handle<Label> _amountShadowText;  // there need not be one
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

/*
 * Fills a view with the icon and amount of an item, and keeps the amount as a number beside its
 * text so that it can be raised later. SetSku() sets that number, and AddToAmount() and
 * TweenAmountBy() go on from it.
 */
#include "Kavo/Features/SkuSystem/Views/BaseSkuView.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

void BaseSkuView::OnCreated() {
    Component::OnCreated();
    SkuIconSettings::Require(IconSettings);
}

void BaseSkuView::OnEnabled() {
    Component::OnEnabled();
    // Fits the content at once, without waiting for a change of size.
    OnRectChanged();
}

void BaseSkuView::OnRectChanged() {
    const auto size = OwnTransform().Size();
    const auto content = _content ? _content->OwnTransform().Size() : Vector2();
    // An empty size would mean a division by zero. The smaller ratio keeps all of the content
    // inside: 100x100 in a view of 200x150 is scaled by 1.5, not 2.
    if (content.X > 0 && content.Y > 0) {
        _content->OwnTransform().SetLocalScale(std::min(size.X / content.X, size.Y / content.Y));
    }
}

void BaseSkuView::SetSku(const SkuItemDataModel& sku, const std::string& prefix, Ref<const Picture> sprite) {
    // A count that is still running would write over the new text.
    _amountTween.Kill();
    _currentAmount = SkuExtensions::GetAmount(sku);
    SetAmountText(prefix + FormatAmount(_currentAmount));
    _icon->Sprite = sprite ? std::move(sprite) : GetSkuIcon(SkuExtensions::GetSkuId(sku), PileSize::Undefined);
    RefreshLayout();
}

Ref<const Picture> BaseSkuView::GetSkuIcon(SkuId skuId, PileSize) const {
    return IconSettings->GetSpriteForSku(skuId);
}

std::string BaseSkuView::FormatAmount(int amount) const {
    return ShouldFormatAmount ? SkuAmountFormatter::Format(amount, AmountFormat()) : std::to_string(amount);
}

void BaseSkuView::SetAmountText(const std::string& text) {
    _amountText->Text = text;
    if (_amountShadowText) {
        _amountShadowText->Text = text;
    }
}

void BaseSkuView::ToggleAmountText(bool isShown) {
    _amountText->Owner().SetActive(isShown);
    if (_amountShadowText) {
        _amountShadowText->Owner().SetActive(isShown);
    }
}

void BaseSkuView::AddToAmount(int delta) {
    _currentAmount = SkuExtensions::Sum(_currentAmount, delta);
    ShowAmount(_currentAmount);
}

void BaseSkuView::TweenAmountBy(int delta) {
    _amountTween.Kill();
    // The number takes its final value at once, and only the text counts. A second call during a
    // count therefore loses nothing: 10 with +5 and +5 ends at 20, the second count running from
    // 15.
    const auto before = std::exchange(_currentAmount, SkuExtensions::Sum(_currentAmount, delta));
    _amountTween = Tween::Value(before, _currentAmount, AmountTweenDuration, this, &BaseSkuView::ShowAmount)
                       .Eased(AmountTweenEase);
}

Task<> BaseSkuView::AnimateAsync(CancellationToken token) {
    return _claimAnimation->PlayOrThrow(ClaimAnimationName, std::move(token));
}

}  // namespace Kavo::Features::SkuSystem

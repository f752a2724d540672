#include "Kavo/Features/SkuSystem/Views/PrimeSkuView.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(PrimeSkuView);

namespace {

constexpr Vector2 PowerUpIconSize{240, 240};
constexpr float PowerUpAmountDrop = 30;

Vector2 PositionOf(const Component& component) {
    const auto position = component.OwnTransform().LocalPosition();
    return {position.X, position.Y};
}

void Place(const Component& component, Vector2 position) {
    auto& transform = component.OwnTransform();
    transform.SetLocalPosition(Vector3(position, transform.LocalPosition().Z));
}

}  // namespace

void PrimeSkuView::OnCreated() {
    BaseSkuView::OnCreated();
    _iconSize = _icon->OwnTransform().Size();
    _iconPosition = PositionOf(*_icon);
    _amountPosition = PositionOf(*_amountText);
    if (_amountShadowText) {
        _shadowOffset = PositionOf(*_amountShadowText) - _amountPosition;
    }
}

void PrimeSkuView::SetSku(const SkuItemDataModel& sku, const std::string& prefix, Ref<const Picture> sprite) {
    const auto skuId = SkuExtensions::GetSkuId(sku);
    _isPowerUp = skuId >= SkuId::PowerUpSingleDaub && skuId <= SkuId::PowerUpSuperCharger;
    _oldAmount = SkuExtensions::GetOldAmount(sku);
    _icon->OwnTransform().SetSize(_isPowerUp ? PowerUpIconSize : _iconSize);
    BaseSkuView::SetSku(sku, prefix, std::move(sprite));
}

Ref<const Picture> PrimeSkuView::GetSkuIcon(SkuId skuId, PileSize pileSize) const {
    return IconSettings->GetSpriteForPrimeSku(skuId, pileSize == PileSize::Undefined ? Size : pileSize, true);
}

void PrimeSkuView::SetOldAmount(int oldAmount) {
    _oldAmount = oldAmount;
    RefreshLayout();
}

void PrimeSkuView::RefreshLayout() {
    _oldAmountGroup->SetActive(_oldAmount > 0);
    if (_oldAmount > 0) {
        _oldAmountText->Text = FormatAmount(_oldAmount);
        if (_crossline) {
            auto& line = _crossline->OwnTransform();
            line.SetSize({_oldAmountText->PreferredSize(0).X + CrosslinePadding, line.Size().Y});
        }
    }
    ApplyPositions();
}

void PrimeSkuView::ApplyPositions() {
    auto icon = _iconPosition;
    auto amount = _amountPosition;
    if (_oldAmount <= 0) {
        auto iconArea = _icon->OwnTransform().Rect();
        auto amountArea = _amountText->OwnTransform().Rect();
        const auto left = std::min(icon.X + iconArea.X, amount.X + amountArea.X);
        const auto right = std::max(icon.X + iconArea.X + iconArea.Width, amount.X + amountArea.X + amountArea.Width);
        const auto bottom = std::min(icon.Y + iconArea.Y, amount.Y + amountArea.Y);
        const auto top = std::max(icon.Y + iconArea.Y + iconArea.Height, amount.Y + amountArea.Y + amountArea.Height);
        const Vector2 centre{(left + right) / 2, (bottom + top) / 2};
        icon = icon - centre;
        amount = amount - centre;
    }
    if (_isPowerUp) {
        amount.Y -= PowerUpAmountDrop;
    }
    Place(*_icon, icon);
    Place(*_amountText, amount);
    if (_amountShadowText) {
        Place(*_amountShadowText, amount + _shadowOffset);
    }
}

}  // namespace Kavo::Features::SkuSystem

/*
 * Places the icon and amount of a reward, with an old amount if there is one. The places in the
 * template are read once, and each layout starts from them, so repeated layouts don't add up.
 * SetSku() notes the kind of item and the old amount before it calls the base class, which formats
 * the amount and ends in RefreshLayout(), and both steps read these fields.
 */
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

// Moves a part in the plane and keeps its depth.
void Place(const Component& component, Vector2 position) {
    auto& transform = component.OwnTransform();
    transform.SetLocalPosition(Vector3(position, transform.LocalPosition().Z));
}

}  // namespace

const PrimeSkuView::Places& PrimeSkuView::Authored() {
    if (!_authored) {
        _authored = {.IconSize = _icon->OwnTransform().Size(),
                     .Icon = PositionOf(*_icon),
                     .Amount = PositionOf(*_amountText),
                     .Shadow = _amountShadowText ? PositionOf(*_amountShadowText) : Vector2()};
    }
    return *_authored;
}

void PrimeSkuView::SetSku(const SkuItemDataModel& sku, const std::string& prefix, Ref<const Picture> sprite) {
    // Must come before SetSize() below, or the size for power-ups could be taken for the one in
    // the template.
    const auto iconSize = Authored().IconSize;
    const auto skuId = SkuExtensions::GetSkuId(sku);
    // A comparison of ids, so the power-ups have to lie together between these two, with nothing
    // else among them.
    _isPowerUp = skuId >= SkuId::PowerUpSingleDaub && skuId <= SkuId::PowerUpSuperCharger;
    _oldAmount = SkuExtensions::GetOldAmount(sku);
    _icon->OwnTransform().SetSize(_isPowerUp ? PowerUpIconSize : iconSize);
    BaseSkuView::SetSku(sku, prefix, std::move(sprite));
}

Ref<const Picture> PrimeSkuView::GetSkuIcon(SkuId skuId, PileSize pileSize) const {
    // The base class asks with Undefined, which stands for the size chosen for this view.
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
            // The line is as wide as the text and its padding, so it must follow each new amount.
            // Its thickness stays.
            line.SetSize({_oldAmountText->PreferredSize(0).X + CrosslinePadding, line.Size().Y});
        }
    }
    ApplyPositions();
}

void PrimeSkuView::ApplyPositions() {
    const auto& authored = Authored();
    auto icon = authored.Icon;
    auto amount = authored.Amount;
    // Centres the box around both parts. If the icon covers -10 to 90 in height and the amount -60
    // to -20, the box runs from -60 to 90 with its centre at 15, and both parts move down by 15.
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
    // Comes after the centring, so the icon stays where it is and only the amount moves down.
    if (_isPowerUp) {
        amount.Y -= PowerUpAmountDrop;
    }
    Place(*_icon, icon);
    Place(*_amountText, amount);
    if (_amountShadowText) {
        // Keeps the offset that the shadow has from the amount in the template.
        Place(*_amountShadowText, amount + authored.Shadow - authored.Amount);
    }
}

}  // namespace Kavo::Features::SkuSystem

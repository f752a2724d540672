/*
 * Shows an item's picture and amount in the world. OnCreated makes sure that the icon table is
 * there, and SetSku reads from it, so the table has to be set before the first SetSku.
 */
#include "Kavo/Features/SkuSystem/Views/SkuViewWorld.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(SkuViewWorld);

void SkuViewWorld::OnCreated() {
    Component::OnCreated();
    SkuIconSettings::Require(IconSettings);
}

void SkuViewWorld::SetSku(const SkuItemDataModel& sku, const std::string& prefix) {
    int amount = SkuExtensions::GetAmount(sku);
    _amountText->Text = prefix + (ShouldFormatAmount ? SkuAmountFormatter::Format(amount, SkuAmountFormat::Short)
                                                     : std::to_string(amount));
    // Throws for an item that the icon table doesn't list; the amount text has changed by then.
    _icon->Sprite = IconSettings->GetSpriteForSku(SkuExtensions::GetSkuId(sku));
    if (_iconShadow) {
        _iconShadow->Sprite = _icon->Sprite;
    }
}

void SkuViewWorld::ToggleShadow(bool isShown) {
    if (_iconShadow) {
        _iconShadow->Owner().SetActive(isShown);
    }
}

}  // namespace Kavo::Features::SkuSystem

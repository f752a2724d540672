/*
 * Puts the picture of an item into an image, and for the release effect shows the holder only
 * while its clip plays.
 */
#include "Kavo/Features/SkuSystem/Views/SkuIconView.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(SkuIconView);
COMPONENT(SkuReleaseFxView);

void SkuIconView::OnCreated() {
    Component::OnCreated();
    SkuIconSettings::Require(IconSettings);
    // Shows the item chosen in the template.
    SetSku(Sku);
}

void SkuIconView::SetSku(SkuId skuId) {
    Sku = skuId;
    if (skuId != SkuId::Unknown) {
        _icon->Sprite = IconSettings->GetSpriteForSku(skuId);
    }
}

void SkuReleaseFxView::OnCreated() {
    Component::OnCreated();
    SkuIconSettings::Require(IconSettings);
}

void SkuReleaseFxView::SetSku(const SkuItemDataModel& sku) {
    _icon->Sprite = IconSettings->GetSpriteForSku(SkuExtensions::GetSkuId(sku));
}

Task<> SkuReleaseFxView::PlayAsync(CancellationToken token) {
    // Hides the holder however the coroutine ends, also when the clip throws or is cancelled. The
    // holder may be gone by then, hence the check.
    Subscription end([holder = _holder] {
        if (holder) {
            holder->SetActive(false);
        }
    });
    _holder->SetActive(true);
    co_await _animation->PlayOrThrow("", std::move(token));
}

}  // namespace Kavo::Features::SkuSystem

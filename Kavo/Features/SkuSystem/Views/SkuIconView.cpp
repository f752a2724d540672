#include "Kavo/Features/SkuSystem/Views/SkuIconView.h"

#include "Engine/Assets/Assets.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::SkuSystem {

COMPONENT(SkuIconView);
COMPONENT(SkuReleaseFxView);

void SkuIconView::OnCreated() {
    Component::OnCreated();
    SetSku(Sku);
}

void SkuIconView::SetSku(SkuId skuId) {
    Sku = skuId;
    if (skuId != SkuId::Unknown) {
        _icon->Sprite = Assets::Load<SkuIconSettings>(SkuIconSettings::Key)->GetSpriteForSku(skuId);
    }
}

void SkuReleaseFxView::SetSku(const SkuItemDataModel& sku) {
    _icon->Sprite = Assets::Load<SkuIconSettings>(SkuIconSettings::Key)->GetSpriteForSku(SkuExtensions::GetSkuId(sku));
}

Task<> SkuReleaseFxView::PlayAsync(CancellationToken token) {
    Subscription end([holder = _holder] {
        if (holder) {
            holder->SetActive(false);
        }
    });
    _holder->SetActive(true);
    co_await _animation->PlayOrThrow("", std::move(token));
}

}  // namespace Kavo::Features::SkuSystem

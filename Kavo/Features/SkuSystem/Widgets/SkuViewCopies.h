#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Features/SkuSystem/Views/BaseSkuView.h"

namespace Kavo::Features::SkuSystem {

// Returns a factory for the overlay. It makes views of the template that look like `view`, which may be gone by then.
template <std::derived_from<BaseSkuView> TView>
IOverlaySystem::ItemFactory MakeSkuViewCopies(Template<TView> original, const BaseSkuView& view, SkuItemDataModel sku,
                                              bool isAmountShown) {
    return [original = std::move(original), size = view.OwnTransform().Size(), sku = std::move(sku),
            isAmountShown](SceneObject& parent) -> Handle<IOverlayItem> {
        auto copy = Instantiate(original, &parent);
        copy->SetSku(sku);
        copy->ToggleAmountText(isAmountShown);
        copy->OwnTransform().SetSize(size);
        return copy;
    };
}

}  // namespace Kavo::Features::SkuSystem

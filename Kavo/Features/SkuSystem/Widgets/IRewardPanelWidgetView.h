#pragma once

#include "Kavo/Core/UI/IView.h"
#include "Kavo/Features/SkuSystem/Views/BaseSkuView.h"

namespace Kavo::Features::SkuSystem {

// Shows the items of a reward.
class IRewardPanelWidgetView : public virtual IView {
public:
    // In the order of the items.
    virtual const std::vector<Handle<BaseSkuView>>& SkuViews() const = 0;
    // Replaces the items that were shown.
    virtual void Setup(const std::vector<SkuItemDataModel>& skus) = 0;
    virtual void Clear() = 0;
    // Returns a factory for copies of the view at this index. It works even when the panel is gone.
    virtual IOverlaySystem::ItemFactory CopyOf(std::size_t index) const = 0;
};

}  // namespace Kavo::Features::SkuSystem

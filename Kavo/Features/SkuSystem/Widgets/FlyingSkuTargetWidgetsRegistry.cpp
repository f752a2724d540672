/*
 * Keeps the landing places of flying icons in the order of their registration. Registering adds an
 * entry and returns a subscription that removes it; lookups search from the newest entry back.
 */
#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuTargetWidgetsRegistry.h"

namespace Kavo::Features::SkuSystem {

Subscription FlyingSkuTargetWidgetsRegistry::RegisterSkuTargetView(SkuId skuId,
                                                                   Handle<IFlyingSkuTargetWidgetView> view) {
    auto target = _targets.emplace_back(std::make_shared<const Target>(skuId, std::move(view)));
    // The weak reference lets the subscription outlive the registry. Erasing compares pointers, so
    // if a view is registered twice, each subscription removes only its own entry.
    return Subscription([weak = Weak<FlyingSkuTargetWidgetsRegistry>(Self(this)), target = std::move(target)] {
        if (auto self = weak.lock()) {
            std::erase(self->_targets, target);
        }
    });
}

Handle<IFlyingSkuTargetWidgetView> FlyingSkuTargetWidgetsRegistry::TryGetView(SkuId skuId) const {
    for (auto target = _targets.rbegin(); target != _targets.rend(); ++target) {
        if ((*target)->SkuId == skuId && (*target)->View) {
            return (*target)->View;
        }
    }
    return nullptr;
}

}  // namespace Kavo::Features::SkuSystem

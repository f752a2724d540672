/*
 * Answers what is available for a feature: the store's list, passed through the feature's layers
 * if it has a route. Every query for a feature with a route goes through GetAvailabilities, so its
 * layers act on all of them alike. News from the store and from each chain of layers ends in
 * OnChanged.
 */
#include "Kavo/Core/FeatureManager/FeatureAvailabilityRouter.h"

namespace Kavo::Core {

Ref<const FeatureAvailability> SelectBest(const std::vector<Ref<const FeatureAvailability>>& availabilities) {
    const auto active =
        std::ranges::find(availabilities, FeatureLaunchStatus::Active, [](const auto& each) { return each->Status; });
    if (active != availabilities.end()) {
        return *active;
    }
    // Without an active launch the first in the list counts, whatever its status: legacy before
    // inactive gives legacy.
    return availabilities.empty() ? nullptr : availabilities.front();
}

void FeatureAvailabilityRouter::Created() {
    _storeReady = _store->Ready().Subscribe(this, &FeatureAvailabilityRouter::OnChanged);
}

std::vector<Ref<const FeatureAvailability>> FeatureAvailabilityRouter::GetAvailabilities(
    const std::string& featureKey) const {
    auto availabilities = _store->GetAvailabilities(featureKey);
    const auto route = _routes.find(featureKey);
    return route == _routes.end() ? availabilities : route->second.Layers->Resolve(std::move(availabilities));
}

Ref<const FeatureAvailability> FeatureAvailabilityRouter::GetAvailability(const std::string& featureKey) const {
    return SelectBest(GetAvailabilities(featureKey));
}

Ref<const FeatureAvailability> FeatureAvailabilityRouter::GetAvailability(const std::string& featureKey,
                                                                          std::string_view eventId) const {
    if (!_routes.contains(featureKey)) {
        return _store->GetAvailability(featureKey, eventId);
    }
    for (auto& availability : GetAvailabilities(featureKey)) {
        if (availability->EventId == eventId) {
            return availability;
        }
    }
    return nullptr;
}

Subscription FeatureAvailabilityRouter::AddLayer(const std::string& featureKey, Ref<IFeatureAvailabilityLayer> layer) {
    auto& route = _routes[featureKey];
    // The first layer for a feature makes its chain, which then stays even if the layers go. The
    // subscription comes before AddLayer, so that the router hears of that first layer too.
    if (!route.Layers) {
        route.Layers = Make<FeatureLayerChain<FeatureAvailability>>();
        route.Changed = route.Layers->Changed.Subscribe(this, &FeatureAvailabilityRouter::OnChanged);
    }
    return route.Layers->AddLayer(std::move(layer));
}

}  // namespace Kavo::Core

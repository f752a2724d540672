/*
 * Puts layers for single features between the availability store and those who ask, and merges the
 * changes of both into one event. Routes are made by AddLayer and looked up by feature key; a
 * feature without one gets the store's answer as it is.
 */
#pragma once

#include "Kavo/Core/FeatureManager/IFeatureAvailabilityService.h"

namespace Kavo::Core {

class FeatureAvailabilityRouter final : public Object, public IFeatureAvailabilityService {
public:
    explicit FeatureAvailabilityRouter(Ref<IFeatureAvailabilityStore> store) : _store(std::move(store)) {}

    Ref<const FeatureAvailability> GetAvailability(const std::string& featureKey) const override;
    Ref<const FeatureAvailability> GetAvailability(const std::string& featureKey,
                                                   std::string_view eventId) const override;
    std::vector<Ref<const FeatureAvailability>> GetAvailabilities(const std::string& featureKey) const override;
    // One added layer, for whichever feature, makes the router ready without the store, and it
    // stays so because no route is ever erased.
    bool IsReady() const override { return !_routes.empty() || _store->IsReady(); }
    Event<>& Ready() override { return _ready; }
    Subscription AddLayer(const std::string& featureKey, Ref<IFeatureAvailabilityLayer> layer) override;

    void Created() override;
    void Dispose() override { _storeReady.Reset(); }

private:
    struct Route {
        Ref<FeatureLayerChain<FeatureAvailability>> Layers;
        Subscription Changed;
    };
    void OnChanged() { _ready.RaiseReporting(); }

    Ref<IFeatureAvailabilityStore> _store;
    std::map<std::string, Route> _routes;
    Event<> _ready;
    Subscription _storeReady;
};

}  // namespace Kavo::Core

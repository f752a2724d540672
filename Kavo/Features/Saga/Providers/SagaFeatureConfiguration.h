#pragma once

#include "Kavo/Core/FeatureManager/Api/SagaDataModels.h"
#include "Kavo/Core/FeatureManager/FeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/IFeatureEventRequestParametersProvider.h"
#include "Kavo/Features/Saga/Providers/SagaFeatureState.h"

namespace Kavo::Features::Saga {

// The map, with the items of the islands that the server was asked for: the player's own and the next.
class SagaFeatureConfiguration final : public FeatureConfiguration<SagaConfigurationResponse>,
                                       public IFeatureEventRequestParametersProvider {
public:
    explicit SagaFeatureConfiguration(Ref<SagaFeatureState> state) : _state(std::move(state)) {}

    std::string Key() const override { return "saga"; }
    std::string FeatureKey() const override { return Key(); }
    OrderedMap<std::string, JsonValue> GetEventRequestParameters(const std::string& eventId) const override;

private:
    // Refuses a configuration that lists an island or an item twice: such an island could be neither found nor
    // finished.
    bool IsValid(const SagaConfigurationResponse& data) const override;
    std::vector<std::string> GetRequestedSceneIds() const;

    Ref<SagaFeatureState> _state;
};

}  // namespace Kavo::Features::Saga

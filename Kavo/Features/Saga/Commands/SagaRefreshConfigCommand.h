#pragma once

#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Features/Saga/Providers/SagaFeatureConfiguration.h"

namespace Kavo::Features::Saga {

// Asks the server for the items of the islands ahead, after the player has moved on.
class SagaRefreshConfigCommand final : public Object {
public:
    SagaRefreshConfigCommand(Ref<SagaFeatureConfiguration> configuration, Ref<IFeatureRefreshRequester> refresh)
        : _configuration(std::move(configuration)), _refresh(std::move(refresh)) {}

    // The answer comes as a change of the configuration.
    void Execute() { _refresh->RequestRefresh(_configuration->FeatureKey(), RefreshMode::Enforce); }

private:
    Ref<SagaFeatureConfiguration> _configuration;
    Ref<IFeatureRefreshRequester> _refresh;
};

}  // namespace Kavo::Features::Saga

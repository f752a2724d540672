#pragma once

#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"
#include "Kavo/Features/Saga/Providers/SagaConfigsDataStorage.h"
#include "Kavo/Features/Saga/Providers/SagaFeatureConfiguration.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Saga {

// Fills both models from what the device has. Begins the player's way if he is new, and brings it up to date if it
// comes from an earlier version.
class SagaInitCommand final : public Object {
public:
    SagaInitCommand(Ref<ISagaModel> saga, Ref<ISagaProgressionModel> progression,
                    Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SagaFeatureConfiguration> configuration,
                    Ref<SagaFeatureState> state, Ref<SagaConfigsDataStorage> storage)
        : _saga(std::move(saga)),
          _progression(std::move(progression)),
          _rewards(std::move(rewards)),
          _configuration(std::move(configuration)),
          _state(std::move(state)),
          _storage(std::move(storage)) {}

    // Fails without a map, and touches nothing then.
    Task<> ExecuteAsync(CancellationToken token);
    // Only the player's way, when another copy has taken its place.
    void InitProgression();

private:
    Ref<const SagaConfigurationResponse> Configuration() const;

    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SagaFeatureConfiguration> _configuration;
    Ref<SagaFeatureState> _state;
    Ref<SagaConfigsDataStorage> _storage;
};

// What finished islands pay.
void RegisterSagaRewards(SkuSystem::IRewardsRegistry& registry, const std::vector<SagaSceneDataModel>& scenes);

}  // namespace Kavo::Features::Saga

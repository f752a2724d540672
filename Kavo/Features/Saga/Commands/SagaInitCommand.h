#pragma once

#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"
#include "Kavo/Features/Saga/Providers/SagaConfigsDataStorage.h"
#include "Kavo/Features/Saga/Providers/SagaFeatureConfiguration.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Saga {

// Fills the models of the islands and of the player's progress from what the device has stored. Creates the progress of
// a new player, and updates progress that comes from an earlier version.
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

    // Fails without a map, and changes nothing then.
    Task<> ExecuteAsync(CancellationToken token);
    // Reads only the progress again, after another copy has replaced the stored one.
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

// Registers what each island pays when it is finished.
void RegisterSagaRewards(SkuSystem::IRewardsRegistry& registry, const std::vector<SagaSceneDataModel>& scenes);

}  // namespace Kavo::Features::Saga

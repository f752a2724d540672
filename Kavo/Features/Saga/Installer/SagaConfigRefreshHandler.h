#pragma once

#include "Base/EventBus.h"
#include "Kavo/Features/Saga/Commands/SagaInitCommand.h"

namespace Kavo::Features::Saga {

// Takes over what the server says of the islands while the game runs.
class SagaConfigRefreshHandler final : public Object, public IInitializable {
public:
    SagaConfigRefreshHandler(Ref<SagaFeatureConfiguration> configuration, Ref<ISagaModel> saga,
                             Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SagaConfigsDataStorage> storage,
                             Ref<SagaFeatureState> state, Ref<ISagaProgressionModel> progression, Ref<IEventBus> events)
        : _configuration(std::move(configuration)),
          _saga(std::move(saga)),
          _rewards(std::move(rewards)),
          _storage(std::move(storage)),
          _state(std::move(state)),
          _progression(std::move(progression)),
          _events(std::move(events)) {}

    void Initialize() override {
        _changed = _configuration->Changed().Subscribe(this, &SagaConfigRefreshHandler::OnChanged);
    }
    void Dispose() override { _changed.Reset(); }

private:
    void OnChanged();
    // Puts the player on the island where he was stored, or on another one if the first map lacks that. Returns true if
    // his island has changed.
    bool PutOnMap(const SagaScenes& scenes);

    Ref<SagaFeatureConfiguration> _configuration;
    Ref<ISagaModel> _saga;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SagaConfigsDataStorage> _storage;
    Ref<SagaFeatureState> _state;
    Ref<ISagaProgressionModel> _progression;
    Ref<IEventBus> _events;
    Subscription _changed;
};

}  // namespace Kavo::Features::Saga

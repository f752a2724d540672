#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"
#include "Kavo/Features/Saga/Providers/SagaFeatureState.h"

namespace Kavo::Features::Saga {

// Stores the player's progress as the model has it. Whoever changes the model calls this.
class SagaSaveCommand final : public Object {
public:
    SagaSaveCommand(Ref<ISagaProgressionModel> progression, Ref<SagaFeatureState> state, Ref<IKeyValueStorage> storage)
        : _progression(std::move(progression)), _state(std::move(state)), _storage(std::move(storage)) {}

    // If the progress can't be stored, it still holds as long as the app runs.
    void Execute();
    // For changes that cost or pay something: stores the progress together with all that `change` does to balances. If
    // that fails, it throws, and all is as it was.
    void ExecuteWith(const std::function<void()>& change);

private:
    void Save();

    Ref<ISagaProgressionModel> _progression;
    Ref<SagaFeatureState> _state;
    Ref<IKeyValueStorage> _storage;
};

}  // namespace Kavo::Features::Saga

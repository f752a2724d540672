#include "Kavo/Features/Saga/Commands/SagaSaveCommand.h"

namespace Kavo::Features::Saga {

void SagaSaveCommand::Execute() {
    RunReporting([this] { Save(); });
}

void SagaSaveCommand::ExecuteWith(const std::function<void()>& change) {
    auto progression = _progression->Progression();
    const auto stored = _state->Data();
    try {
        auto transaction = _storage->BeginTransaction();
        change();
        Save();
        transaction.Commit();
    } catch (...) {
        // Stars lie in the same partition, and of one alone the store doesn't tell that it couldn't be stored.
        _state->SetData(stored);
        _progression->Init(std::move(progression));
        throw;
    }
}

void SagaSaveCommand::Save() {
    _state->SetData(std::make_shared<SagaProgressionDto>(_progression->Progression()));
    _state->Save();
}

}  // namespace Kavo::Features::Saga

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
        // The store raises no Discarded() when it can't write a change to a single partition, as here, where stars and
        // progress lie in the same one. So the progress is put back here.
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

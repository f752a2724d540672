#pragma once

#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"

namespace Kavo::Features::Saga {

// Ends what was left undone between two islands: the player got no reward for a finished one, or no further. The lobby
// waits meanwhile. Never run two, nor one beside a purchase: they would claim the next island, unbuilt.
class SagaRecoveryController final : public Veltrano::Controllers::ControllerWithResultBase<> {
public:
    SagaRecoveryController(Ref<SagaSceneCompletionChecker> completion, Ref<Lobby::ILobbyGate> gate)
        : _completion(std::move(completion)), _gate(std::move(gate)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> RecoverAsync(CancellationToken token);

    Ref<SagaSceneCompletionChecker> _completion;
    Ref<Lobby::ILobbyGate> _gate;
};

}  // namespace Kavo::Features::Saga

#pragma once

#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"

namespace Kavo::Features::Saga {

// Completes what was left undone at the end of an island: pays its reward, or takes the player to the next one. The
// lobby waits meanwhile. Never run two of these at once, nor one beside a purchase: they would claim the reward of the
// next island, which isn't built.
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

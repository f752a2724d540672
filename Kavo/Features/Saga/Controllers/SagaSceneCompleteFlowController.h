#pragma once

#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Features/Lobby/LobbyGate.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"

namespace Kavo::Features::Saga {

// Runs the end of an island, once its last item is built: the island is celebrated, pays its reward unless it has done
// so, and the player moves on to the next one. If this is interrupted, a SagaRecoveryController completes it.
class SagaSceneCompleteFlowController final : public Veltrano::Controllers::ControllerWithResultBase<> {
public:
    SagaSceneCompleteFlowController(Ref<IAnimationMediator> animations, Ref<IPresentationChain> chain,
                                    Ref<SagaSceneCompletionChecker> completion, Ref<IInputBlockOverlay> input,
                                    Ref<Lobby::ILobbyGate> gate)
        : _animations(std::move(animations)),
          _chain(std::move(chain)),
          _completion(std::move(completion)),
          _input(std::move(input)),
          _gate(std::move(gate)) {}

private:
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    Task<> RunSceneCompleteAsync(CancellationToken token);

    Ref<IAnimationMediator> _animations;
    Ref<IPresentationChain> _chain;
    Ref<SagaSceneCompletionChecker> _completion;
    Ref<IInputBlockOverlay> _input;
    Ref<Lobby::ILobbyGate> _gate;
};

}  // namespace Kavo::Features::Saga

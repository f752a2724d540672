/*
 * Declares a controller that advances the saga by one scene and then shows the move. FlowAsync
 * decides and stores, and ShowNewSceneAsync presents. _completion is read first, then _progression
 * is changed, then _save and _refresh run, and only after that do _chain and _animations come in.
 */
#pragma once

#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/Presentation/InputBlockService.h"
#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Features/Saga/Commands/SagaRefreshConfigCommand.h"
#include "Kavo/Features/Saga/Commands/SagaSaveCommand.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"

namespace Kavo::Features::Saga {

// Takes the player from a finished island to the next one: the map unlocks it, and then the island comes into sight.
// The move is stored before anything is shown.
class SagaNewAreaUnlockFlowController final : public Veltrano::Controllers::ControllerWithResultBase<> {
public:
    SagaNewAreaUnlockFlowController(Ref<ISagaProgressionModel> progression, Ref<SagaSaveCommand> save,
                                    Ref<SagaRefreshConfigCommand> refresh, Ref<SagaSceneCompletionChecker> completion,
                                    Ref<IAnimationMediator> animations, Ref<IPresentationChain> chain,
                                    Ref<IInputBlockService> input)
        : _progression(std::move(progression)),
          _save(std::move(save)),
          _refresh(std::move(refresh)),
          _completion(std::move(completion)),
          _animations(std::move(animations)),
          _chain(std::move(chain)),
          _input(std::move(input)) {}

private:
    void OnStart() override;
    void OnStop() override;
    Task<> FlowAsync(CancellationToken token) override;
    // Takes the ids by value, so that the coroutine owns them across its waits. A cancellation
    // during the popup ends it before the intro.
    Task<> ShowNewSceneAsync(std::string finishedSceneId, std::string newSceneId, CancellationToken token);

    Ref<ISagaProgressionModel> _progression;
    Ref<SagaSaveCommand> _save;
    Ref<SagaRefreshConfigCommand> _refresh;
    Ref<SagaSceneCompletionChecker> _completion;
    Ref<IAnimationMediator> _animations;
    Ref<IPresentationChain> _chain;
    // Unblocked in OnStop, not at the end of FlowAsync, so the release doesn't depend on the flow
    // reaching its end.
    Ref<IInputBlockService> _input;
};

}  // namespace Kavo::Features::Saga

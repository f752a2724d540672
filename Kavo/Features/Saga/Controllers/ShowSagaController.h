#pragma once

#include "Kavo/Core/Presentation/PresentationChain.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"

namespace Kavo::Features::Saga {

// Shows what "Build" in the lobby leads to: the list of things to buy, or the map once everything is built. Before
// that, it completes the end of a finished island if that is still due. Returns false at once if there is nothing to
// show.
class ShowSagaController final : public Veltrano::Controllers::ControllerWithResultBase<void, bool> {
public:
    ShowSagaController(Ref<IPresentationChain> chain, Ref<ISagaModel> saga, Ref<ISagaProgressionModel> progression,
                       Ref<SagaSceneCompletionChecker> completion)
        : _chain(std::move(chain)),
          _saga(std::move(saga)),
          _progression(std::move(progression)),
          _completion(std::move(completion)) {}

private:
    Task<> FlowAsync(CancellationToken token) override;
    Task<> ShowMapAsync(CancellationToken token);

    Ref<IPresentationChain> _chain;
    Ref<ISagaModel> _saga;
    Ref<ISagaProgressionModel> _progression;
    Ref<SagaSceneCompletionChecker> _completion;
};

}  // namespace Kavo::Features::Saga

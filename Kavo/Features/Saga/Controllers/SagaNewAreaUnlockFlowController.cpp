/*
 * Moves the player one scene on, stores the move, and then plays the map and the intro of the new
 * scene. FlowAsync makes the whole change of state before its first wait, hands ShowNewSceneAsync
 * to a ChainPresenter, and completes once that has run. Input stays blocked from OnStart to
 * OnStop.
 */
#include "Kavo/Features/Saga/Controllers/SagaNewAreaUnlockFlowController.h"

#include "Kavo/Core/Controllers/ChainPresenter.h"
#include "Kavo/Features/Saga/Animations/SagaAnimations.h"
#include "Kavo/Features/Saga/Controllers/SagaScenesMapUnlockNewScenePopupController.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaNewAreaUnlockFlowController");
static constexpr auto Source = "SagaNewAreaUnlockFlowController";

void SagaNewAreaUnlockFlowController::OnStart() {
    ControllerWithResultBase::OnStart();
    _input->BlockInput(Source);
}

void SagaNewAreaUnlockFlowController::OnStop() {
    _input->UnblockInput(Source);
    ControllerWithResultBase::OnStop();
}

Task<> SagaNewAreaUnlockFlowController::FlowAsync(CancellationToken token) {
    // Both checks go by the current scene, so they come before SetCurrentScene. With scenes A, B,
    // C and A finished, next is B; asked after the move, it would be C.
    const auto next = _completion->GetNextUncompletedSceneId();
    if (!_completion->HasNewAreaAvailable() || !next) {
        Log->Info("No new area to unlock");
        Complete();
        co_return;
    }
    // A copy of the old id, which the map still needs after the current scene has changed.
    const auto finished = _progression->CurrentSceneId();
    Log->Info("Unlocking new area: " + finished + " -> " + *next);
    _progression->SetCurrentScene(*next);
    _save->Execute();
    _refresh->Execute();
    const auto presenter = Make<ChainPresenter>(_chain, token);
    co_await presenter->RunHidingScreenAsync(
        token, [&](CancellationToken shown) { return ShowNewSceneAsync(finished, *next, std::move(shown)); });
    Complete();
}

Task<> SagaNewAreaUnlockFlowController::ShowNewSceneAsync(std::string finishedSceneId, std::string newSceneId,
                                                          CancellationToken token) {
    co_await ExecuteAndWaitResultAsync<SagaScenesMapUnlockNewScenePopupController>(
        {std::move(finishedSceneId), std::move(newSceneId)}, token);
    token.ThrowIfCancelled();
    co_await _animations->AnimateAsync(SceneIntroAnimation{}, token);
}

}  // namespace Kavo::Features::Saga

/*
 * Plays the completion animation, shows the popup for an unclaimed reward, and runs the unlock
 * flow if another scene follows. FlowAsync puts all of this inside one ChainPresenter run. Two
 * input locks frame the popup: the first holds from OnStart until the animation has ended, the
 * second from the popup's end until OnStop.
 */
#include "Kavo/Features/Saga/Controllers/SagaSceneCompleteFlowController.h"

#include "Kavo/Core/Controllers/ChainPresenter.h"
#include "Kavo/Features/Saga/Animations/SagaAnimations.h"
#include "Kavo/Features/Saga/Controllers/SagaNewAreaUnlockFlowController.h"
#include "Kavo/Features/Saga/Controllers/SagaShowSceneCompletePopupController.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaSceneCompleteFlowController");
static constexpr auto BeforePopupLockSource = "SagaSceneCompleteBeforePopup";
static constexpr auto AfterPopupLockSource = "SagaSceneCompleteAfterPopup";

void SagaSceneCompleteFlowController::OnStart() {
    ControllerWithResultBase::OnStart();
    _input->Lock(BeforePopupLockSource);
    // The lobby comes back for the reward, without its own popups.
    UntilStopped(_gate->Lock());
}

void SagaSceneCompleteFlowController::OnStop() {
    // Both are released here, because the flow can be stopped before, during or after the popup.
    _input->Unlock(BeforePopupLockSource);
    _input->Unlock(AfterPopupLockSource);
    ControllerWithResultBase::OnStop();
}

Task<> SagaSceneCompleteFlowController::FlowAsync(CancellationToken token) {
    const auto presenter = Make<ChainPresenter>(_chain, token);
    co_await presenter->RunHidingScreenAsync(
        token, [this](CancellationToken shown) { return RunSceneCompleteAsync(std::move(shown)); });
    Complete();
}

Task<> SagaSceneCompleteFlowController::RunSceneCompleteAsync(CancellationToken token) {
    co_await _animations->AnimateAsync(SceneCompleteAnimation{}, token);
    token.ThrowIfCancelled();
    _input->Unlock(BeforePopupLockSource);
    // Without this check, the popup would come up again for a reward that is already claimed.
    if (!_completion->IsCurrentSceneRewardClaimed()) {
        co_await ExecuteAndWaitResultAsync<SagaShowSceneCompletePopupController>(token);
        token.ThrowIfCancelled();
    }
    // Taken before the next scene is looked up, so the gap between the popup and the unlock flow
    // is covered too.
    _input->Lock(AfterPopupLockSource);
    if (_completion->GetNextUncompletedSceneId()) {
        co_await ExecuteAndWaitResultAsync<SagaNewAreaUnlockFlowController>(token);
    } else {
        Log->Info("No next saga scene available, keeping current scene");
    }
}

}  // namespace Kavo::Features::Saga

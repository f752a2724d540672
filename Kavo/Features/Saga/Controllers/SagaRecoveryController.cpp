/*
 * Resumes at most one unfinished step: the completion flow if the reward is unclaimed, or else the
 * move to the next scene. RecoverAsync picks the step and returns its task, and FlowAsync holds
 * the lobby gate until that task is done.
 */
#include "Kavo/Features/Saga/Controllers/SagaRecoveryController.h"

#include "Kavo/Features/Saga/Controllers/SagaNewAreaUnlockFlowController.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompleteFlowController.h"

namespace Kavo::Features::Saga {

static const ClassLogger Log("SagaRecoveryController");

Task<> SagaRecoveryController::FlowAsync(CancellationToken token) {
    {
        // The braces end this lock before Complete, so it is gone when the result arrives.
        const auto gate = _gate->Lock();
        co_await RecoverAsync(token);
    }
    token.ThrowIfCancelled();
    Complete();
}

Task<> SagaRecoveryController::RecoverAsync(CancellationToken token) {
    if (!_completion->IsCurrentSceneCompleted()) {
        return ReadyTask();
    }
    // The reward goes first, because SagaSceneCompleteFlowController moves on to the new area by
    // itself. The branch below is for a run that broke off after the claim.
    if (!_completion->IsCurrentSceneRewardClaimed()) {
        Log->Info("Saga recovery: scene complete with unclaimed reward, running SagaSceneCompleteFlowController");
        return ExecuteAndWaitResultAsync<SagaSceneCompleteFlowController>(std::move(token));
    }
    if (_completion->HasNewAreaAvailable()) {
        Log->Info("Saga recovery: reward already claimed, running SagaNewAreaUnlockFlowController");
        return ExecuteAndWaitResultAsync<SagaNewAreaUnlockFlowController>(std::move(token));
    }
    Log->Info("Saga recovery: scene complete, reward claimed, no new area — skipping");
    return ReadyTask();
}

}  // namespace Kavo::Features::Saga

/*
 * Shows the reward of the finished island, waits for a click or a timeout, then claims the reward
 * and lets it fly to the lobby's counters. It is claimed as pending first; the counters get it
 * through the queued flights, or through ConfirmAll when nothing flies. Taps are blocked until the
 * reward is fully shown, and again once the wait is over. OnStop releases the locks and the
 * backdrop at whatever step the flow ended.
 */
#include "Kavo/Features/Saga/Controllers/SagaShowSceneCompletePopupController.h"

#include "Kavo/Features/Saga/SagaAssets.h"
#include "Kavo/Features/SkuSystem/FlyingSkuAnimationExtensions.h"

namespace Kavo::Features::Saga {

using SkuSystem::BalanceMovementConsts::ActionMilestoneComplete;
using SkuSystem::BalanceMovementConsts::SourceIdTbd;

static const ClassLogger Log("SagaShowSceneCompletePopupController");
static constexpr auto BeforeClickLockSource = "SagaSceneCompletePopupBeforeClick";
static constexpr auto AfterClickLockSource = "SagaSceneCompletePopupAfterClick";

void SagaShowSceneCompletePopupController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    _input->Lock(BeforeClickLockSource);
    _backdrop = _overlays->PushOverlay(Backdrop::Dim, LifetimeToken());
}

void SagaShowSceneCompletePopupController::OnStop() {
    HideBackdrop();
    _input->Unlock(BeforeClickLockSource);
    _input->Unlock(AfterClickLockSource);
    ViewControllerWithResultBase::OnStop();
}

void SagaShowSceneCompletePopupController::HideBackdrop() {
    // Clearing the field first makes a second call harmless: the flow hides the backdrop after the
    // click, and OnStop calls this again.
    if (const auto backdrop = std::exchange(_backdrop, nullptr)) {
        Forget(_overlays->PopOverlayAsync(backdrop, {}), Log, {});
    }
}

Task<> SagaShowSceneCompletePopupController::FlowAsync(CancellationToken token) {
    _scene = _saga->GetSagaSceneData(_progression->CurrentSceneId());
    _view = co_await LoadViewAsync<SagaSceneCompletedPopupView>(SagaAssets::SceneCompletedPopup,
                                                                _placeholder->PopupsContainer, token);
    _reward = _rewards->GetRewardContent(_progression->CurrentSceneRewardId());
    _view->RewardPanel().Setup(_reward.Skus);
    co_await WhenAll(_view->ShowAsync(token), _view->ShowRewardsAsync(token));
    _input->Unlock(BeforeClickLockSource);
    co_await _view->AwaitForClickOrTimeout(token);
    // A cancellation during the wait must stop the flow here, before anything is claimed.
    token.ThrowIfCancelled();
    _input->Lock(AfterClickLockSource);
    HideBackdrop();
    co_await ClaimFlowAsync(token);
    Complete();
}

Task<> SagaShowSceneCompletePopupController::ClaimFlowAsync(CancellationToken token) {
    // If no reward flies to the counters, it is added to them at the end.
    bool isFlying = false;
    // Runs when this coroutine ends, also by an error or cancellation. The id is copied now, as
    // the current island may change during the waits below. The flag is read by reference, so it
    // must be declared first and outlive this.
    const Subscription rest([&isFlying, pending = _pending, id = _progression->CurrentSceneRewardId()] {
        if (!isFlying) {
            pending->ConfirmAll(id);
        }
    });
    if (IsStillDue()) {
        Claim();
        // Has to come before HideAsync, because the flights are built from the reward panel while
        // it is still on screen.
        isFlying = TryEnqueueRewardAnimations();
    }
    co_await _view->HideAsync(token);
    // Shows the lobby again, whose counters the rewards fly to.
    co_await _chain->RevealScreenAsync(token);
    co_await Delay(1, token);
}

bool SagaShowSceneCompletePopupController::IsStillDue() const {
    // Completion is judged by the island as it was when the popup came. If it had two items then,
    // both bought, a new map with a third doesn't take the reward away. An island that wasn't
    // found is never due.
    return _scene && _progression->CurrentSceneId() == _scene->Id && _completion->IsSceneCompleted(*_scene) &&
           !_completion->IsCurrentSceneRewardClaimed();
}

void SagaShowSceneCompletePopupController::Claim() {
    const auto rewardId = _progression->CurrentSceneRewardId();
    const auto context =
        _balanceContext->CreateContext("Saga", ActionMilestoneComplete, SourceIdTbd, _progression->CurrentSceneId());
    // Both changes belong in one save: a stored reward without its mark could be claimed again.
    _save->ExecuteWith([&] {
        _claims->ClaimAsPending(rewardId);
        _progression->MarkCurrentSceneRewardClaimed();
    });
}

bool SagaShowSceneCompletePopupController::TryEnqueueRewardAnimations() {
    Lobby::FlyingSkuAnimationBatch batch{
        .Animations = SkuSystem::FlyingSkuAnimationExtensions::FromPanel(
            _view->RewardPanel(), _reward.Skus, _progression->CurrentSceneRewardId(), *_canvases, *_cameras),
        .Kind = Lobby::FlyingSkuAnimationBatch::Order::Parallel};
    // Read before the batch is moved away, which would leave the list unusable for this check.
    const bool hasAny = !batch.Animations.empty();
    if (hasAny) {
        _flights->Enqueue(std::move(batch));
    }
    return hasAny;
}

}  // namespace Kavo::Features::Saga

/*
 * Runs the lobby's two tutorials and the one in the purchase popup. The lobby's flows point at a
 * button, wait for the tap, open the purchase of scene items and then record their step as
 * completed. The popup's controller shares the second step with the lobby's flow, so a step that
 * is recorded in one place keeps the other from showing it again.
 */
#include "Kavo/Features/Lobby/Ftue/LobbyFtueControllers.h"

#include "Kavo/Features/Saga/ShowBuySceneItemsController.h"

namespace Kavo::Features::Lobby {

using Ftue::FtueStepKey::LobbyFtueFirstItemPurchase;
using Ftue::FtueStepKey::LobbyFtueSceneCompleted;

Task<> LobbyFtueFirstItemPurchaseController::FlowAsync(CancellationToken token) {
    if (_progress->IsStepCompleted(LobbyFtueFirstItemPurchase)) {
        Complete(LobbyFtueFirstItemPurchaseResult::Unknown);
        co_return;
    }
    co_await _step->ExecuteAsync(Args(), Args()->SagaButton(), true, token);
    const auto bought = co_await ExecuteAndWaitResultAsync<Saga::ShowBuySceneItemsController>(
        Saga::ShowBuySceneItemsArguments::FtueFirstItemPurchase(), token);
    // The purchase may also have ended because this flow was stopped. That must not be recorded as
    // a completed step.
    token.ThrowIfCancelled();
    // Recorded before the PLAY button is pointed at. If the flow is stopped there, the next run
    // ends at once with Unknown.
    _progress->CompleteStep(LobbyFtueFirstItemPurchase);
    if (bought == Saga::BuySceneItemResult::BuyCardsScreenRequested) {
        Complete(LobbyFtueFirstItemPurchaseResult::BuyCardsScreenOpened);
        co_return;
    }
    co_await _step->ExecuteAsync(Args(), Args()->PlayButton(), true, token);
    Complete(LobbyFtueFirstItemPurchaseResult::BuyCardsScreenRequested);
}

Task<> LobbyFtueSceneCompletedController::FlowAsync(CancellationToken token) {
    if (!_progress->IsStepCompleted(LobbyFtueSceneCompleted)) {
        co_await _step->ExecuteAsync(Args(), Args()->SagaButton(), false, token);
        co_await ExecuteAndWaitResultAsync<Saga::ShowBuySceneItemsController>(
            Saga::ShowBuySceneItemsArguments::FtueSceneCompleted(), token);
        token.ThrowIfCancelled();
        // Also covers a purchase screen that was left without the tap that OnBought waits for.
        _progress->CompleteStep(LobbyFtueSceneCompleted);
    }
    Complete();
}

void BuyItemPopupFtueSceneCompletedController::OnStart() {
    ControllerWithResultBase::OnStart();
    const auto button = Args()->CompleteScenesButtonTransform();
    // Completes without showing anything if the step is done, or if the button is missing or
    // hidden.
    if (_progress->IsStepCompleted(LobbyFtueSceneCompleted) || !button || !button->Owner().IsActiveInHierarchy()) {
        Complete();
        return;
    }
    // Tells OnStop that the finger and the spotlight are this controller's to hide. After the
    // early completion above they aren't, and OnStop leaves them alone.
    _isPointing = true;
    UntilStopped(Args()->CompleteScenesButtonClickedEvent().Subscribe(
        this, &BuyItemPopupFtueSceneCompletedController::OnBought));
    _spotlight->Show({.Targets = {button, Args()->StarsBalanceWidgetViewTransform()},
                      .IsUiMovedToSpotlightLayer = true,
                      .IsInteractionLimitedToSpotlight = true});
    _finger->Show(Args()->PointerFtueSceneCompletedAnchor());
}

void BuyItemPopupFtueSceneCompletedController::OnStop() {
    if (_isPointing) {
        _finger->Hide();
        _spotlight->Hide();
    }
    ControllerWithResultBase::OnStop();
}

void BuyItemPopupFtueSceneCompletedController::OnBought() {
    // Runs only on the tap; if the popup closes without one, this controller leaves the step open.
    _progress->CompleteStep(LobbyFtueSceneCompleted);
    Complete();
}

}  // namespace Kavo::Features::Lobby

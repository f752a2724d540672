/*
 * Loads the claim popup, waits for a click or a timeout, then sends the rewards flying and closes.
 * FlowAsync() leads through these steps, while OnResumeAsync() takes over the showing if another
 * popup covered this one. The flight runs beside the closing of the view and may outlast it,
 * unless the arguments ask to wait. However it ends, the pending reward is confirmed.
 */
#include "Kavo/Features/RewardClaimPopup/RewardClaimPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/ErrorHandling/ErrorHandler.h"
#include "Kavo/Features/RewardClaimPopup/ClaimPopupView.h"
#include "Kavo/Features/SkuSystem/FlyingSkuAnimationExtensions.h"

namespace Kavo::Features::RewardClaimPopup {

COMPONENT(ClaimPopupView);

static constexpr auto viewKey = "Kavo/Features/ClaimPopup/Content/ClaimPopup.prefab";

Task<> RewardClaimPopupController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<ClaimPopupView>(viewKey, _placeholder->PopupsContainer, token);
    _rewardPanel = _skuWidgets->CreateRewardPanel(_view->RewardPanelView(), Args().RewardId);
    // Hidden before the view appears, so that the rewards don't flash up ahead of their animation.
    _view->RewardPanelView()->HideForShowAnimation();
    _view->SetTitle(Args().Title, Args().TitleArgument);
    // While the popup is suspended, showing it is left to OnResumeAsync(), which finds the view
    // loaded by then.
    if (!IsSuspended()) {
        co_await ShowAsync(token);
    }
    co_await _view->AwaitForClickOrTimeout(token);
    // A popup cancelled during the wait must not count as collected.
    token.ThrowIfCancelled();
    _analytics->TrackAction(UiScreens::RewardClaimPopup, UiButtons::Collect);
    // Started before the view hides, because the flights take off from its reward panel.
    auto flight = FlyAsync();
    co_await Delay(HideDelayAfterFlySpawnSeconds, token);
    co_await _view->HideAsync(token);
    if (Args().ShouldWaitForFlyingSkuAnimations) {
        co_await Settled(flight);
    }
    CloseAtOnce();
}

void RewardClaimPopupController::OnStop() {
    // The panel is missing if the popup stops before its view has loaded.
    if (_rewardPanel) {
        _rewardPanel->Dispose();
    }
    SuspendableViewController::OnStop();
}

Task<> RewardClaimPopupController::OnResumeAsync(CancellationToken token) {
    // If the view isn't loaded yet, FlowAsync() will show it.
    return _view ? ShowAsync(std::move(token)) : SuspendableViewController::OnResumeAsync(std::move(token));
}

Task<> RewardClaimPopupController::ShowAsync(CancellationToken token) {
    auto shown = _view->ShowAsync(token);
    // The flag is set before the animation ends, so a later resume shows the view without playing
    // the rewards again.
    return std::exchange(_isRewardPanelShown, true)
               ? shown
               : WhenAll(shown, _view->RewardPanelView()->PlayShowAnimationAsync(token));
}

// If the flights fail, the popup closes and the counters show the reward all the same.
Task<> RewardClaimPopupController::FlyAsync() {
    // Runs when the coroutine ends, whether the flights landed, failed, were cancelled or had
    // nothing to carry. It holds copies, since the flight may outlive the popup.
    const Subscription rest([pending = _pending, id = Args().RewardId] { pending->ConfirmAll(id); });
    try {
        auto batch = Flights();
        // An empty reward neither locks the input nor waits for a flight.
        if (!batch.Animations.empty()) {
            _inputBlock->Lock("RewardClaimPopupController");
            Subscription unlock([overlay = _inputBlock] { overlay->Unlock("RewardClaimPopupController"); });
            co_await _flights->ExecuteAsync(std::move(batch), Args().FlyingSkuCancellationToken);
        }
    } catch (const OperationCanceled&) {
    } catch (...) {
        ErrorHandler::Report(Errors::RewardClaimPopup::FlyingRewardAnimationFailedError,
                             "Error starting flying reward animation", std::current_exception());
    }
}

Lobby::FlyingSkuAnimationBatch RewardClaimPopupController::Flights() const {
    const auto& id = Args().RewardId;
    return {.Animations = SkuSystem::FlyingSkuAnimationExtensions::FromPanel(
                *_view->RewardPanelView(), _rewards->GetRewardContent(id).Skus, id, *_canvases, *_cameras),
            .Kind = Lobby::FlyingSkuAnimationBatch::Order::Parallel,
            .StartIntervalSeconds = Lobby::FlyingSkuAnimationDefaults::RewardBatchStartIntervalSeconds};
}

}  // namespace Kavo::Features::RewardClaimPopup

/*
 * Runs the rules popup from loading to closing. FlowAsync obtains the definition, builds the view,
 * connects an optional timer and then waits for the view to ask for closing. Suspending and
 * resuming just switch the view's visibility while that wait goes on.
 */
#include "Kavo/Features/RulesPopup/RulesPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Features/RulesPopup/Cheats/RulesPopupCheatsTabHandler.h"

namespace Kavo::Features::RulesPopup {

static constexpr auto viewKey = "Art/popups/kavo-ui-popup-rules/kavo-ui-popup-rules";

Task<> RulesPopupController::FlowAsync(CancellationToken token) {
    auto definition = Args().Definition;
    if (!definition) {
        definition = co_await Assets().LoadAssetAsync<RulesPopupDefinition>(Args().DefinitionPath, token);
    }
    if (!definition) {
        throw InvalidOperationError("There are no rules '" + Args().DefinitionPath + "'.");
    }
    _view = co_await LoadViewAsync<RulesPopupView>(viewKey, _placeholder->PopupsContainer, token);
    // The popup may have been covered while the view was loading, so it must not appear on top
    // now.
    _view->Owner().SetActive(!IsSuspended());

    // Both the definition and the caller must want a timer; an empty id turns it off.
    const bool hasTimer = definition->ShouldShowTimer && !Args().TimerId.empty();
    _view->Initialize(definition, hasTimer);
    if (hasTimer) {
        _timer = _timers->GetActiveTimer(Args().TimerId);
        // Fills in the time at once, as the next tick comes later.
        _view->UpdateTimer(_timer->RemainingTimeInSeconds());
        _ticked = _timer->TimerTicked.Subscribe(_view.Get(), &RulesPopupView::UpdateTimer);
    }
    // Starts listening before the pages move, so a request to close can't be missed.
    auto closeRequested = WaitForNext(_view->CloseRequested, {}, token);
    _view->StartAutoScroll();
    co_await closeRequested;
    _analytics->TrackAction(UiScreens::RulesPopup, UiButtons::Close);
    co_await OnClosedAsync(token);
    // The derived popup's step may have taken a while; if it was cancelled meanwhile, Close isn't
    // reached.
    token.ThrowIfCancelled();
    Close();
}

Task<> RulesPopupController::OnSuspendAsync(CancellationToken) {
    _view->Owner().SetActive(false);
    return ReadyTask();
}

Task<> RulesPopupController::OnResumeAsync(CancellationToken) {
    _view->Owner().SetActive(true);
    return ReadyTask();
}

void RulesPopupInstaller::Install(ContainerBuilder& builder) {
    builder.Register<RulesPopupController>(Lifetime::Transient);
    RegisterCheatsTab<RulesPopupCheatsTabHandler>(builder);
}

}  // namespace Kavo::Features::RulesPopup

/*
 * Runs the puzzles popup from loading its view to closing it. FlowAsync starts waiting for the
 * close button and for the end of the run, then lets SetUp fill the view, and adds the board's
 * controller only if there are puzzles. The first of these to finish ends the popup, and one
 * shared cancellation source stops the rest. The music is ducked while the popup is active and
 * restored when it is suspended, finished or stopped.
 */
#include "Kavo/Features/Puzzles/Popup/PuzzlesPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/FeatureManager/FeatureCountdown.h"
#include "Kavo/Core/FeatureManager/FeatureRunEnd.h"
#include "Kavo/Features/Puzzles/Popup/PuzzleBoardController.h"
#include "Kavo/Features/RulesPopup/RulesPopupController.h"

namespace Kavo::Features::Puzzles {

COMPONENT(PuzzlesPopupView);

static const ClassLogger Log("PuzzlesPopupController");

static constexpr auto viewKey = "Kavo/Features/Puzzles/Content/kavo-ui-popup-puzzles";
static constexpr auto rulesKey = "Kavo/Features/Puzzles/Rules/RulesPopupDefinition";

Task<> PuzzlesPopupController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<PuzzlesPopupView>(viewKey, _placeholder->PopupsContainer, token);
    // A source of its own lets the flow stop the waits that are left over without cancelling the
    // popup's token.
    CancellationSource waiting(token);
    const auto closed = _view->WaitCloseButtonClickedAsync(waiting.Token());
    const auto over = WaitForEndOfRunAsync(_tracker, _configuration, waiting.Token());
    std::vector<Task<>> ends{closed, over};
    if (SetUp()) {
        // Without puzzles the board is never started, so only the close button or the end of the
        // run closes the popup.
        ends.push_back(ExecuteAndWaitResultAsync<PuzzleBoardController>(_view, waiting.Token()));
    }
    Forget(ShowViewUnlessSuspendedAsync(token), Log, token);
    // If the popup is already suspended, ducking is left to OnResumeAsync.
    if (!IsSuspended()) {
        Forget(_music.DuckAsync(token), Log, token);
    }
    co_await WhenAny(ends);
    // Read before the cancellation below, so that a cancelled wait can't pass for a tap on the
    // close button.
    const bool isClosed = closed.IsFinished();
    waiting.Cancel();
    // When the popup itself is cancelled, the flow leaves here: no tap is tracked and Close is not
    // called. OnStop restores the music in that case.
    token.ThrowIfCancelled();
    if (isClosed) {
        _analytics->TrackAction(UiScreens::PuzzlesPopup, UiButtons::Close);
    }
    _music.Restore();
    Close();
}

Task<> PuzzlesPopupController::OnSuspendAsync(CancellationToken token) {
    _music.Restore();
    return SuspendableViewController::OnSuspendAsync(std::move(token));
}

Task<> PuzzlesPopupController::OnResumeAsync(CancellationToken token) {
    return WhenAll(SuspendableViewController::OnResumeAsync(token), _music.DuckAsync(token));
}

void PuzzlesPopupController::OnStop() {
    _music.Restore();
    SuspendableViewController::OnStop();
}

// The info button, the hidden balance button and the progress bar are handled before the check for
// puzzles, so they are also right for an empty popup. The progress bar must be set up before the
// reward panels, because they go into the items that it creates.
bool PuzzlesPopupController::SetUp() {
    UntilStopped(_view->InfoButtonClicked().Subscribe(this, &PuzzlesPopupController::OnInfo));
    _view->BalancePanel()->SetButtonVisible(false);
    const int count = _run->TotalPuzzlesCount();
    _view->ProgressBar()->Setup(count);
    if (count == 0) {
        ErrorHandler::Report(Errors::Puzzles::ConfigurationMissingError,
                             "Puzzles configuration is missing, popup content is not initialized");
        _view->Timer()->SetVisible(false);
        return false;
    }
    AddDisposable(_skuWidgets->CreateRewardPanel(_view->GrandReward(), _run->GrandRewardId()));
    for (int i = 0; i < count; i++) {
        AddDisposable(
            _skuWidgets->CreateRewardPanel(_view->ProgressBar()->Items()[static_cast<std::size_t>(i)]->RewardPanel(),
                                           PuzzleRewardIds::GetPuzzleRewardId(i)));
    }
    _view->ProgressBar()->SetProgress(_run->CurrentPuzzleIndex().Value());
    // The countdown keeps only a handle to the timer and checks it at each call, as the view may
    // be gone by then. An empty text hides the timer.
    AddDisposable(
        Make<FeatureCountdown>(_configuration, _timers, [timer = _view->Timer()](const std::string& timeLeft) {
            if (timer) {
                timer->SetVisible(!timeLeft.empty());
                timer->SetTime(timeLeft);
            }
        }));
    return true;
}

void PuzzlesPopupController::OnInfo() {
    _analytics->TrackAction(UiScreens::PuzzlesPopup, UiButtons::Info);
    // The rules open as a child of this popup and are bound to its lifetime. Without a running
    // countdown they get an empty timer id.
    Forget(_showPopup->ShowAsync<RulesPopup::RulesPopupController>(
               {.DefinitionPath = rulesKey, .TimerId = _configuration->GetRunningCountdownTimerId().value_or("")},
               LifetimeToken(), ShowingBehaviour::Child()),
           Log, LifetimeToken());
}

}  // namespace Kavo::Features::Puzzles

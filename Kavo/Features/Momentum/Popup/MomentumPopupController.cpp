/*
 * Runs the Momentum popup from loading its view to closing it. FlowAsync fills the view once
 * through SetUp, then PresentAsync plays either the overview of the current run or the segment
 * given in Args. For a finished tier the popup closes when the animations are over; otherwise it
 * waits for the close button or the end of the run. PresentAsync relies on the tiers that SetUp
 * has read, so SetUp must come first, and without tiers nothing is played. The music is ducked
 * while the popup is up, and restored on suspending, stopping and closing.
 */
#include "Kavo/Features/Momentum/Popup/MomentumPopupController.h"

#include "Kavo/Core/Analytics/UiLabels.h"
#include "Kavo/Core/FeatureManager/FeatureCountdown.h"
#include "Kavo/Core/FeatureManager/FeatureRunEnd.h"
#include "Kavo/Features/RulesPopup/RulesPopupController.h"

namespace Kavo::Features::Momentum {

static const ClassLogger Log("MomentumPopupController");

static constexpr auto viewKey = "Kavo/Features/Momentum/Content/kavo-ui-popup-momentum";
static constexpr auto rulesKey = "Kavo/Features/Momentum/Rules/RulesPopupDefinition";
// Gives the player a moment to take in the starting state before the bar moves. Both kinds of
// presentation use it.
static constexpr double DelayBeforeProgressSeconds = 0.6;
static constexpr float ProgressAnimationDurationSeconds = 1;

Task<> MomentumPopupController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<MomentumMainPopupView>(viewKey, _placeholder->PopupsContainer, token);
    SetUp();
    // Not awaited, so the presentation below runs while the view is still being shown.
    Forget(ShowViewUnlessSuspendedAsync(token), Log, token);
    // A popup that starts suspended leaves the music alone; OnResumeAsync ducks it later.
    if (!IsSuspended()) {
        Forget(_music.DuckAsync(token), Log, token);
    }
    if (Args().IsTierCompletion) {
        co_await PresentAsync(token);
    } else {
        // Linked to the flow's token, so that one Cancel ends the losing wait and also a
        // presentation that is still playing.
        CancellationSource waiting(token);
        const auto closed = _view->WaitCloseButtonClickedAsync(waiting.Token());
        const auto over = WaitForEndOfRunAsync(_tracker, _configuration, waiting.Token());
        Forget(PresentAsync(waiting.Token()), Log, waiting.Token());
        co_await WhenAny(closed, over);
        // Read before Cancel, because cancelling may finish the wait for the button too, and then
        // an ended run would be tracked as a tap on Close.
        const bool isClosed = closed.IsFinished();
        waiting.Cancel();
        // WhenAny can also return because the flow itself was cancelled. That must not count as a
        // tap either.
        token.ThrowIfCancelled();
        if (isClosed) {
            _analytics->TrackAction(UiScreens::MomentumPopup, UiButtons::Close);
        }
    }
    _music.Restore();
    Close();
}

Task<> MomentumPopupController::OnSuspendAsync(CancellationToken token) {
    // This method is no coroutine, so the music is back as soon as it is called, before the base
    // class begins to suspend.
    _music.Restore();
    return SuspendableViewController::OnSuspendAsync(std::move(token));
}

Task<> MomentumPopupController::OnResumeAsync(CancellationToken token) {
    return WhenAll(SuspendableViewController::OnResumeAsync(token), _music.DuckAsync(token));
}

void MomentumPopupController::OnStop() {
    // Covers a flow that was cancelled and never reached its own Restore.
    _music.Restore();
    SuspendableViewController::OnStop();
}

void MomentumPopupController::SetUp() {
    if (Args().IsTierCompletion) {
        _view->HideButtons();
    }
    UntilStopped(_view->InfoButtonClicked().Subscribe(this, &MomentumPopupController::OnInfo));
    _tiers = MomentumConverter::GetTiers(*_configuration);
    // The info button is already connected at this point and works without tiers. As _tiers stays
    // empty, PresentAsync returns at once.
    if (_tiers.empty()) {
        ErrorHandler::Report(Errors::Momentum::ConfigurationMissingError,
                             "Momentum configuration is missing, popup content is not initialized");
        return;
    }
    const auto count = static_cast<int>(_tiers.size());
    // The final prize is the reward of the last tier: with 5 tiers it has index 4.
    ShowReward(_view->FinalPrizeWidgetView(), count - 1);
    _view->MomentumIconView()->SetSku(SkuId::MomentumToken);
    _view->SetTierCount(count);
    const auto& steps = _view->TierPrizes();
    for (int i = 0; i < std::ssize(steps); i++) {
        ShowReward(steps[static_cast<std::size_t>(i)]->RewardPanel(), i);
    }
    AddDisposable(Make<FeatureCountdown>(_configuration, _timers, [view = _view](const std::string& timeLeft) {
        if (view) {
            // An empty text hides the timer instead of leaving a blank one.
            view->SetTimerVisible(!timeLeft.empty());
            view->SetTimerText(timeLeft);
        }
    }));
}

void MomentumPopupController::ShowReward(const Handle<SkuSystem::RewardPanelWidgetView>& panel, int tierIndex) {
    AddDisposable(_skuWidgets->CreateRewardPanel(panel, MomentumRewardIds::GetTierRewardId(tierIndex)));
}

void MomentumPopupController::ShowTier(int tierIndex) {
    ShowReward(_view->CurrentPrizeWidgetView(), tierIndex);
    _view->SetTier(tierIndex);
}

Task<> MomentumPopupController::PresentAsync(CancellationToken token) {
    if (_tiers.empty()) {
        return ReadyTask();
    }
    return Args().IsOverview ? PresentOverviewAsync(std::move(token)) : PresentSegmentAsync(std::move(token));
}

Task<> MomentumPopupController::PresentOverviewAsync(CancellationToken token) {
    // A copy, not a reference: the state can change during the awaits below, and the end of this
    // method compares against what was shown.
    const auto now = _state->Data() ? *_state->Data() : MomentumRunState();
    const int tier = now.CurrentTierIndex;
    const int capacity = _tiers.at(static_cast<std::size_t>(tier)).Capacity;
    const int progress = now.CurrentTierProgress;
    ShowTier(tier);

    // Animates the progress that the player hasn't seen yet. Finished tiers aren't shown here: the lobby does that.
    int start = progress;
    if (const auto& seen = now.PopupVisualData) {
        const bool isSameTier =
            seen->LastSeenTier == tier && seen->LastSeenTotalTiersCompleted == now.TotalTiersCompleted;
        const bool isLaterTier =
            seen->LastSeenTier < tier && seen->LastSeenTotalTiersCompleted < now.TotalTiersCompleted;
        // With 7 as the current progress: if 3 was seen in the same tier, the bar runs from 3 to
        // 7; if an earlier tier was seen, from 0 to 7. Any other combination, such as a seen tier
        // that lies after the current one, gives 7 and no animation.
        start = isSameTier ? seen->LastSeenProgress : isLaterTier ? 0 : progress;
    }
    if (start >= progress) {
        _view->SetTierProgress(progress, capacity, tier);
        co_return;
    }
    _view->SetTierProgress(start, capacity, tier);
    co_await Delay(DelayBeforeProgressSeconds, token);
    co_await _view->ShowTierProgressAnimationAsync(start, progress, capacity, ProgressAnimationDurationSeconds, tier,
                                                   token);
    _view->SetTierProgress(progress, capacity, tier);
    // Remembers what the player has seen, unless the event has begun anew meanwhile, or finished tiers still wait for
    // the lobby: the lobby shows them from what he had seen before.
    if (const auto data = _state->Data(); data && data->PopupVisualData &&
                                          data->PopupVisualData->LastSeenTier == tier &&
                                          data->LaunchEventId == now.LaunchEventId) {
        // Stores the progress that was shown, not the newest. If it rose from 7 to 9 during the
        // animation, 7 is saved and the next overview animates from 7 to 9.
        data->PopupVisualData->LastSeenProgress = progress;
        data->PopupVisualData->LastSeenProgressCapacity = capacity;
        _state->Save();
    }
}

Task<> MomentumPopupController::PresentSegmentAsync(CancellationToken token) {
    const auto& segment = Args();
    const int tier = segment.Tier;
    const int capacity = _tiers.at(static_cast<std::size_t>(tier)).Capacity;
    ShowTier(tier);
    // A tier that is still to appear starts with an empty bar, whatever its StartProgress.
    _view->SetTierProgress(segment.PlayAppearing ? 0 : segment.StartProgress, capacity, tier);
    co_await Delay(DelayBeforeProgressSeconds, token);
    if (segment.PlayAppearing) {
        co_await _view->ShowTierAppearingAnimationAsync(token);
    }
    // A finished tier plays the filling even if the player had already seen it full. Otherwise
    // equal values, such as 0 and 0 in a tier just entered, skip it.
    if (segment.IsTierCompletion || segment.StartProgress != segment.EndProgress) {
        co_await _view->ShowTierProgressAnimationAsync(segment.StartProgress, segment.EndProgress, capacity,
                                                       ProgressAnimationDurationSeconds, tier, token);
    }
    _view->SetTierProgress(segment.EndProgress, capacity, tier);
    if (segment.IsTierCompletion) {
        co_await _view->ShowTierWinAnimationAsync(token);
    }
}

void MomentumPopupController::OnInfo() {
    _analytics->TrackAction(UiScreens::MomentumPopup, UiButtons::Info);
    // Bound to this controller's lifetime, so the rules don't outlive the popup they were opened
    // from.
    Forget(_showPopup->ShowAsync<RulesPopup::RulesPopupController>(
               {.DefinitionPath = rulesKey, .TimerId = _configuration->GetRunningCountdownTimerId().value_or("")},
               LifetimeToken(), ShowingBehaviour::Child()),
           Log, LifetimeToken());
}

}  // namespace Kavo::Features::Momentum

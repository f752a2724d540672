#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/RoundEndFlowController.h"

#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Bingo::Room {

static const ClassLogger Log("RoundEndFlowController");

Task<> RoundDeconstructAnimator::PlayAsync(CancellationToken token) {
    auto cards = _cardsAnimator->Animator;
    return cards ? WhenAll(cards->BreakCardsAsync(token),
                           _roomLayoutView->ScreenConstructAnimator()->PlayDeconstructAsync(token))
                 : ReadyTask();
}

// Coroutines, so that what is thrown at once becomes their failure too.
static Task<bool> ExecuteAsync(Ref<IRoundEndPhase> phase, CancellationToken token) {
    co_return co_await phase->ExecuteAsync(std::move(token));
}

static Task<> PlayAsync(Ref<IRoundDeconstructAnimator> deconstruction, CancellationToken token) {
    co_await deconstruction->PlayAsync(std::move(token));
}

void RoundEndFlowController::OnStart() {
    ControllerWithResultBase::OnStart();
    UntilStopped(_roomEventBus->Subscribe<RoundEndedEvent>(this, &RoundEndFlowController::OnRoundEnded));
}

Task<> RoundEndFlowController::FlowAsync(CancellationToken token) {
    auto exit = _exitService->WaitForExitAsync(token);
    co_await WhenAny(Attached(_roundEnded.Task(), token), exit);
    auto navigation = co_await (exit.IsFinished() ? LeaveAsync(token) : RunPhasesAsync(token));
    token.ThrowIfCancelled();
    RunReporting([this] { _endRequest->Send(); });
    // The screen host ends this visit inside the event.
    _events->Publish(navigation);
}

Task<ScreenNavigationEvent> RoundEndFlowController::RunPhasesAsync(CancellationToken token) {
    std::ranges::stable_sort(_phases, {}, [](const auto& phase) { return phase->Order(); });
    bool hasSummaryFailed = false;
    for (const auto& phase : _phases) {
        auto outcome = co_await Settled(ExecuteAsync(phase, token));
        token.ThrowIfCancelled();
        if (!outcome.IsCompleted()) {
            Log->Error(Text::Format("The round's end goes on without phase {0}.", phase->Order()), outcome.Error());
            hasSummaryFailed = hasSummaryFailed || phase->Order() == RoundEndPhaseOrder::RoundSummary;
        } else if (!outcome.Value()) {
            co_await Delay(PreExitAnimationDelaySeconds, token);
            _audio->Play("InRoundBingoBoardExit");
            co_return co_await LeaveAsync(token);
        }
    }
    // The lobby lets the rewards fly, also those that no summary has shown.
    bool wasSummaryShown = _results->WasSummaryShown();
    co_return ScreenNavigationEvent{
        .Args = LobbyScreenNavigationArgs{wasSummaryShown || hasSummaryFailed ? LobbyScreenState::AfterFinishRound
                                                                              : LobbyScreenState::Idle},
        .ShouldShowTransitionAnimation = !wasSummaryShown || hasSummaryFailed};
}

Task<ScreenNavigationEvent> RoundEndFlowController::LeaveAsync(CancellationToken token) {
    auto outcome = co_await Settled(PlayAsync(_deconstruction, token));
    token.ThrowIfCancelled();
    if (outcome.IsFailed()) {
        LogTaskError(Log, outcome.Error());
    }
    auto reason = _exitService->Reason();
    RunReporting([this] { _stats->Publish(); });
    RunReporting([&] { _results->CompleteWithoutResults(reason); });
    co_return ScreenNavigationEvent{LobbyScreenNavigationArgs{
        reason == RoundExitReason::Error            ? LobbyScreenState::AfterRoundError
        : reason == RoundExitReason::ConnectionLost ? LobbyScreenState::AfterRoundConnectionLost
                                                    : LobbyScreenState::AfterRoundExitWithoutResults}};
}

}  // namespace Kavo::Bingo::Room

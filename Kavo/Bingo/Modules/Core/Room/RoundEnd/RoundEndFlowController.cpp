/*
 * Leads the player from the end of play back to the lobby. FlowAsync() waits for RoundEndedEvent
 * or an exit request, gets its navigation event from RunPhasesAsync() or LeaveAsync(), sends the
 * end request and publishes the event last. RunPhasesAsync() also turns to LeaveAsync() if a phase
 * returns false. A failed phase is logged and passed over, while cancellation ends the flow
 * without navigation.
 */
#include "Kavo/Bingo/Modules/Core/Room/RoundEnd/RoundEndFlowController.h"

#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"

namespace Kavo::Bingo::Room {

static const ClassLogger Log("RoundEndFlowController");

Task<> RoundDeconstructAnimator::PlayAsync(CancellationToken token) {
    // Without an animator the screen isn't taken apart either. Otherwise both animations run
    // together, and the slower one sets the end.
    auto cards = _cardsAnimator->Animator;
    return cards ? WhenAll(cards->BreakCardsAsync(token),
                           _roomLayoutView->ScreenConstructAnimator()->PlayDeconstructAsync(token))
                 : ReadyTask();
}

// ExecuteAsync() and PlayAsync() are coroutines, so that an exception thrown at once also becomes their task's failure.
static Task<bool> ExecuteAsync(Ref<IRoundEndPhase> phase, CancellationToken token) {
    co_return co_await phase->ExecuteAsync(std::move(token));
}

static Task<> PlayAsync(Ref<IRoundDeconstructAnimator> deconstruction, CancellationToken token) {
    co_await deconstruction->PlayAsync(std::move(token));
}

// Makes a task for EndsInTime() that also ends normally if the phase throws. The error is read
// later from the phase's own task.
static Task<> Ended(Task<bool> phase) {
    (void)co_await Settled(std::move(phase));
}

// Tells whether a phase only plays an animation, and so has to end in time. Others wait for the player, or pay rewards.
static bool IsOnlyShown(int phase) {
    // Goes by the order number, so each phase registered with 2, 3 or 5 gets the time limit.
    return phase == RoundEndPhaseOrder::RoundOverAnimation || phase == RoundEndPhaseOrder::RoundDeconstruct ||
           phase == RoundEndPhaseOrder::TamboTimeAnimation;
}

void RoundEndFlowController::OnStart() {
    ControllerWithResultBase::OnStart();
    // _roundEnded stays complete, so the event may come before the wait for it, and a second event
    // changes nothing.
    UntilStopped(_roomEventBus->Subscribe<RoundEndedEvent>(this, &RoundEndFlowController::OnRoundEnded));
}

Task<> RoundEndFlowController::FlowAsync(CancellationToken token) {
    auto exit = _exitService->WaitForExitAsync(token);
    co_await WhenAny(Attached(_roundEnded.Task(), token), exit);
    // If both have happened by now, the exit wins and no phase runs.
    auto navigation = co_await (exit.IsFinished() ? LeaveAsync(token) : RunPhasesAsync(token));
    token.ThrowIfCancelled();
    RunReporting([this] { _endRequest->Send(); });
    // The screen host ends this visit to the room while it handles the event.
    _events->Publish(navigation);
}

Task<ScreenNavigationEvent> RoundEndFlowController::RunPhasesAsync(CancellationToken token) {
    // Phases registered as 11, 7, 8 run as 7, 8, 11.
    std::ranges::stable_sort(_phases, {}, [](const auto& phase) { return phase->Order(); });
    bool hasSummaryFailed = false;
    for (const auto& phase : _phases) {
        auto execution = ExecuteAsync(phase, token);
        // A phase that outlasts its time is left behind without a look at its result, and the next
        // one runs.
        if (IsOnlyShown(phase->Order()) &&
            !co_await EndsInTime(Ended(execution), Text::Format("Phase {0} of the round's end", phase->Order()),
                                 token)) {
            token.ThrowIfCancelled();
            continue;
        }
        auto outcome = co_await Settled(std::move(execution));
        token.ThrowIfCancelled();
        if (!outcome.IsCompleted()) {
            Log->Error(Text::Format("The round's end goes on without phase {0}.", phase->Order()), outcome.Error());
            hasSummaryFailed = hasSummaryFailed || phase->Order() == RoundEndPhaseOrder::RoundSummary;
        } else if (!outcome.Value()) {
            // The reason is still Manual here unless an exit was requested, so the lobby gets
            // AfterRoundExitWithoutResults.
            co_await Delay(PreExitAnimationDelaySeconds, token);
            _audio->Play("InRoundBingoBoardExit");
            co_return co_await LeaveAsync(token);
        }
    }
    // If the summary has failed, the lobby still lets the rewards fly.
    bool wasSummaryShown = _results->WasSummaryShown();
    // A summary that was shown gives AfterFinishRound without the transition, a failed one
    // AfterFinishRound with it. With neither, the lobby is Idle and the transition plays.
    co_return ScreenNavigationEvent{
        .Args = LobbyScreenNavigationArgs{wasSummaryShown || hasSummaryFailed ? LobbyScreenState::AfterFinishRound
                                                                              : LobbyScreenState::Idle},
        .ShouldShowTransitionAnimation = !wasSummaryShown || hasSummaryFailed};
}

Task<ScreenNavigationEvent> RoundEndFlowController::LeaveAsync(CancellationToken token) {
    // The task is kept to read its status below. Whether it ended in time makes no difference to
    // the flow.
    auto leaving = PlayAsync(_deconstruction, token);
    (void)co_await EndsInTime(leaving, "The leaving of the cards", token);
    token.ThrowIfCancelled();
    if (leaving.Status() == TaskStatus::Failed) {
        LogTaskError(Log, leaving.State()->Error());
    }
    auto reason = _exitService->Reason();
    // Two separate calls, so that a failure to publish the stats doesn't keep the results from
    // being completed.
    RunReporting([this] { _stats->Publish(); });
    RunReporting([&] { _results->CompleteWithoutResults(reason); });
    co_return ScreenNavigationEvent{LobbyScreenNavigationArgs{
        reason == RoundExitReason::Error            ? LobbyScreenState::AfterRoundError
        : reason == RoundExitReason::ConnectionLost ? LobbyScreenState::AfterRoundConnectionLost
                                                    : LobbyScreenState::AfterRoundExitWithoutResults}};
}

}  // namespace Kavo::Bingo::Room

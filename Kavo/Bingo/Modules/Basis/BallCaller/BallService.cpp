/*
 * Calls balls by a schedule and lets late players and paused games catch up. A loop waits until a
 * ball is due, waits again if the buffer allows no more balls, and then sends the ball to the room
 * and the animator. Resuming from a pause shifts the schedule, sends what was missed and restarts
 * the wait. Stop cancels the loop through the token that Start created.
 */
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallService.h"

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"

namespace Kavo::Bingo::BallCaller {

static const ClassLogger Log("BallService");

static float Now() {
    return static_cast<float>(FrameClockOfProcess().Scaled());
}

std::optional<float> BallService::RemainingBufferSeconds() const {
    return _schedule.GetRemainingBufferSeconds(Now());
}

void BallService::Start(std::vector<int> ballSequence, float roundStartTimeSeconds, float intervalSeconds) {
    if (IsRunning()) {
        ErrorHandler::Report(Errors::Bingo::BallCaller::ServiceAlreadyStartedWarning,
                             "BallService already started, ignoring duplicate Start call");
        return;
    }
    auto token = _running.emplace().Token();
    // Positive if the round began earlier, for example 7.5 for a player who comes that late.
    float behind = Now() - roundStartTimeSeconds;
    _schedule.Start(Now(), std::move(ballSequence), intervalSeconds, behind);
    _resumed = _pauseTracker->Resumed().Subscribe(this, &BallService::OnResumed);
    if (behind > 0) {
        // Comes before the loop starts, so that missed balls go out ahead of the next regular one.
        SyncBalls();
    }
    Forget(CallBallsAsync(token), Log, token);
}

void BallService::Stop() {
    _resumed.Reset();
    if (auto running = std::exchange(_running, std::nullopt)) {
        running->Cancel();
    }
}

void BallService::Extend(int ballCount) {
    // The limit rises before the loop is woken, as the loop calls the next ball without asking for
    // the limit again.
    _schedule.ExtendCallableLimit(ballCount);
    // The local copy keeps the source alive, since the woken loop may clear _bufferExtension
    // during TryComplete.
    if (auto waiting = _bufferExtension) {
        waiting->TryComplete();
    }
}

Task<> BallService::CallBallsAsync(CancellationToken token) {
    while (true) {
        co_await WaitForCallAsync(token);
        // The waits end quietly on cancellation instead of throwing, so the token is checked after
        // each.
        if (token.IsCancelled() || !_schedule.HasNextBall()) {
            co_return;
        }
        if (_schedule.IsLimitReached()) {
            co_await WaitForBufferAsync(token);
            if (token.IsCancelled()) {
                co_return;
            }
        }
        auto ball = _schedule.CallNextBall(Now());
        Publish(ball);
        _ballPushed.RaiseReporting(ball);
    }
}

Task<> BallService::WaitForCallAsync(CancellationToken token) {
    while (!token.IsCancelled()) {
        float seconds = _schedule.GetBallDurationSeconds();
        // The ball is due already.
        if (seconds <= 0) {
            co_return;
        }
        // A pause moves the schedule, so the wait begins anew.
        _callWait = CancellationSource(token);
        // A cancelled delay does not throw here. The loop then asks the schedule again, or ends if
        // the service was stopped.
        auto wait = co_await Settled(Delay(seconds, _callWait.Token()));
        if (wait.IsCompleted()) {
            co_return;
        }
    }
}

Task<> BallService::WaitForBufferAsync(CancellationToken token) {
    auto extension = std::make_shared<CompletionSource<>>();
    // Set before Emptied is raised, because a listener may call Extend at once. The task is then
    // complete before the wait begins.
    _bufferExtension = extension;
    _emptied.RaiseReporting();
    co_await Quietly(Attached(extension->Task(), std::move(token)));
    _bufferExtension = nullptr;
}

void BallService::Publish(const BallData& ball) {
    _roomEventBus->Publish(Room::BallCalledEvent{ball.BallNumber, ball.BallIndex, ball.ElapsedSinceCallSeconds});
}

void BallService::SyncBalls() {
    // If the schedule has a current ball, only that one is sent again, with its new times.
    // Otherwise the room hears of each missed ball in order, while the animator gets just the
    // last.
    if (auto ball = _schedule.GetCurrentBall()) {
        _ballResynced.RaiseReporting(*ball);
        return;
    }
    auto missed = _schedule.CallMissedBalls(Now());
    for (const auto& ball : missed) {
        Publish(ball);
    }
    if (!missed.empty()) {
        _ballResynced.RaiseReporting(missed.back());
    }
}

void BallService::OnResumed(float pauseDurationSeconds) {
    // Comes first, so that the checks and events below see the shifted times.
    _schedule.ApplyPauseTime(Now(), pauseDurationSeconds);
    if (_schedule.IsBallsBufferExpired()) {
        _emptied.RaiseReporting();
    }
    // A listener may have stopped the round.
    if (IsRunning()) {
        SyncBalls();
        // Makes the wait for the next ball begin anew.
        std::exchange(_callWait, CancellationSource()).Cancel();
    }
}

}  // namespace Kavo::Bingo::BallCaller

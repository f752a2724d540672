/*
 * Calls balls one at a time and waits after each for both its interval and a daub of its number.
 * Start subscribes to daubs and pauses and then launches the loop, which calls the first ball at
 * once. A daub completes _daubed, and the end of a pause shortens the interval. Stop ends the
 * subscriptions and cancels the loop, and may be called repeatedly.
 */
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallFtueService.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"

namespace Kavo::Bingo::BallCaller {

static const ClassLogger Log("BallFtueService");

static float Now() {
    return static_cast<float>(FrameClockOfProcess().Scaled());
}

void BallFtueService::Start(std::vector<int> ballSequence, float, float intervalSeconds) {
    if (_running) {
        ErrorHandler::Report(Errors::Bingo::BallCaller::FtueServiceAlreadyStartedWarning,
                             "BallFtueService already started, ignoring duplicate Start call");
        return;
    }
    _balls = std::move(ballSequence);
    _nextBall = 0;
    _intervalSeconds = intervalSeconds;
    // Returns before _running is set, so an empty sequence does not block a later Start.
    if (_balls.empty()) {
        return;
    }
    auto token = _running.emplace().Token();
    // Subscribed before the loop begins, as a listener may daub the first ball while it is being
    // called.
    _cellDaubed = _roomEventBus->Subscribe<Room::CellValidDaubedEvent>(this, &BallFtueService::OnCellDaubed);
    _resumed = _pauseTracker->Resumed().Subscribe(this, &BallFtueService::OnResumed);
    Forget(CallBallsAsync(token), Log, token);
}

void BallFtueService::Stop() {
    _cellDaubed.Reset();
    _resumed.Reset();
    if (auto running = std::exchange(_running, std::nullopt)) {
        running->Cancel();
    }
}

Task<> BallFtueService::CallBallsAsync(CancellationToken token) {
    while (_nextBall < TotalBallCount()) {
        CallNextBall();
        co_await WaitForIntervalAsync(token);
        // A daub during the interval has already completed this task, so the wait then ends at
        // once.
        co_await Attached(_daubed.Task(), token);
        // Waits a frame, so that all listeners have heard of the daub before the next ball comes.
        co_await NextFrame(token);
    }
}

void BallFtueService::CallNextBall() {
    // From here on the current ball is at _nextBall - 1, which CurrentBall and OnCellDaubed rely
    // on.
    _nextBall++;
    _mayGoAt = Now() + _intervalSeconds;
    // Renewed before the ball is published, or a daub made by a listener during Publish would be
    // lost.
    _daubed = {};
    const auto ball = CurrentBall();
    _roomEventBus->Publish(Room::BallCalledEvent{ball.BallNumber, ball.BallIndex});
    _ballPushed.RaiseReporting(ball);
    _vibration->Vibrate(VibrationRequest::Soft());
}

Task<> BallFtueService::WaitForIntervalAsync(CancellationToken token) {
    while (OwedSeconds() > 0) {
        // A pause shortens the interval, so the wait begins anew.
        _intervalWait = CancellationSource(token);
        // A short rest is stretched to the minimum: with 0.5 seconds owed it waits 1. If the pause
        // has used up the interval, the loop ends without waiting.
        auto wait = co_await Settled(Delay(std::max(OwedSeconds(), MinIntervalSeconds), _intervalWait.Token()));
        token.ThrowIfCancelled();
        if (wait.IsCompleted()) {
            co_return;
        }
    }
}

void BallFtueService::OnCellDaubed(const Room::CellValidDaubedEvent& event) {
    if (event.Cell->Number() == _balls[static_cast<std::size_t>(_nextBall) - 1]) {
        // Several cards may hold the number, and later daubs find the task completed.
        _daubed.TryComplete();
    }
}

void BallFtueService::OnResumed(float pauseDurationSeconds) {
    // Counts the pause as waiting time: with 2 seconds owed, a pause of 5 leaves -3, and only the
    // daub is still needed.
    _mayGoAt -= pauseDurationSeconds;
    _ballResynced.RaiseReporting(CurrentBall());
    // Swapped out before the cancel, because the waiting loop may continue inside Cancel and store
    // a new source here.
    std::exchange(_intervalWait, CancellationSource()).Cancel();
}

float BallFtueService::OwedSeconds() const {
    return _mayGoAt - Now();
}

BallData BallFtueService::CurrentBall() const {
    const float owed = OwedSeconds();
    // With an interval of 3 and 0.6 seconds owed, the duration is 1 and the progress 0.8. Once
    // nothing is owed they are 0 and 1.
    return {.BallNumber = _balls[static_cast<std::size_t>(_nextBall) - 1],
            .BallIndex = _nextBall - 1,
            .DurationSeconds = owed > 0 ? std::max(owed, MinIntervalSeconds) : 0,
            .ProgressPercent = _intervalSeconds > 0 ? std::clamp(1 - owed / _intervalSeconds, 0.f, 1.f) : 0};
}

}  // namespace Kavo::Bingo::BallCaller

/*
 * Shows, holds and hides each called ball, and drives the timer next to it. A pushed ball goes to
 * Play, which cancels the animation before it and starts AnimateAsync. That sets the timer fields,
 * which UpdateTimerAsync reads once a frame in a loop of its own. Both depend on _updates: its
 * token ends the loop and is the parent of the animation's token, and a ball pushed while it is
 * empty waits in _pushed, where a later one replaces it.
 */
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerAnimator.h"

#include "Kavo/Bingo/Common/BingoUtils.h"

namespace Kavo::Bingo::BallCaller {

static const ClassLogger Log("BallCallerAnimator");

void BallCallerAnimator::StartBallProgressUpdate() {
    auto token = _updates.emplace().Token();
    Forget(UpdateTimerAsync(token), Log, token);
    if (auto ball = std::exchange(_pushed, std::nullopt)) {
        Play(*ball, false);
    }
}

void BallCallerAnimator::StopBallProgressUpdate() {
    _timerDuration = 0;
    _pushed.reset();
    std::exchange(_animation, CancellationSource()).Cancel();
    if (auto updates = std::exchange(_updates, std::nullopt)) {
        updates->Cancel();
    }
    if (_view) {
        _view->UpdateTimer(0);
        _view->SetFillTipActive(false);
    }
}

// The task is finished on return, so callers don't wait for the animation.
Task<> BallCallerAnimator::PushBallAsync(BallData ball, CancellationToken) {
    if (_updates) {
        Play(ball, false);
    } else {
        _pushed = ball;
    }
    return ReadyTask();
}

// Sets the ball on the view directly and plays it without the entrance and its sounds. Does
// nothing while the updates aren't running.
void BallCallerAnimator::ResyncBall(BallData ball) {
    if (_updates) {
        _view->SetBall(ball.BallNumber, BingoUtils::GetBallLetter(ball.BallNumber));
        Play(ball, true);
    }
}

Task<> BallCallerAnimator::HideBallAsync(CancellationToken token) {
    StopBallProgressUpdate();
    return _view->HideBallAsync(HideDurationSeconds, std::move(token));
}

void BallCallerAnimator::Play(const BallData& ball, bool isResync) {
    std::exchange(_animation, CancellationSource(_updates->Token())).Cancel();
    auto token = _animation.Token();
    Forget(AnimateAsync(ball, isResync, token), Log, token);
}

Task<> BallCallerAnimator::AnimateAsync(BallData ball, bool isResync, CancellationToken token) {
    bool isVisible = std::exchange(_visibleBallIndex, ball.BallIndex) == ball.BallIndex;
    // The hold fills what the movements leave: a new ball of 5 seconds holds for 4.6, one that is
    // up already for 4.8. A very short duration makes this negative, so the delay below is kept at
    // 0 or more.
    float hold = ball.DurationSeconds - HideDurationSeconds - (isVisible ? 0 : ShowDurationSeconds);
    _timerStart = FrameClockOfProcess().Scaled();
    _timerDuration = ball.DurationSeconds;
    _timerInitialProgress = ball.ProgressPercent;
    if (!isResync && !isVisible) {
        co_await ShowAsync(ball, token);
    }
    co_await Delay(std::max(0.f, hold), token);
    if (ball.BallIndex + 1 < _ballService->TotalBallCount()) {
        // Gets no token, so that a new ball or a stop doesn't break off a hide that has begun.
        co_await _view->HideBallAsync(HideDurationSeconds, {});
    }
}

Task<> BallCallerAnimator::ShowAsync(BallData ball, CancellationToken token) {
    _audioPlayer->PlayInRoundNewBallEnterSound();
    // Without the token, because the round may end while the ball falls, and the ball must not stop in mid-air.
    co_await _view->ShowBallAsync(ball.BallNumber, BingoUtils::GetBallLetter(ball.BallNumber), ShowDurationSeconds, {});
    // A cancellation during the fall takes effect here: the ball isn't named, and AnimateAsync
    // ends, too.
    token.ThrowIfCancelled();
    Forget(NameAsync(ball.BallNumber, token), Log, token);
}

Task<> BallCallerAnimator::NameAsync(int number, CancellationToken token) {
    co_await Delay(VoiceDelaySeconds, std::move(token));
    _audioPlayer->PlayBallNumberSound(number);
}

Task<> BallCallerAnimator::UpdateTimerAsync(CancellationToken token) {
    while (true) {
        _view->UpdateTimer(Progress());
        co_await NextFrame(token);
    }
}

float BallCallerAnimator::Progress() const {
    if (_timerDuration <= 0) {
        return 0;
    }
    auto elapsed = static_cast<float>(FrameClockOfProcess().Scaled() - _timerStart) / _timerDuration;
    // Starting at 0.4, half of the duration gives 0.4 + 0.6 * 0.5 = 0.7. The end is 1 from any
    // start.
    return _timerInitialProgress + (1 - _timerInitialProgress) * std::clamp(elapsed, 0.f, 1.f);
}

}  // namespace Kavo::Bingo::BallCaller

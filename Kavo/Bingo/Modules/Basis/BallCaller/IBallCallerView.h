#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallService.h"

namespace Kavo::Bingo::BallCaller {

// The ball that was called last, in a ring that fills until the next one. At the end of the round another ring takes
// its place, with the seconds that are left for daubs.
class IBallCallerView {
public:
    virtual ~IBallCallerView() = default;
    // It falls into its place; each of these motions ends the one before.
    virtual Task<> ShowBallAsync(int number, std::string letter, float duration, CancellationToken token) = 0;
    virtual Task<> HideBallAsync(float duration, CancellationToken token) = 0;
    // At once.
    virtual void SetBall(int number, const std::string& letter) = 0;
    // From 0 to 1. A ring that moves has a glowing tip.
    virtual void UpdateTimer(float progress) = 0;
    virtual Task<> ShowGracePeriodAsync(float duration, CancellationToken token) = 0;
    virtual void SetGracePeriodCountdownText(int seconds) = 0;
    virtual void UpdateGracePeriodCountdown(float progress) = 0;
    virtual void SetGracePeriodFillTipActive(bool isActive) = 0;
    virtual void SetFillTipActive(bool isActive) = 0;
    virtual void SetProgressBarVisible(bool isVisible) = 0;
};

// What the widget does with each ball.
class IBallCallerAnimator {
public:
    virtual ~IBallCallerAnimator() = default;
    virtual void Initialize(Handle<IBallCallerView> view) = 0;
    // Over at once: the ball is shown as soon as the updates run.
    virtual Task<> PushBallAsync(BallData ball, CancellationToken token) = 0;
    virtual void ResyncBall(BallData ball) = 0;
    // Stops the updates, too.
    virtual Task<> HideBallAsync(CancellationToken token) = 0;
    virtual void StartBallProgressUpdate() = 0;
    virtual void StopBallProgressUpdate() = 0;
};

}  // namespace Kavo::Bingo::BallCaller

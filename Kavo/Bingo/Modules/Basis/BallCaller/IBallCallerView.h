#pragma once

#include "Kavo/Bingo/Modules/Basis/BallCaller/IBallService.h"

namespace Kavo::Bingo::BallCaller {

// The ball that was called last, in a ring that fills until the next one. At the end of the round another ring takes
// its place, with the seconds that are left for daubs.
class IBallCallerView {
public:
    virtual ~IBallCallerView() = default;
    // The ball falls into its place. Each of these motions ends the one before.
    virtual Task<> ShowBallAsync(int number, std::string letter, float duration, CancellationToken token) = 0;
    virtual Task<> HideBallAsync(float duration, CancellationToken token) = 0;
    // Shows the ball in its place at once.
    virtual void SetBall(int number, const std::string& letter) = 0;
    // `progress` goes from 0 to 1. A ring that moves has a glowing tip.
    virtual void UpdateTimer(float progress) = 0;
    virtual Task<> ShowGracePeriodAsync(float duration, CancellationToken token) = 0;
    virtual void SetGracePeriodCountdownText(int seconds) = 0;
    virtual void UpdateGracePeriodCountdown(float progress) = 0;
    virtual void SetGracePeriodFillTipActive(bool isActive) = 0;
    virtual void SetFillTipActive(bool isActive) = 0;
    virtual void SetProgressBarVisible(bool isVisible) = 0;
};

// Decides what the widget does with each ball.
class IBallCallerAnimator {
public:
    virtual ~IBallCallerAnimator() = default;
    virtual void Initialize(Handle<IBallCallerView> view) = 0;
    // Ends at once. The ball is shown as soon as the progress updates run.
    virtual Task<> PushBallAsync(BallData ball, CancellationToken token) = 0;
    virtual void ResyncBall(BallData ball) = 0;
    // Also stops the progress updates.
    virtual Task<> HideBallAsync(CancellationToken token) = 0;
    virtual void StartBallProgressUpdate() = 0;
    virtual void StopBallProgressUpdate() = 0;
};

}  // namespace Kavo::Bingo::BallCaller

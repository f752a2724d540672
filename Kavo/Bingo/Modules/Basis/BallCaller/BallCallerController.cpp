/*
 * Passes balls and room events on to the animator, and runs the countdown of the grace period
 * itself. FlowAsync loads the view and then starts the animator's updates. A ball pushed before
 * that is kept by the animator, but a grace period that starts without a view isn't shown. The end
 * of the round, an exit request and OnStop all stop the ball updates.
 */
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerController.h"

#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerAnimator.h"

namespace Kavo::Bingo::BallCaller {

static const ClassLogger Log("BallCallerController");

void BallCallerController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    using Self = BallCallerController;
    UntilStopped(_ballService->BallPushed().Subscribe(this, &Self::OnBallPushed));
    UntilStopped(_ballService->BallResynced().Subscribe(this, &Self::OnBallResynced));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundEndGracePeriodStartedEvent>(this, &Self::OnGracePeriodStarted));
    UntilStopped(_roomEventBus->Subscribe<Room::RoundEndedEvent>(this, &Self::OnRoundEnded));
    UntilStopped(_exitService->ExitRequested().Subscribe(this, &Self::OnExitRequested));
}

void BallCallerController::OnStop() {
    // The view is missing if the controller stops while it is still loading.
    if (_view) {
        _animator->StopBallProgressUpdate();
    }
    ViewControllerWithResultBase::OnStop();
}

Task<> BallCallerController::FlowAsync(CancellationToken token) {
    _view = co_await LoadViewAsync<IBallCallerView>(
        _assetPaths->BallCallerView(), &_roomLayoutView->TopPanel()->BallCallerPlaceholder()->Owner(), token);
    // The animator needs its view before the updates start, because the timer loop uses it right
    // away.
    _animator->Initialize(_view);
    _animator->StartBallProgressUpdate();
}

void BallCallerController::OnBallPushed(const BallData& ball) {
    Forget(_animator->PushBallAsync(ball, LifetimeToken()), Log, LifetimeToken());
}

void BallCallerController::OnGracePeriodStarted(const Room::RoundEndGracePeriodStartedEvent& event) {
    if (event.DurationSeconds > 0 && _view) {
        Forget(CountDownAsync(event.DurationSeconds, LifetimeToken()), Log, LifetimeToken());
    }
}

// Shows the seconds that are left for daubs. A pause of the app counts, as it does for the round's end.
Task<> BallCallerController::CountDownAsync(float seconds, CancellationToken token) {
    auto end = _clock->Elapsed() + Seconds(seconds);
    auto remaining = [&] { return static_cast<float>(ToSeconds(end - _clock->Elapsed())); };
    co_await _animator->HideBallAsync(token);
    _view->SetGracePeriodCountdownText(static_cast<int>(std::ceil(seconds)));
    co_await _view->ShowGracePeriodAsync(BallCallerAnimator::ShowDurationSeconds, token);
    // Hiding the ball and showing the countdown have used up some time. Of 5 seconds about 4.6 are
    // left, and the bar fills over these, so it starts empty.
    float visible = remaining();
    _view->SetGracePeriodFillTipActive(visible > 0);
    for (float left = visible; left > 0; left = remaining()) {
        // With 2.3 of 4.6 seconds left, the bar is at 0.5 and the text rounds up to 3.
        _view->UpdateGracePeriodCountdown(1 - left / visible);
        _view->SetGracePeriodCountdownText(static_cast<int>(std::ceil(left)));
        co_await NextFrame(token);
    }
    // Sets the end state here, because the loop stops short of it and doesn't run at all if the
    // animations took the whole time.
    _view->SetGracePeriodFillTipActive(false);
    _view->UpdateGracePeriodCountdown(1);
    _view->SetGracePeriodCountdownText(0);
}

void BallCallerController::StopEffects() {
    if (_view) {
        _animator->StopBallProgressUpdate();
        _view->SetGracePeriodFillTipActive(false);
    }
}

}  // namespace Kavo::Bingo::BallCaller

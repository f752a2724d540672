/*
 * Shows the balls of the welcome round one after another and registers the classes that do it. A
 * pushed ball slides in and stays, and the next push first slides it out. No progress bar is
 * shown, because nothing here runs by a timer.
 */
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerFtueModule.h"

#include "Kavo/Bingo/Common/BingoUtils.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerAnimator.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerModule.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallFtueService.h"

namespace Kavo::Bingo::BallCaller {

void BallCallerFtueAnimator::Initialize(Handle<IBallCallerView> view) {
    _view = std::move(view);
    _view->SetProgressBarVisible(false);
}

Task<> BallCallerFtueAnimator::PushBallAsync(BallData ball, CancellationToken token) {
    if (!_view) {
        co_return;
    }
    if (_isShowingBall) {
        co_await HideBallAsync(token);
    }
    // Keeps a push that was cancelled during the hide from playing its sound.
    token.ThrowIfCancelled();
    _isShowingBall = true;
    _audioPlayer->PlayBallNumberSound(ball.BallNumber);
    co_await _view->ShowBallAsync(ball.BallNumber, BingoUtils::GetBallLetter(ball.BallNumber),
                                  BallCallerAnimator::ShowDurationSeconds, token);
}

Task<> BallCallerFtueAnimator::HideBallAsync(CancellationToken token) {
    // Cleared before the slide ends, so that a push during the slide does not begin a second hide.
    _isShowingBall = false;
    return _view->HideBallAsync(BallCallerAnimator::HideDurationSeconds, std::move(token));
}

void BallCallerFtueModule::LoadAtBootstrap(ContainerBuilder& builder) {
    LoadBallCallerCommon(builder);
    builder.Register<BallFtueService>(Lifetime::Scoped).As<IBallService>();
    builder.Register<BallCallerFtueAnimator>(Lifetime::Transient).As<IBallCallerAnimator>();
}

}  // namespace Kavo::Bingo::BallCaller

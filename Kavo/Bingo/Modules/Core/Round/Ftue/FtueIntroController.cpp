/*
 * Runs the opening of the first round from top to bottom in FlowAsync(). What must go on while the
 * flow waits is given to StartFlow(); what the next step depends on is awaited.
 */
#include "Kavo/Bingo/Modules/Core/Round/Ftue/FtueIntroController.h"

#include "Kavo/Core/Navigation/TransitionAnimations.h"

namespace Kavo::Bingo::Round {

void FtueIntroController::OnStop() {
    _greeting->Dispose();
    RoundIntroController::OnStop();
}

Task<> FtueIntroController::FlowAsync(CancellationToken token) {
    _analytics->ReportStep(WelcomeRoundStep::FtueStarted);
    co_await PrepareAsync(token);
    // Not reached if preparing throws, so success means that both the film and the greeting are
    // there.
    _loading->ReportSuccess();
    StartFlow(UncoverAsync(token));
    // Not awaited, because the popup's signal comes in the middle of this part.
    StartFlow(_cinematic->PlayStep1Async(token));
    co_await _cinematic->WaitForOpenPopupAsync(token);
    // Has to come before PlayStep3(), whose clip moves the greeting through this animator.
    _cinematic->BindGreetingAnimator(_greeting->Animator());
    StartFlow(_greeting->ShowAsync(token));
    _cinematic->PlayStep2();
    co_await _greeting->WaitForPlayerClickAsync(token);
    _cinematic->PlayStep3();
    co_await _cinematic->WaitForStartRoundAsync(token);
    _analytics->ReportStep(WelcomeRoundStep::FirstCinematicCompleted);
    Complete();
}

Task<> FtueIntroController::PrepareAsync(CancellationToken token) {
    co_await _cinematic->LoadAsync(token);
    // The film lies behind the room, whose background would hide it.
    _roomLayoutView->BackgroundView()->SetActive(false);
    co_await _greeting->PrepareAsync(token);
}

Task<> FtueIntroController::UncoverAsync(CancellationToken token) {
    co_await _animations->AnimateAsync(TransitionHideAnimation{}, std::move(token));
}

}  // namespace Kavo::Bingo::Round

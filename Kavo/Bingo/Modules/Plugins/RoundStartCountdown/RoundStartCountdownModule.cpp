/*
 * Plays the countdown that holds back the start of a round. RunPreRoundAsync() waits for the
 * room's screen, then CountDownAsync() loads the view and plays the whole clip or, on a fast
 * start, only its end. The countdown has a cancellation source of its own below that of the caller
 * and the controller. So an app that resumes cuts short just the countdown, and the task still
 * ends normally.
 */
#include "Kavo/Bingo/Modules/Plugins/RoundStartCountdown/RoundStartCountdownModule.h"

#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpPlugin.h"
#include "Kavo/Core/UI/Construct/ScreenConstructAnimator.h"
#include "Kavo/Core/Utility/Effects.h"

namespace Kavo::Bingo::RoundStartCountdown {

COMPONENT(RoundStartCountdownView);

static constexpr auto ClipName = "RoundCountdown";
static constexpr double FramesPerSecond = 60;

double RoundStartCountdownView::CountdownDurationSeconds() const {
    const auto* clip = _animation->Find(ClipName);
    return clip ? clip->Length() : 0;
}

Task<> RoundStartCountdownView::PlayCountdownAsync(CancellationToken token) {
    return PlayAsync(false, std::move(token));
}

Task<> RoundStartCountdownView::PlayRoundStartAsync(CancellationToken token) {
    return PlayAsync(true, std::move(token));
}

Task<> RoundStartCountdownView::PlayAsync(bool isFastStart, CancellationToken token) {
    _roundStartImage->SetActive(isFastStart);
    _goImage->SetActive(!isFastStart);
    _animation->Owner().SetActive(true);
    const double length = CountdownDurationSeconds();
    // The start is passed as a share of the clip. Frame 115 at 60 frames per second is 1.92
    // seconds, which is 0.8 of a clip of 2.4 seconds. A missing clip has length 0 and must not be
    // divided by. The clamp below catches a start frame that lies beyond the end.
    const double start = isFastStart && length > 0 ? _goAnimationStartFrame / FramesPerSecond / length : 0;
    co_await Quietly(PlayClipAsync(_animation, ClipName, 1, std::clamp(start, 0.0, 1.0), token));
    // Reached after a cancellation too, because Quietly() keeps it from leaving the method.
    Hide();
}

void RoundStartCountdownView::Hide() {
    _animation->Owner().SetActive(false);
    _roundStartImage->SetActive(false);
    _goImage->SetActive(false);
}

void RoundStartCountdownController::OnStart() {
    ViewControllerWithResultBase::OnStart();
    UntilStopped(_pauses->Resumed().Subscribe(
        this, [](RoundStartCountdownController* self, float) { self->_countdown.Cancel(); }));
}

void RoundStartCountdownController::OnStop() {
    _countdown.Cancel();
    ViewControllerWithResultBase::OnStop();
}

Task<> RoundStartCountdownController::RunPreRoundAsync(Round::PreRoundTaskContext context, CancellationToken token) {
    // Ends with whichever comes first, the caller's token or the controller's lifetime.
    const CancellationSource running(token, LifetimeToken());
    co_await _roomLayoutView->ScreenConstructAnimator()->WaitUntilConstructedAsync(running.Token());
    if (context.PreRoundAppPauseSeconds <= 0) {
        _countdown = CancellationSource(running.Token());
        co_await Quietly(CountDownAsync(_countdown.Token()));
    }
}

Task<> RoundStartCountdownController::CountDownAsync(CancellationToken token) {
    auto view = co_await LoadViewAsync<RoundStartCountdownView>(
        ViewKey, &_roomLayoutView->RoundStartCountdownPlaceholder()->Owner(), token);
    // Hides the view on every way out, also when the delay below is cancelled before the clip has
    // begun. The view may be gone by then, hence the check.
    const Subscription end([view] {
        if (view) {
            view->Hide();
        }
    });
    if (_startFlow->IsFastStart()) {
        co_await view->PlayRoundStartAsync(token);
        co_return;
    }
    // Delays the clip so that both end together: a clip of 2 seconds starts after 0.4. One longer
    // than 2.4 seconds starts at once and makes the wait longer.
    co_await Delay(std::max(0.0, PreRoundDurationSeconds - view->CountdownDurationSeconds()), token);
    co_await view->PlayCountdownAsync(token);
}

void RoundStartCountdownModule::LoadAtBootstrap(ContainerBuilder& builder) {
    PowerUps::Preload(builder, {RoundStartCountdownController::ViewKey});
    // One object is both the module's controller and the task that the round waits for.
    builder.Register<RoundStartCountdownController>(Lifetime::Scoped).As<Round::IPreRoundTask>();
    Room::StartWithModule<RoundStartCountdownController, Room::ModuleInfo<RoundStartCountdownModule>>(builder);
}

}  // namespace Kavo::Bingo::RoundStartCountdown

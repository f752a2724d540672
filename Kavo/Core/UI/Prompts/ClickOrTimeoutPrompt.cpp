/*
 * Runs a strip through sliding in, waiting and sliding out. The wait ends at a click or when the
 * wipe between two texts is over, whichever comes first, and an optional bump repeats meanwhile.
 * Cancellation is mostly checked by hand after each wait, because the waits here end quietly.
 * `_wipe` and `_bump` outlive the method that starts them, so the later steps stop them.
 */
#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"

#include "Kavo/Core/Vibration/HapticController.h"

namespace Kavo::Core {

COMPONENT(ClickOrTimeoutPrompt);

static constexpr const char* SlideIn = "ClickOrTimeout_Show";
static constexpr const char* SlideOut = "ClickOrTimeout_Hide";
static constexpr const char* Bump = "ClickOrTimeout_Bump";
static constexpr double BumpInterval = 2;

void ClickOrTimeoutPrompt::OnCreated() {
    Component::OnCreated();
    _animation->ShowFirstFrame(SlideIn);
}

Task<> ClickOrTimeoutPrompt::WaitForClickOrTimeoutAsync(CancellationToken token, std::function<void()> onCompleted) {
    // If the strip itself is destroyed, that counts as a cancellation, so `onCompleted` isn't called.
    token = CancellationSource(token, LifetimeToken()).Token();
    do {
        // If another popup covers the strip's, it slides in when that one is gone.
        while (!token.IsCancelled() && !IsActiveAndEnabled()) {
            co_await Quietly(NextFrame(Phase::Update, token));
        }
        if (token.IsCancelled()) {
            co_return;
        }
        // Each round starts from a clean state. If the strip was switched off during its slide,
        // the loop waits until it is back and slides it in again.
        _wipe.Kill();
        StopBump();
        _animation->Stop();
        co_await _animation->PlayAsync(SlideIn, token);
        if (token.IsCancelled()) {
            co_return;
        }
    } while (!IsActiveAndEnabled());
    co_await WaitForContinueAsync(token);
    // WaitForContinueAsync leaves the bump running, and it would otherwise play into the slide
    // out.
    StopBump();
    if (token.IsCancelled()) {
        co_return;
    }
    if (onCompleted) {
        onCompleted();
    }
    // Reached after a tap and after a timeout alike.
    if (_hapticsEnabled) {
        HapticController::PerformHaptic(VibrationRequest::Medium());
    }
    co_await SlideOutAsync(token);
}

Task<> ClickOrTimeoutPrompt::WaitForContinueAsync(CancellationToken token) {
    if (_isSecondBumpEnabled) {
        // Ends an earlier bump loop, so that two never play on the same animation.
        StopBump();
        _bump.emplace(token, LifetimeToken());
        Forget(BumpAsync(_bump->Token()));
    }
    // Ends the wait for the click or for the wipe, whichever is left.
    CancellationSource waiting(token);
    auto click = Quietly(_continueButton->NextClick(waiting.Token()));
    // With neither flag set there is no wipe to wait for: the texts are laid out, and only a click
    // or a cancellation ends the wait.
    if (!_autoContinueOnAnimationComplete && !_loopAnimation) {
        PrepareWipeLayout();
        co_await click;
        co_return;
    }
    auto wipe = BuildWipeSequence();
    if (_loopAnimation) {
        wipe.Loops(Tween::Forever);
    }
    _wipe = wipe;
    // A looping wipe never finishes, so then only the click is left to end this.
    co_await WhenAny(click, Quietly(wipe.Done(waiting.Token())));
    waiting.Cancel();
}

Task<> ClickOrTimeoutPrompt::SlideOutAsync(CancellationToken token) {
    _wipe.Kill();
    return _animation->PlayAsync(SlideOut, std::move(token));
}

Task<> ClickOrTimeoutPrompt::BumpAsync(CancellationToken token) {
    while (!token.IsCancelled()) {
        co_await Delay(BumpInterval, token);
        co_await _animation->PlayAsync(Bump, token);
    }
}

void ClickOrTimeoutPrompt::StopBump() {
    // Empties `_bump` before cancelling. Without a running bump nothing happens, and the animation
    // isn't disturbed.
    if (auto bump = std::exchange(_bump, std::nullopt)) {
        bump->Cancel();
        _animation->Stop();
        _animation->ShowFirstFrame(Bump);
    }
}

Vector2 ClickOrTimeoutPrompt::PrepareWipeLayout() {
    // A preferred width of 200 with a padding of 10 makes both texts 210 wide. The outgoing mask
    // then starts at x = -105 with the full width, the incoming one at 105 with none.
    Vector2 size{_incomingText->PreferredSize(0).X + _extraWidthPadding, _incomingMaskContainer->Size().Y};
    for (const auto& text : {_incomingText, _outgoingText}) {
        text->OwnTransform().SetSize(size);
        text->OwnTransform().SetAnchoredPosition({});
    }
    _outgoingMaskContainer->SetSize(size);
    _outgoingMaskContainer->SetAnchoredPosition({-size.X / 2, 0});
    _incomingMaskContainer->SetSize({0, size.Y});
    _incomingMaskContainer->SetAnchoredPosition({size.X / 2, 0});
    return size;
}

Sequence ClickOrTimeoutPrompt::BuildWipeSequence() {
    Vector2 size = PrepareWipeLayout();
    Sequence wipe;
    // Equal duration and easing keep the two widths adding up to the whole: of 210, each mask has
    // 105 halfway through.
    wipe.Append(Tween::Size(_outgoingMaskContainer, {0, size.Y}, _tweenDuration).Eased(Ease::InOutSine))
        .Join(Tween::Size(_incomingMaskContainer, size, _tweenDuration).Eased(Ease::InOutSine))
        .LinkTo(this);
    return wipe;
}

}  // namespace Kavo::Core

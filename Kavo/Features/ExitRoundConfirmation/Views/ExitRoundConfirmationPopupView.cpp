/*
 * Animates the popup and its pages, and turns a tap into an answer. The construct animator fades
 * and scales the whole popup, with the daughter's entrance on opening and her reaction on closing.
 * In between, the popup view slides each page in and out, moves the page indicator and waits for
 * one of the two buttons.
 */
#include "Kavo/Features/ExitRoundConfirmation/Views/ExitRoundConfirmationPopupView.h"

namespace Kavo::Features::ExitRoundConfirmation {

COMPONENT(DaughterAreYouSureView);
COMPONENT(ExitRoundConfirmationPopupConstructAnimator);
COMPONENT(ExitRoundConfirmationPopupView);

Task<> DaughterAreYouSureView::PlayEnteringAsync(CancellationToken token) {
    return PlayStateAsync("Entering", std::move(token));
}

Task<> DaughterAreYouSureView::PlayExitingAsync(bool isQuitConfirmed, CancellationToken token) {
    // The name serves both as the trigger and as the state to wait for, so the animator needs both
    // under the same name.
    const auto* reaction = isQuitConfirmed ? "ReactNegative" : "ReactPositive";
    _animator->SetTrigger(reaction);
    return PlayStateAsync(reaction, std::move(token));
}

Task<> DaughterAreYouSureView::PlayStateAsync(std::string state, CancellationToken token) {
    // The component may be gone after the wait, so the coroutine goes on with its own copy of the
    // handle. The check below skips the second wait if the animator is gone too or the token is
    // cancelled.
    auto animator = _animator;
    co_await animator->WaitForState(state, token);
    if (animator && !token.IsCancelled()) {
        co_await animator->WaitForStateEnd(state, token);
    }
}

void ExitRoundConfirmationPopupConstructAnimator::OnCreated() {
    BaseConstructAnimator::OnCreated();
    // Taken before an animation changes it: both animations scale relative to this size.
    _defaultScale = _scaleTarget->LocalScale();
}

Task<> ExitRoundConfirmationPopupConstructAnimator::PlayConstructAsync(CancellationToken token) {
    _canvasGroup->Alpha = 0;
    _scaleTarget->SetLocalScale(_defaultScale * _scaleHidden);
    auto fade = Tween::Fade(_canvasGroup, 1, _showDurationSeconds).Eased(Ease::OutCubic);
    auto grow = Tween::Scale(_scaleTarget, _defaultScale, _showDurationSeconds).Eased(Ease::OutBack);
    co_await WhenAll(fade.Done(token), grow.Done(token), _daughterAreYouSureView->PlayEnteringAsync(token));
}

Task<> ExitRoundConfirmationPopupConstructAnimator::PlayDeconstructAsync(CancellationToken token) {
    // Started before the tweens, so that she reacts while the popup fades, and awaited after them,
    // as her reaction may last longer.
    auto reaction = _daughterAreYouSureView->PlayExitingAsync(_isQuitConfirmed, token);
    auto fade = Tween::Fade(_canvasGroup, 0, _hideDurationSeconds).Eased(Ease::InCubic);
    auto shrink = Tween::Scale(_scaleTarget, _defaultScale * _scaleHidden, _hideDurationSeconds).Eased(Ease::InCubic);
    co_await WhenAll(fade.Done(token), shrink.Done(token));
    co_await reaction;
}

void ExitRoundConfirmationPopupView::OnCreated() {
    BaseView::OnCreated();
    // Keeps the content invisible until ShowContentAsync brings it in.
    _contentCanvasGroup->Alpha = 0;
}

void ExitRoundConfirmationPopupView::SetDefaultContentActive(bool isActive) {
    _isDefaultContent = isActive;
    _defaultContent->SetActive(isActive);
}

void ExitRoundConfirmationPopupView::SetPageCount(int pageCount) {
    _pageCount = pageCount;
    _pageIndicator->Setup(pageCount);
    _pageIndicatorBackground->SetActive(pageCount > 1);
}

void ExitRoundConfirmationPopupView::SetActivePage(int pageIndex) {
    const auto place = [&](int page) {
        // Spreads the pages over 0 to 1: three pages lie at 0, 0.5 and 1. A single page lies at 0,
        // which also avoids a division by zero.
        return _pageCount > 1 ? static_cast<float>(page) / static_cast<float>(_pageCount - 1) : 0;
    };
    _pageIndicatorTween.Kill();
    const auto previous = std::exchange(_activePageIndex, pageIndex);
    // The first page has nothing to move from, so the indicator jumps to its place.
    if (previous < 0) {
        _pageIndicator->SetPosition(place(pageIndex));
        return;
    }
    _pageIndicatorTween = Tween::Value(place(previous), place(pageIndex), _showDurationSeconds, _pageIndicator.Get(),
                                       &CarouselPageIndicatorView::SetPosition)
                              .Eased(Ease::OutCubic);
}

Task<> ExitRoundConfirmationPopupView::ShowContentAsync(CancellationToken token) {
    _contentContainer->SetAnchoredPosition({0, 0});
    // The default content needs no entrance of its own, as it appears with the popup.
    if (_isDefaultContent) {
        _contentCanvasGroup->Alpha = 1;
        co_return;
    }
    _contentCanvasGroup->Alpha = 0;
    _contentContainer->SetAnchoredPosition({_slideDistance, 0});
    auto fade = Tween::Fade(_contentCanvasGroup, 1, _showDurationSeconds).Eased(Ease::OutCubic);
    auto slide =
        Tween::AnchoredMoveX(_contentContainer, 0, _showDurationSeconds).Eased({Ease::OutBack, _showOvershoot});
    co_await WhenAll(fade.Done(token), slide.Done(token));
}

// Moves the page back a little, then away.
Task<> ExitRoundConfirmationPopupView::HideContentAsync(CancellationToken token) {
    if (_isDefaultContent) {
        co_return;
    }
    // With the default distance of 500, the page goes to 30 in 0.1 seconds, then to -500 in 0.25
    // seconds while it fades.
    co_await Sequence()
        .Append(Tween::AnchoredMoveX(_contentContainer, _slideDistance * 0.06f, _hideDurationSeconds * 0.4)
                    .Eased(Ease::OutQuad))
        .Append(Tween::AnchoredMoveX(_contentContainer, -_slideDistance, _hideDurationSeconds).Eased(Ease::InCubic))
        .Join(Tween::Fade(_contentCanvasGroup, 0, _hideDurationSeconds).Eased(Ease::InCubic))
        .LinkTo(this)
        .Done(token);
}

Task<bool> ExitRoundConfirmationPopupView::WaitForChoiceAsync(CancellationToken token) {
    CancellationSource clicks(token);
    const auto first =
        co_await WhenAny(_confirmButton->NextClick(clicks.Token()), _cancelButton->NextClick(clicks.Token()));
    // Cancelling the outer token also cancels the waits for clicks, and their end must not pass
    // for a choice.
    token.ThrowIfCancelled();
    // Ends the wait for the other button, so that it doesn't linger into the next page.
    clicks.Cancel();
    co_return first == 0;
}

}  // namespace Kavo::Features::ExitRoundConfirmation

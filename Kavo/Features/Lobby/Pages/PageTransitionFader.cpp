/*
 * Fades an overlay in and out by running one tween at a time on its canvas group. Both directions
 * end in FadeAsync, which replaces the tween that is still running.
 */
#include "Kavo/Features/Lobby/Pages/PageTransitionFader.h"

namespace Kavo::Features::Lobby {

COMPONENT(PageTransitionFader);

Task<> PageTransitionFader::CoverAsync(CancellationToken token) {
    Owner().MoveToTop();
    return FadeAsync(1, std::move(token));
}

Task<> PageTransitionFader::FadeAsync(float alpha, CancellationToken token) {
    // Killing the old tween sets its final alpha at once, so a reveal that interrupts a cover
    // starts from 1.
    _fadeTween.Kill();
    Owner().SetActive(true);
    _canvasGroup->BlocksRaycasts = alpha > 0;
    _fadeTween = Tween::Fade(_canvasGroup, alpha, _fadeDurationSeconds)
                     .Eased(Ease::Linear)
                     .OnKill([group = _canvasGroup, alpha] {
                         // The group may have been destroyed before the tween is killed.
                         if (group) {
                             group->Alpha = alpha;
                         }
                     });
    co_await _fadeTween.Done(token);
}

}  // namespace Kavo::Features::Lobby

/*
 * Shows and fades the dark image through its alpha. Showing it and starting a fade both kill the
 * former tween, so that two never pull at the alpha together.
 */
#include "Kavo/Core/Presentation/SpotlightSystem/SpotlightOverlayView.h"

namespace Kavo::Core {

COMPONENT(SpotlightOverlayView);

void SpotlightOverlayView::Show(float alpha) {
    _fade.Kill();
    _backgroundImage->Colour.A = alpha;
    Owner().SetActive(true);
}

Task<> SpotlightOverlayView::FadeInAsync(float alpha, float seconds, Ease ease, CancellationToken token) {
    // Switches the object on and starts from fully clear, even if an earlier fade had stopped
    // halfway.
    Show(0);
    return FadeAsync(alpha, seconds, ease, std::move(token));
}

Task<> SpotlightOverlayView::FadeOutAsync(float seconds, Ease ease, CancellationToken token) {
    // Sets no starting alpha, so a fade-in that is cut short fades out from where it was.
    return FadeAsync(0, seconds, ease, std::move(token));
}

Task<> SpotlightOverlayView::FadeAsync(float alpha, float seconds, Ease ease, CancellationToken token) {
    _fade.Kill();
    _fade = Tween::Fade(_backgroundImage, alpha, seconds).Eased(ease);
    return _fade.Done(std::move(token));
}

void SpotlightOverlayView::SetRaycasterEnabled(bool isEnabled) {
    if (auto raycaster = Get<CanvasRaycaster>()) {
        raycaster->SetEnabled(isEnabled);
    }
}

}  // namespace Kavo::Core

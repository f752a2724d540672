/*
 * Drives one graphic through a single tween slot: a change of visibility first kills the tween in
 * `_fade`, then sets the alpha, the activity and the catching of taps. Created() has to come
 * first, because it makes the graphic that the other methods dereference.
 */
#include "Kavo/Core/Presentation/PopupOverlay.h"

#include "Engine/Assets/Template.h"

namespace Kavo::Core {

void PopupOverlay::Created() {
    _graphic = Instantiate(Resources::Load<Template<Graphic>>("PopupOverlay"), _placeholder->PopupsContainer.Get());
    Hide();
}

Task<> PopupOverlay::FadeInAsync(float alpha, float seconds, bool isOnTop, CancellationToken token) {
    // Starts from alpha 0 even if the graphic is half faded, and kills the old tween before the
    // new one takes its slot.
    ShowInstant(0, isOnTop);
    _fade = Tween::Fade(_graphic, alpha, seconds).Eased(Ease::Linear);
    return _fade.Done(std::move(token));
}

Task<> PopupOverlay::FadeOutAsync(float seconds, CancellationToken token) {
    if (!_graphic->Owner().IsActiveSelf()) {
        co_return;
    }
    StopFade();
    auto fade = _fade = Tween::Fade(_graphic, 0, seconds).Eased(Ease::Linear);
    co_await fade.Done(std::move(token));
    // A newer call may have replaced or emptied `_fade` during the wait, and hiding now would undo
    // it.
    if (_fade == fade) {
        Hide();
    }
}

void PopupOverlay::ShowInstant(float alpha, bool isOnTop) {
    StopFade();
    _graphic->RaycastTarget = true;
    _graphic->Colour.A = alpha;
    _graphic->Owner().SetActive(true);
    if (isOnTop) {
        _graphic->Owner().MoveToTop();
    }
}

void PopupOverlay::Disable() {
    StopFade();
    _graphic->Owner().SetActive(false);
}

void PopupOverlay::Hide() {
    Disable();
    _graphic->RaycastTarget = false;
    _graphic->Colour.A = 0;
}

void PopupOverlay::Dispose() {
    StopFade();
    if (_graphic) {
        Destroy(&_graphic->Owner());
    }
}

}  // namespace Kavo::Core

#include "Kavo/Core/Presentation/PopupOverlay.h"

#include "Engine/Assets/Template.h"

namespace Kavo::Core {

void PopupOverlay::Created() {
    _image = Instantiate(Resources::Load<Template<Image>>("PopupOverlay"), _placeholder->PopupsContainer.Get());
    Hide();
}

Task<> PopupOverlay::FadeInAsync(float alpha, float seconds, bool isOnTop, CancellationToken token) {
    ShowInstant(0, isOnTop);
    _fade = Tween::Fade(_image, alpha, seconds).Eased(Ease::Linear);
    return _fade.Done(std::move(token));
}

Task<> PopupOverlay::FadeOutAsync(float seconds, CancellationToken token) {
    if (!_image->Owner().IsActiveSelf()) {
        co_return;
    }
    StopFade();
    auto fade = _fade = Tween::Fade(_image, 0, seconds).Eased(Ease::Linear);
    co_await fade.Done(std::move(token));
    if (_fade == fade) {
        Hide();
    }
}

void PopupOverlay::ShowInstant(float alpha, bool isOnTop) {
    StopFade();
    _image->RaycastTarget = true;
    _image->Colour = {0, 0, 0, alpha};
    _image->Owner().SetActive(true);
    if (isOnTop) {
        _image->Owner().MoveToTop();
    }
}

void PopupOverlay::Disable() {
    StopFade();
    _image->Owner().SetActive(false);
}

void PopupOverlay::Hide() {
    Disable();
    _image->RaycastTarget = false;
    _image->Colour = {0, 0, 0, 0};
}

void PopupOverlay::Dispose() {
    StopFade();
    if (_image) {
        Destroy(&_image->Owner());
    }
}

}  // namespace Kavo::Core

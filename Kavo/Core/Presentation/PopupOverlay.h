#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/UI/Graphic.h"

#include "Kavo/Core/UI/UIPlaceholder.h"

namespace Kavo::Core {

// A dark layer over the screen that catches taps while it is shown. A newer call wins over a fade that still runs.
class IPopupOverlay {
public:
    virtual ~IPopupOverlay() = default;
    // Begins transparent. With `isOnTop`, the layer lies over all popups that are there.
    virtual Task<> FadeInAsync(float alpha, float seconds, bool isOnTop, CancellationToken token) = 0;
    virtual Task<> FadeOutAsync(float seconds, CancellationToken token) = 0;
    virtual void ShowInstant(float alpha, bool isOnTop) = 0;
    // Switches the layer off, but keeps its alpha.
    virtual void Disable() = 0;
    virtual void Hide() = 0;
    virtual void Dispose() = 0;
};

class PopupOverlay final : public Object, public IPopupOverlay {
public:
    explicit PopupOverlay(Ref<UIPlaceholder> placeholder) : _placeholder(std::move(placeholder)) {}

    Task<> FadeInAsync(float alpha, float seconds, bool isOnTop, CancellationToken token) override;
    Task<> FadeOutAsync(float seconds, CancellationToken token) override;
    void ShowInstant(float alpha, bool isOnTop) override;
    void Disable() override;
    void Hide() override;
    void Dispose() override;

    void Created() override;

private:
    void StopFade() { std::exchange(_fade, {}).Kill(); }

    Ref<UIPlaceholder> _placeholder;
    Handle<Graphic> _graphic;
    Tween _fade;
};

}  // namespace Kavo::Core

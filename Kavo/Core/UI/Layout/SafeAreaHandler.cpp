/*
 * Moves the anchors of its rectangle inwards by as much as the safe area cuts off from it.
 * LateUpdate() compares the area with the last one applied and calls Apply() on a difference, or
 * when enabling or a change of the rectangle has asked for it.
 */
#include "Kavo/Core/UI/Layout/SafeAreaHandler.h"

#include "Engine/Host/Device.h"

#include "Kavo/Core/UI/ScreenRect.h"

namespace Kavo::Core {

COMPONENT(SafeAreaHandler);

// In pixels: what a safe area must change by, and what an inset must exceed.
static constexpr float Epsilon = 0.1f;
static constexpr float OverhangThreshold = 0.5f;

void SafeAreaHandler::OnEnabled() {
    Component::OnEnabled();
    _needsUpdate = true;
}

void SafeAreaHandler::LateUpdate() {
    auto safe = Device().SafeArea();
    auto differs = [](float a, float b) { return std::abs(a - b) > Epsilon; };
    if (_needsUpdate || differs(safe.X, _lastSafeArea.X) || differs(safe.Y, _lastSafeArea.Y) ||
        differs(safe.Width, _lastSafeArea.Width) || differs(safe.Height, _lastSafeArea.Height)) {
        Apply(safe);
        // Apply() changes the rectangle itself, which must not cause another update.
        _needsUpdate = false;
    }
}

void SafeAreaHandler::Apply(const Engine::Rect& safe) {
    Vector2 screen = Device().ScreenSize();
    if (screen.X < 1 || screen.Y < 1) {
        return;
    }
    _lastSafeArea = safe;
    auto& rect = OwnTransform();
    // The rectangle must fill its parent again before it is measured; otherwise the insets would
    // be taken from the already reduced one.
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsetMin({});
    rect.SetOffsetMax({});
    auto bounds = ScreenRectOf(rect);
    if (bounds.Width <= 0 || bounds.Height <= 0) {
        return;
    }
    float left = std::max(safe.X - bounds.X, 0.0f);
    float right = std::max(bounds.Right() - safe.Right(), 0.0f);
    float bottom = SafeBottom ? std::max(safe.Y - bounds.Y, 0.0f) : 0;
    float top = SafeTop ? std::max(bounds.Top() - safe.Top(), 0.0f) : 0;
    if (std::max({left, right, bottom, top}) > OverhangThreshold) {
        // Anchors are fractions of the parent: an inset of 40 in a width of 1080 gives 0.037. The
        // offsets stay 0, so the edges lie exactly on the anchors.
        rect.SetAnchors({left / bounds.Width, bottom / bounds.Height},
                        {1 - right / bounds.Width, 1 - top / bounds.Height});
    }
}

}  // namespace Kavo::Core

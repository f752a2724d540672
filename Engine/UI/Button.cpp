/*
 * Turns pointer events into a button's state and its Clicked event. Pressing, releasing, enabling
 * and disabling all run through UpdateState(), which works out the state afresh and calls
 * OnStateChanged() only when it differs. SpriteButton has no states and just raises Clicked.
 */
#include "Engine/UI/Button.h"

#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Graphic.h"
#include "Engine/UI/Running.h"
#include "Engine/UI/SpriteRenderer.h"

namespace Engine {

COMPONENT(Button);
COMPONENT(SpriteButton);

Task<> Button::NextClick(CancellationToken token) {
    // Joins the caller's token with the button's lifetime, so that either one ends the wait.
    return WaitForNext(Clicked, nullptr, CancellationSource(token, LifetimeToken()).Token());
}

bool Button::IsInteractable() const {
    return Interactable && CanvasGroup::AllowsInput(Owner());
}

void Button::OnPointerDown(const PointerEvent&) {
    _isPressed = true;
    UpdateState();
}

void Button::OnPointerUp(const PointerEvent&) {
    _isPressed = false;
    UpdateState();
}

void Button::OnPointerClick(const PointerEvent&) {
    // Asks afresh instead of reading _state, which may lag behind a changed Interactable.
    if (IsActiveAndEnabled() && IsInteractable()) {
        Clicked.Raise();
    }
}

void Button::OnStateChanged(ButtonState state) {
    auto tint = state == ButtonState::Pressed    ? PressedColour
                : state == ButtonState::Disabled ? DisabledColour
                                                 : Colour();
    for (const auto& graphic : Owner().AllInChildren<Graphic>(true)) {
        graphic->SetStateTint(tint);
    }
}

void Button::UpdateState() {
    // Disabled wins over pressed: a held button whose group gets locked turns to Disabled, and
    // back to Pressed if it is unlocked before the release.
    auto state = !IsInteractable() ? ButtonState::Disabled : _isPressed ? ButtonState::Pressed : ButtonState::Normal;
    if (std::exchange(_state, state) != state) {
        OnStateChanged(state);
    }
}

void Button::OnEnabled() {
    Component::OnEnabled();
    Running<Button>::Add(this);
    UpdateState();
}

void Button::OnDisabled() {
    Running<Button>::Remove(this);
    // Forgets the press, or the button would look pressed when it is enabled again.
    _isPressed = false;
    UpdateState();
    Component::OnDisabled();
}

Task<> SpriteButton::NextClick(CancellationToken token) {
    return WaitForNext(Clicked, nullptr, CancellationSource(token, LifetimeToken()).Token());
}

void SpriteButton::OnPointerClick(const PointerEvent&) {
    if (IsActiveAndEnabled()) {
        Clicked.Raise();
    }
}

void SpriteButton::OnCreated() {
    Component::OnCreated();
    auto sprites = Owner().All<SpriteRenderer>();
    if (sprites.empty()) {
        sprites = Owner().AllInChildren<SpriteRenderer>(true);
    }
    for (const auto& sprite : sprites) {
        sprite->RaycastTarget = true;
    }
}

}  // namespace Engine

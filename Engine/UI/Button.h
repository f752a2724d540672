#pragma once

#include "Base/Event.h"
#include "Engine/UI/PointerEvents.h"

namespace Engine {

enum class ButtonState { Normal, Pressed, Disabled };
BOOST_DESCRIBE_ENUM(ButtonState, Normal, Pressed, Disabled)

// Something to tap on a canvas: the graphics on and below its object are its surface. It takes the tap in any case, and
// raises Clicked only while it is enabled and it and the groups above are interactable. To look or act otherwise,
// derive and override what is virtual; call the base.
class Button : public Component, public IPointerDown, public IPointerUp, public IPointerClick {
public:
    bool Interactable = true;
    // Multiply the graphics on and below its object in these states.
    Engine::Colour PressedColour{0.85f, 0.85f, 0.85f, 1};
    Engine::Colour DisabledColour{0.7f, 0.7f, 0.7f, 1};

    Event<> Clicked;
    // Ends as cancelled when the button goes.
    Task<> NextClick(CancellationToken token = {});

    // Whether the button and the groups above it are interactable.
    bool IsInteractable() const;
    ButtonState State() const { return _state; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;
    // Called at once when a press changes the state. A changed Interactable is noticed in the layout stage, or by the
    // next tap.
    virtual void OnStateChanged(ButtonState state);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class Screen;
    void UpdateState();

    ButtonState _state = ButtonState::Normal;
    bool _isPressed = false;

    BOOST_DESCRIBE_CLASS(Button, (Component), (Interactable, PressedColour, DisabledColour), (), ())
};

// Makes the sprites on its object, or else those below, tappable in the world. Clicked is raised only while it is
// enabled.
class SpriteButton : public Component, public IPointerClick {
public:
    Event<> Clicked;
    Task<> NextClick(CancellationToken token = {});

    void OnPointerClick(const PointerEvent& event) override;
    void OnCreated() override;

private:
    BOOST_DESCRIBE_CLASS(SpriteButton, (Component), (), (), ())
};

}  // namespace Engine

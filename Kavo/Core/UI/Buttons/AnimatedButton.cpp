#include "Kavo/Core/UI/Buttons/AnimatedButton.h"

#include "Engine/UI/Graphic.h"

namespace Kavo::Core {

COMPONENT(AnimatedButton);

void AnimatedButton::CacheDefaults() {
    if (!_defaultScale) {
        _defaultScale.emplace(&AnimatedTransform());
    }
}

void AnimatedButton::RestoreDefaults() {
    _animation.Kill();
    _givesWay = false;
    if (_defaultScale) {
        AnimatedTransform().SetLocalScale(**_defaultScale);
    }
    SetBrightness(1);
}

void AnimatedButton::OnCreated() {
    Button::OnCreated();
    ShowState(State());
}

void AnimatedButton::OnDisabled() {
    Button::OnDisabled();
    RestoreDefaults();
}

void AnimatedButton::OnStateChanged(ButtonState state) {
    ShowState(state);
    if (Preset && state == ButtonState::Pressed) {
        CacheDefaults();
        _givesWay = true;
        Play(Preset->PressScale, Preset->BrightnessDim, Preset->PressScale.Duration);
    } else if (Preset && state == ButtonState::Normal && std::exchange(_givesWay, false)) {
        float length = Preset->ReleaseScale.Duration;
        float flash = length * Preset->BoostColorDurationPercentage;
        Play(Preset->ReleaseScale, Preset->BrightnessBoost, flash)
            .Insert(length,
                    Tween::Value(Preset->BrightnessBoost, 1, length - flash, this, &AnimatedButton::SetBrightness));
    } else {
        RestoreDefaults();
    }
}

Sequence AnimatedButton::Play(const AnimatedButtonEaseData& scale, float brightness, float seconds) {
    _animation.Kill();
    Sequence sequence;
    sequence
        .Append(Tween::Value(0, 1, scale.Duration, this,
                             [scale](AnimatedButton* self, float t) {
                                 float offset = scale.EvaluateScaled(t);
                                 self->AnimatedTransform().SetLocalScale(**self->_defaultScale +
                                                                         Vector3(offset, offset, offset));
                             })
                    .Eased(Ease::Linear))
        .Join(Tween::Value(_brightness, brightness, seconds, this, &AnimatedButton::SetBrightness))
        .Unscaled();
    _animation = sequence;
    return sequence;
}

void AnimatedButton::ShowState(ButtonState state) {
    if (state == ButtonState::Pressed && Pressed.empty()) {
        state = ButtonState::Normal;
    }
    const std::pair<const std::vector<Handle<SceneObject>>*, ButtonState> looks[] = {
        {&Default, ButtonState::Normal}, {&Pressed, ButtonState::Pressed}, {&Disabled, ButtonState::Disabled}};
    for (const auto& [objects, shown] : looks) {
        for (const auto& object : *objects) {
            object->SetActive(state == shown);
        }
    }
}

// Tints the graphics. Their own colours stay, as they belong to the view.
void AnimatedButton::SetBrightness(float brightness) {
    _brightness = brightness;
    Engine::Colour tint{brightness, brightness, brightness, 1};
    if (State() == ButtonState::Disabled && Disabled.empty()) {
        tint = tint * DisabledColour;
    } else if (State() == ButtonState::Pressed && !Preset) {
        tint = tint * PressedColour;
    }
    for (const auto& graphic : Owner().AllInChildren<Graphic>(true)) {
        graphic->SetStateTint(tint);
    }
}

}  // namespace Kavo::Core

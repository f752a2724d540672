#pragma once

#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Assets.h"
#include "Engine/UI/Button.h"

#include "Kavo/Core/UI/Buttons/AnimatedButtonSettingsHolder.h"
#include "Kavo/Core/Utility/RestingScale.h"

namespace Kavo::Core {

// A button that gives way under the finger and flashes when it is let go, with all that is drawn on and below it. It
// also shows the objects named after its state; without a preset it does only that. If it is switched off in the middle
// of a press, it looks as at rest.
class AnimatedButton : public Button {
public:
    Ref<const AnimatedButtonSettingsHolder> Preset;
    // What gives way; without one the button's own object.
    Handle<RectTransform> Moving;
    // The objects that are seen in one state only. Without any Pressed one, the Default ones stay while the button is
    // pressed.
    std::vector<Handle<SceneObject>> Default;
    std::vector<Handle<SceneObject>> Pressed;
    std::vector<Handle<SceneObject>> Disabled;

    RectTransform& AnimatedTransform() const { return Moving ? *Moving : OwnTransform(); }
    // Takes the button's RestingScale, once; otherwise the first press does. Call this before something scales the
    // button without a RestingScale.
    void CacheDefaults();
    void RestoreDefaults();

    void OnStateChanged(ButtonState state) override;
    void OnCreated() override;
    void OnDisabled() override;

private:
    // Ends what played before. `brightness` is reached after `seconds`.
    Sequence Play(const AnimatedButtonEaseData& scale, float brightness, float seconds);
    void ShowState(ButtonState state);
    void SetBrightness(float brightness);

    std::optional<RestingScale> _defaultScale;
    float _brightness = 1;
    bool _givesWay = false;
    Tween _animation;

    BOOST_DESCRIBE_CLASS(AnimatedButton, (Button), (Preset, Moving, Default, Pressed, Disabled), (), ())
};

}  // namespace Kavo::Core

#pragma once

#include "Engine/UI/Graphic.h"

namespace Kavo::Core {

// The base of what shows one number that a clip, a tween or code writes. It is shown in the same frame, and again only
// when it has changed.
class AnimatedValueBaseView : public Component {
public:
    float Progress = 0;
    bool ForceUpdate = false;  // shown every frame, changed or not

    // Back to 0, at once.
    virtual void Initialize();

    void LateUpdate() override;

protected:
    virtual void OnValueChanged(float value) = 0;

private:
    float _value = -1;

    BOOST_DESCRIBE_CLASS(AnimatedValueBaseView, (Component), (Progress, ForceUpdate), (), ())
};

// The alpha of all pictures named Faded.
class AlphaSetterView : public AnimatedValueBaseView {
public:
    std::vector<Handle<Graphic>> Faded;

private:
    void OnValueChanged(float value) override;

    BOOST_DESCRIBE_CLASS(AlphaSetterView, (AnimatedValueBaseView), (Faded), (), ())
};

}  // namespace Kavo::Core

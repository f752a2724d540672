#pragma once

#include "Engine/UI/Graphic.h"

namespace Kavo::Core {

// The base of views that show one number, Progress, which a clip, a tween or code writes. A change is shown in the same
// frame.
class AnimatedValueBaseView : public Component {
public:
    float Progress = 0;
    bool ForceUpdate = false;  // shown every frame, changed or not

    // Returns to 0 at once.
    virtual void Initialize();

    void LateUpdate() override;

protected:
    virtual void OnValueChanged(float value) = 0;

private:
    float _value = -1;

    BOOST_DESCRIBE_CLASS(AnimatedValueBaseView, (Component), (Progress, ForceUpdate), (), ())
};

// Shows its number as the alpha of all pictures named Faded.
class AlphaSetterView : public AnimatedValueBaseView {
public:
    std::vector<Handle<Graphic>> Faded;

private:
    void OnValueChanged(float value) override;

    BOOST_DESCRIBE_CLASS(AlphaSetterView, (AnimatedValueBaseView), (Faded), (), ())
};

}  // namespace Kavo::Core

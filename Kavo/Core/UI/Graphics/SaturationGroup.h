#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Greys everything that is drawn on and below its targets.
class SaturationGroup : public Component {
public:
    std::vector<Handle<SceneObject>> Target;

    // 0 is grey, 1 as it was.
    void SetSaturation(float saturation);

private:
    float _saturation = 1;

    BOOST_DESCRIBE_CLASS(SaturationGroup, (Component), (Target), (), ())
};

}  // namespace Kavo::Core

#pragma once

#include "Engine/Animation/Tween.h"

namespace Kavo::Core {

// The scale to which a thing returns, shared by all that scale it for a while: a button's press, a bump, a bounce. The
// first of them takes the present one, and it counts until the last has let go.
class RestingScale {
public:
    explicit RestingScale(const TransformOf& target);
    Vector3 operator*() const { return *_scale; }

private:
    Ref<const Vector3> _scale;
};

}  // namespace Kavo::Core

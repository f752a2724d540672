#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Engine {

// Cuts all below it to its rectangle, for the eye and for taps.
class Mask : public Component {
public:
    // Moves the sides inwards.
    float Left = 0, Right = 0, Top = 0, Bottom = 0;
    Vector2 Softness;  // fades towards the sides, inside
    float Radius = 0;  // a large one makes it round

    bool Contains(Vector2 localPoint) const;

private:
    BOOST_DESCRIBE_CLASS(Mask, (Component), (Left, Right, Top, Bottom, Softness, Radius), (), ())
};

}  // namespace Engine

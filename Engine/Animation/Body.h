#pragma once

#include "Engine/Animation/Animations.h"
#include "Engine/Scene/SceneObject.h"

namespace Engine {

// Lets its object fly as if it were thrown. Its mass is 1, it hits nothing, and it falls until it is switched off.
class Body : public Component, public Animated {
public:
    static constexpr float Gravity = 9.81f;

    float GravityScale = 1;

    // In world units a second; the turn in radians, against the clock.
    void Push(Vector2 impulse, float turn = 0);

    bool Animate() override;

private:
    Vector2 _velocity;
    float _turn = 0;
    bool _isFlying = false;

    BOOST_DESCRIBE_CLASS(Body, (Component), (GravityScale), (), ())
};

}  // namespace Engine

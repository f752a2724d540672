#pragma once

#include "Engine/UI/Camera.h"
#include "Engine/UI/SpriteRenderer.h"

namespace Kavo::Features::Saga {

enum class LocalFogMode : std::uint8_t { Linear = 1, Exponential, ExponentialSquared };
BOOST_DESCRIBE_ENUM(LocalFogMode, Linear, Exponential, ExponentialSquared)

// A box of fog in the world: the farther a sprite in it is from the camera, the more it takes the fog's colour. Of
// several boxes the one that was switched on last counts.
class LocalFogVolume : public Component {
public:
    LocalFogMode Mode = LocalFogMode::Linear;
    Engine::Colour Colour{0.5f, 0.5f, 0.5f, 1};
    // The distances from the camera at which the fog begins and is densest. Only for the mode Linear.
    float StartDistance = 0;
    float EndDistance = 300;
    float Density = 0.01f;  // for the exponential modes
    Vector3 HalfExtents{10, 5, 10};
    float EdgeFade = 2;  // in world units, inside the box

    // How strongly the fog colours what stands there, from 0 to 1.
    float AmountAt(Vector3 world, Vector3 cameraPosition) const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    BOOST_DESCRIBE_CLASS(LocalFogVolume, (Component),
                         (Mode, Colour, StartDistance, EndDistance, Density, HalfExtents, EdgeFade), (), ())
};

// Colours the sprites in the fog. Belongs on the object of the camera that sees them.
class LocalFogRenderFeature : public Component {
public:
    // The box that was switched on last, or null.
    static LocalFogVolume* ActiveVolume() { return _volumes.empty() ? nullptr : _volumes.back(); }

    void LateUpdate() override;

private:
    friend LocalFogVolume;
    static inline std::vector<LocalFogVolume*> _volumes;  // the boxes that are on, the latest at the end

    std::vector<Handle<SpriteRenderer>> _fogged;

    BOOST_DESCRIBE_CLASS(LocalFogRenderFeature, (Component), (), (), ())
};

}  // namespace Kavo::Features::Saga

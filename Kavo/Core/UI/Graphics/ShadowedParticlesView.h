#pragma once

#include "Engine/Animation/Particles.h"

namespace Kavo::Core {

class IShadowedParticlesView {
public:
    virtual ~IShadowedParticlesView() = default;
    // Ends when the last particle has gone.
    virtual Task<> PlayAsync(CancellationToken token) = 0;
};

// Particles with a shadow that repeats them one by one. Each play begins anew and looks different.
class ShadowedParticlesView : public Component, public IShadowedParticlesView {
public:
    Task<> PlayAsync(CancellationToken token) override;

private:
    Handle<Particles> _particles;
    Handle<Particles> _shadow;
    std::optional<Vector3> _shadowPosition;  // at rest

    BOOST_DESCRIBE_CLASS(ShadowedParticlesView, (Component), (), (), (_particles, _shadow))
};

}  // namespace Kavo::Core

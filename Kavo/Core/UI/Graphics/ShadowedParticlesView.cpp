/*
 * Restarts two particle systems from one shared random seed, so that they run alike, and returns a
 * task that waits for the main one.
 */
#include "Kavo/Core/UI/Graphics/ShadowedParticlesView.h"

#include "Base/Random.h"

namespace Kavo::Core {

COMPONENT(ShadowedParticlesView);

Task<> ShadowedParticlesView::PlayAsync(CancellationToken token) {
    auto& shadow = _shadow->OwnTransform();
    if (!_shadowPosition) {
        _shadowPosition = shadow.LocalPosition();
    }
    shadow.SetLocalPosition(*_shadowPosition);
    auto seed = static_cast<std::uint64_t>(Random().Next(1, std::numeric_limits<int>::max()));
    for (const auto& particles : {_shadow, _particles}) {
        particles->Stop();
        particles->Clear();
        particles->Seed = seed;
        particles->Play();
    }
    // The handle is captured by value, so the wait also ends once the particles no longer exist.
    return WaitUntil([particles = _particles] { return !particles || !particles->IsAlive(); },
                     CancellationSource(token, LifetimeToken()).Token());
}

}  // namespace Kavo::Core

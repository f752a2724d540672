/*
 * Lets effects end by themselves. A released trail stops emitting, leaves its item and is
 * destroyed after its slowest part has faded, while the other component times its own destruction
 * from Start().
 */
#include "Kavo/Core/A2BAnimation/FlyingTrail.h"

#include "Engine/Animation/Particles.h"
#include "Engine/UI/Line.h"

namespace Kavo::Core {

COMPONENT(FlyingTrail);
COMPONENT(SelfDestroyView);

void FlyingTrail::DetachAndRelease(bool shouldReleaseToRoot) {
    constexpr float GraceSeconds = 0.2f;
    // The fallback is also the shortest delay: parts that fade sooner don't shorten it.
    float delay = FallbackDestroyDelaySeconds;
    for (const auto& particles : Owner().AllInChildren<Particles>(true)) {
        particles->Stop(false);
        delay = std::max(delay, particles->MaxLifetime() + GraceSeconds);
    }
    for (const auto& trail : Owner().AllInChildren<Trail>(true)) {
        trail->Emitting = false;
        delay = std::max(delay, trail->Lifetime + GraceSeconds);
    }
    auto* item = Owner().Parent();
    // Keeps the world position, so what is still fading doesn't jump. Without a parent to leave,
    // the trail goes to the root.
    Owner().SetParent(shouldReleaseToRoot || !item ? nullptr : item->Parent(), Keep::World);
    Destroy(&Owner(), delay);
}

void SelfDestroyView::Start() {
    Component::Start();
    // A duration that is set wins even if it is 0; the particles are then not asked.
    float duration = DurationSeconds.value_or(0);
    if (!DurationSeconds) {
        for (const auto& particles : Owner().AllInChildren<Particles>(true)) {
            duration = std::max(duration, particles->MaxLifetime());
        }
    }
    Destroy(&Owner(), duration + PostDelaySeconds);
}

}  // namespace Kavo::Core

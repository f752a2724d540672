#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// What a flying item leaves behind. It outlives the item, until the last of it has faded.
class FlyingTrail : public Component {
public:
    float FallbackDestroyDelaySeconds = 1.5f;

    // Moves the trail to the root of the scene, or to the item's parent, and destroys it once it has faded.
    void DetachAndRelease(bool shouldReleaseToRoot);
    Task<> WaitUntilDestroyedAsync() { return UntilCancelled(LifetimeToken()); }

private:
    BOOST_DESCRIBE_CLASS(FlyingTrail, (Component), (FallbackDestroyDelaySeconds), (), ())
};

// An effect that destroys itself when its particles are gone: after the longest of their lifetimes, or after
// DurationSeconds if that is set.
class SelfDestroyView : public Component {
public:
    std::optional<float> DurationSeconds;
    float PostDelaySeconds = 0;

    void Start() override;

private:
    BOOST_DESCRIBE_CLASS(SelfDestroyView, (Component), (DurationSeconds, PostDelaySeconds), (), ())
};

}  // namespace Kavo::Core

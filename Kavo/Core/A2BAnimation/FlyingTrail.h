#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// What a flying item leaves behind. It outlives the item, until the last of it has faded.
class FlyingTrail : public Component {
public:
    float FallbackDestroyDelaySeconds = 1.5f;

    // Lets go of the item: to the root of the scene, or to the item's parent.
    void DetachAndRelease(bool shouldReleaseToRoot);
    Task<> WaitUntilDestroyedAsync() { return UntilCancelled(LifetimeToken()); }

private:
    BOOST_DESCRIBE_CLASS(FlyingTrail, (Component), (FallbackDestroyDelaySeconds), (), ())
};

// An effect that goes when its particles have: the longest of their lives after it was first seen, or DurationSeconds
// where that is set.
class SelfDestroyView : public Component {
public:
    std::optional<float> DurationSeconds;
    float PostDelaySeconds = 0;

    void Start() override;

private:
    BOOST_DESCRIBE_CLASS(SelfDestroyView, (Component), (DurationSeconds, PostDelaySeconds), (), ())
};

}  // namespace Kavo::Core

#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// The hand that shows where to tap. It goes on tapping until it is hidden, and does not follow a target that moves. The
// target may be any component of the object to tap. A newer call wins over one that still runs.
class IPointingFinger {
public:
    virtual ~IPointingFinger() = default;
    virtual void Show(const Handle<Component>& target) = 0;
    // Cancelling hides the hand.
    virtual Task<> ShowAsync(Handle<Component> target, CancellationToken token) = 0;
    virtual void Hide() = 0;
    virtual Task<> HideAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Core

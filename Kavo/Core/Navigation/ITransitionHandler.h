#pragma once

#include "Kavo/Core/Navigation/TransitionAnimations.h"

namespace Kavo::Core {

// Covers and uncovers the screen for some transitions. The first registered one that can handle a transition gets it.
class ITransitionHandler {
public:
    virtual ~ITransitionHandler() = default;
    virtual bool CanHandle(const TransitionShowAnimation& animation) const = 0;
    virtual Task<> ShowAsync(TransitionShowAnimation animation, CancellationToken token) = 0;
    virtual Task<> HideAsync(CancellationToken token) = 0;
    // Called before the handler's views are destroyed.
    virtual void Reset() = 0;
};

}  // namespace Kavo::Core

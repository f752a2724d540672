#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// How a view builds itself up and goes away.
class BaseConstructAnimator : public Component {
public:
    virtual Task<> PlayConstructAsync(CancellationToken token) = 0;
    virtual Task<> PlayDeconstructAsync(CancellationToken token) = 0;
};

}  // namespace Kavo::Core

#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// How something answers to what flies onto it: coins on a balance, stars on a button. Who lets them fly calls it.
class A2bReactionAnimatorBase : public Component {
public:
    // For each one that lands; a newer one begins anew.
    virtual Task<> PlayOnItemCompleteAnimationAsync(CancellationToken) { return ReadyTask(); }
    // After the last one.
    virtual Task<> PlayOnAllItemsCompleteAnimationAsync(CancellationToken) { return ReadyTask(); }

private:
    BOOST_DESCRIBE_CLASS(A2bReactionAnimatorBase, (Component), (), (), ())
};

}  // namespace Kavo::Core

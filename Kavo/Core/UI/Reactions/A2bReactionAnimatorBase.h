#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// How a target reacts to items that fly onto it: coins on a balance, stars on a button. The code that lets them fly
// calls this.
class A2bReactionAnimatorBase : public Component {
public:
    // Called for each item that lands; a newer call begins anew.
    virtual Task<> PlayOnItemCompleteAnimationAsync(CancellationToken) { return ReadyTask(); }
    // Called after the last item.
    virtual Task<> PlayOnAllItemsCompleteAnimationAsync(CancellationToken) { return ReadyTask(); }

private:
    BOOST_DESCRIBE_CLASS(A2bReactionAnimatorBase, (Component), (), (), ())
};

}  // namespace Kavo::Core

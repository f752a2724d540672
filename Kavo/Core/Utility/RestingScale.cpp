/*
 * Keeps the shared scale findable on the object itself, in a component that holds it weakly. It
 * expires with the last RestingScale, and the next one made takes the scale of that moment.
 */
#include "Kavo/Core/Utility/RestingScale.h"

namespace Kavo::Core {

namespace {

class RestingScaleKeeper : public Component {
public:
    Weak<const Vector3> Scale;
};

}  // namespace

RestingScale::RestingScale(const TransformOf& target) {
    const Handle<RectTransform>& transform = target;
    auto keeper = transform->Get<RestingScaleKeeper>();
    if (!keeper) {
        keeper = transform->Owner().Add<RestingScaleKeeper>();
    }
    _scale = keeper->Scale.lock();
    if (!_scale) {
        keeper->Scale = _scale = std::make_shared<const Vector3>(transform->LocalScale());
    }
}

}  // namespace Kavo::Core

#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// The depth, before the UI camera, of things that fly over the interface and cast shadows on it.
class ShadowCameraView : public Component {
public:
    const Handle<SceneObject>& CenterPoint() const { return _center; }
    float ZDepth() const { return _center->OwnTransform().LocalPosition().Z; }

private:
    Handle<SceneObject> _center;

    BOOST_DESCRIBE_CLASS(ShadowCameraView, (Component), (), (), (_center))
};

}  // namespace Kavo::Core

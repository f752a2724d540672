#pragma once

#include "Engine/UI/Camera.h"

namespace Kavo::Core {

// Draws objects for one frame before they are needed, so that their pictures are at hand when it counts.
class PrewarmObjects : public Component {
public:
    float DistanceFromCamera = 10;

    void Add(const Handle<SceneObject>& object);
    void Remove(const Handle<SceneObject>& object) { std::erase(_objects, object); }
    void Clear() { _objects.clear(); }

    // Afterwards every object is back in its place and as active as before, and none is left in here.
    Task<> PrewarmAsync(Handle<Camera> camera, CancellationToken token);

private:
    std::vector<Handle<SceneObject>> _objects;

    BOOST_DESCRIBE_CLASS(PrewarmObjects, (Component), (DistanceFromCamera), (), ())
};

}  // namespace Kavo::Core

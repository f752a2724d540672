#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Keeps everything below its object on the object's layer, also what comes later.
class LayerPropagator : public Component {
public:
    static void AddTo(SceneObject& root);
    // Removes this component from the object and everything below. The objects keep their layers.
    static void RemoveFromHierarchy(SceneObject& root);

    void OnEnabled() override;
    void OnChildrenChanged() override { Propagate(); }

private:
    void Propagate();

    BOOST_DESCRIBE_CLASS(LayerPropagator, (Component), (), (), ())
};

}  // namespace Kavo::Core

#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Core {

// Keeps everything below its object on the object's layer, also what comes later.
class LayerPropagator : public Component {
public:
    static void AddTo(SceneObject& root);
    // From the object and everything below it. The layers stay.
    static void RemoveFromHierarchy(SceneObject& root);

    void OnEnabled() override;
    void OnChildrenChanged() override { Propagate(); }

private:
    void Propagate();

    BOOST_DESCRIBE_CLASS(LayerPropagator, (Component), (), (), ())
};

}  // namespace Kavo::Core

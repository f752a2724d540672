/*
 * Hands an object's layer down level by level: each child takes the layer and a propagator of its
 * own, which serves the child's children once it is enabled.
 */
#include "Kavo/Core/Utility/LayerPropagator.h"

namespace Kavo::Core {

COMPONENT(LayerPropagator);

void LayerPropagator::AddTo(SceneObject& root) {
    if (!root.Get<LayerPropagator>()) {
        root.Add<LayerPropagator>();
    }
}

void LayerPropagator::RemoveFromHierarchy(SceneObject& root) {
    for (const auto& propagator : root.AllInChildren<LayerPropagator>(true)) {
        propagator->Owner().Remove(propagator);
    }
}

void LayerPropagator::OnEnabled() {
    Component::OnEnabled();
    Propagate();
}

void LayerPropagator::Propagate() {
    for (const auto& child : Owner().Children()) {
        // The layer comes first, because the propagator added next passes on whatever layer the
        // child has when it is enabled.
        child->SetLayer(Owner().Layer());
        AddTo(*child);
    }
}

}  // namespace Kavo::Core

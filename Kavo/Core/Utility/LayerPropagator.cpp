#include "Kavo/Core/Utility/LayerPropagator.h"

namespace Kavo::Core {

COMPONENT(LayerPropagator);

void LayerPropagator::AddTo(SceneObject& root) {
    if (auto present = root.Get<LayerPropagator>()) {
        present->SetEnabled(true);
    } else {
        root.Add<LayerPropagator>();
    }
}

void LayerPropagator::RemoveFromHierarchy(SceneObject& root) {
    // Components stay with their object; switched off, it does nothing.
    for (const auto& propagator : root.AllInChildren<LayerPropagator>(true)) {
        propagator->SetEnabled(false);
    }
}

void LayerPropagator::OnEnabled() {
    Component::OnEnabled();
    Propagate();
}

void LayerPropagator::Propagate() {
    for (const auto& child : Owner().Children()) {
        child->SetLayer(Owner().Layer());
        AddTo(*child);
    }
}

}  // namespace Kavo::Core

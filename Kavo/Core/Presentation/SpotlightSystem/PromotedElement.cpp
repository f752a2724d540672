/*
 * Lifts one object by changing its layers, canvas and parent, and undoes that. Each step notes the
 * old state just before changing it, and Restore() goes by those notes, so a step that was not
 * taken is not undone. Call each lifting step at most once per element: a second call would note
 * the lifted state as the old one.
 */
#include "Kavo/Core/Presentation/SpotlightSystem/PromotedElement.h"

#include "Kavo/Core/Utility/LayerPropagator.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Core {

static void NoteLayers(SceneObject& object, std::vector<std::pair<Handle<SceneObject>, int>>& layers) {
    layers.emplace_back(&object, object.Layer());
    for (const auto& child : object.Children()) {
        NoteLayers(*child, layers);
    }
}

void PromotedElement::MoveToLayer(int layer) {
    // An unknown layer comes as a negative index. The list of layers then stays empty, which tells
    // Restore() to leave the layers alone.
    if (layer >= 0) {
        NoteLayers(*_root, _layers);
        SetLayerRecursively(*_root, layer);
        LayerPropagator::AddTo(*_root);
    }
}

void PromotedElement::RaiseCanvas() {
    _canvas = _root->Get<Canvas>();
    // Decides what Restore() does later: a canvas that was there gets its old sorting back, one
    // added here is removed.
    _isOwnCanvas = static_cast<bool>(_canvas);
    if (!_canvas) {
        _canvas = _root->Add<Canvas>();
    }
    _overrodeSorting = std::exchange(_canvas->OverrideSorting, true);
    // For a canvas with order 1, _sortingOrder becomes 1 and the canvas draws at 4 until Restore()
    // writes the 1 back.
    _sortingOrder = std::exchange(_canvas->SortingOrder, SortingOrder);
    if (!_root->Get<CanvasRaycaster>()) {
        _addedRaycaster = _root->Add<CanvasRaycaster>();
    }
}

void PromotedElement::MoveBelow(SceneObject& parent) {
    // No place is noted here, so Restore() will not move the object either.
    if (_root->Parent() == &parent) {
        return;
    }
    auto& transform = _root->OwnTransform();
    _place = {_root->Parent(),       _root->SiblingIndex(), transform.AnchorMin(),          transform.AnchorMax(),
              transform.Pivot(),     transform.SizeDelta(), transform.AnchoredPosition3D(), transform.LocalRotation(),
              transform.LocalScale()};
    // Read before the parent changes, because with stretching anchors the size follows from the
    // parent.
    auto size = transform.Size();
    _root->SetParent(&parent, Keep::World);
    // The object's anchors would stretch it with the new parent.
    transform.SetSize(size);
}

void PromotedElement::Restore() {
    if (_root && _place) {
        RestorePlace();
    }
    if (_root && !_layers.empty()) {
        LayerPropagator::RemoveFromHierarchy(*_root);
        RestoreLayers();
    }
    if (_addedRaycaster) {
        _root->Remove(_addedRaycaster);
    }
    if (_canvas && _isOwnCanvas) {
        _canvas->OverrideSorting = _overrodeSorting;
        _canvas->SortingOrder = _sortingOrder;
    } else if (_canvas) {
        _root->Remove(_canvas);
    }
}

void PromotedElement::RestorePlace() {
    if (!_place->Parent) {
        // The object would have been destroyed with its parent.
        Destroy(_root);
        return;
    }
    // The parent comes first, because the sibling index counts among its children. Anchors and
    // pivot come before the size and position that are measured from them.
    _root->SetParent(_place->Parent.Get(), Keep::Local);
    _root->SetSiblingIndex(_place->SiblingIndex);
    auto& transform = _root->OwnTransform();
    transform.SetAnchors(_place->AnchorMin, _place->AnchorMax);
    transform.SetPivot(_place->Pivot);
    transform.SetSizeDelta(_place->SizeDelta);
    transform.SetAnchoredPosition3D(_place->AnchoredPosition);
    transform.SetLocalRotation(_place->Rotation);
    transform.SetLocalScale(_place->Scale);
}

void PromotedElement::RestoreLayers() {
    std::map<const SceneObject*, int> layers;
    for (const auto& [object, layer] : _layers) {
        if (object) {
            object->SetLayer(layer);
            layers.emplace(object.Get(), layer);
        }
    }
    // Objects that were added meanwhile take the layer of their parent.
    auto restore = [&](auto& self, SceneObject& object) -> void {
        // Works from the top down, so that a parent has its final layer before a new child copies
        // it. If an object back on layer 0 was given a child while lifted, the child gets 0 too.
        for (const auto& child : object.Children()) {
            if (!layers.contains(child.get())) {
                child->SetLayer(object.Layer());
            }
            self(self, *child);
        }
    };
    restore(restore, *_root);
}

}  // namespace Kavo::Core

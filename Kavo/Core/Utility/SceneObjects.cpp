/*
 * Small helpers that place, layer and clear scene objects, each in one pass over what it is given.
 */
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Core {

void SetLayerRecursively(SceneObject& object, int layer) {
    object.SetLayer(layer);
    for (const auto& child : object.Children()) {
        SetLayerRecursively(*child, layer);
    }
}

void DestroyAllChildren(const SceneObject& object) {
    // Goes through a copy, so that the loop holds even if Destroy changes the list.
    for (const auto& child : std::vector(object.Children())) {
        Destroy(child.get());
    }
}

void ResetLocalTransformation(Transform& transform) {
    transform.SetLocalPosition({});
    transform.SetLocalRotation({});
    transform.SetLocalScale(1);
}

void StretchToParent(RectTransform& rect) {
    rect.SetAnchors({0, 0}, {1, 1});
    rect.SetOffsetMin({});
    rect.SetOffsetMax({});
}

void MatchWorldRect(RectTransform& target, const RectTransform& source) {
    const auto* parent = target.Owner().Parent();
    if (!parent) {
        return;
    }
    // Corners 0 and 2 lie opposite each other, which is enough if the source isn't turned against
    // the target's parent.
    const auto corners = source.WorldCorners();
    const auto bottomLeft = parent->OwnTransform().ToLocal(corners[0]);
    const auto topRight = parent->OwnTransform().ToLocal(corners[2]);
    target.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    target.SetPivot({0.5f, 0.5f});
    // Anchors and pivot are in the middle, so the position counts from the parent's centre, not
    // from its origin, and the size delta is the full size.
    target.SetAnchoredPosition(((bottomLeft + topRight) / 2).Xy() - parent->OwnTransform().Rect().Centre());
    target.SetSizeDelta((topRight - bottomLeft).Xy());
    target.SetLocalRotation({});
    target.SetLocalScale(1);
}

}  // namespace Kavo::Core

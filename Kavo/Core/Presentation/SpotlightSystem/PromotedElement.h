#pragma once

#include "Engine/UI/Canvas.h"

namespace Kavo::Core {

// An object that is lifted above the spotlight's dark, and all that it was before. Restore the newest one first: an
// earlier one may be its parent or its neighbour.
class PromotedElement {
public:
    // Draws above the overlay.
    static constexpr int SortingOrder = 4;

    PromotedElement(SceneObject& root, bool isInWorld) : _root(&root), _isInWorld(isInWorld) {}

    const Handle<SceneObject>& Root() const { return _root; }
    bool IsInWorld() const { return _isInWorld; }

    // Moves the object with all below it, also what is added later. Nothing happens for an unknown layer.
    void MoveToLayer(int layer);
    // Gives the object a canvas and a raycaster of its own.
    void RaiseCanvas();
    // The object stays where it is on the screen.
    void MoveBelow(SceneObject& parent);

    // Puts the object back as it was. What has been destroyed meanwhile is left out.
    void Restore();

private:
    struct Place {
        Handle<SceneObject> Parent;
        std::size_t SiblingIndex;
        Vector2 AnchorMin;
        Vector2 AnchorMax;
        Vector2 Pivot;
        Vector2 SizeDelta;
        Vector3 AnchoredPosition;
        Quaternion Rotation;
        Vector3 Scale;
    };

    void RestorePlace();
    void RestoreLayers();

    Handle<SceneObject> _root;
    bool _isInWorld;
    std::vector<std::pair<Handle<SceneObject>, int>> _layers;
    Handle<Canvas> _canvas;
    bool _isOwnCanvas = false;
    bool _overrodeSorting = false;
    int _sortingOrder = 0;
    Handle<CanvasRaycaster> _addedRaycaster;
    std::optional<Place> _place;
};

}  // namespace Kavo::Core

#pragma once

#include "Engine/Scene/SceneObject.h"

// What views do to scene objects again and again.
namespace Kavo::Core {

// Sets the layer of the object and everything below it.
void SetLayerRecursively(SceneObject& object, int layer);
void DestroyAllChildren(const SceneObject& object);
// Gives the object the place, the direction and the scale of its parent.
void ResetLocalTransformation(Transform& transform);
// Makes the rectangle cover its parent.
void StretchToParent(RectTransform& rect);
// Makes `target` cover `source`, wherever the two are in the scene.
void MatchWorldRect(RectTransform& target, const RectTransform& source);

}  // namespace Kavo::Core

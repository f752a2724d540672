#pragma once

#include "Engine/Scene/SceneObject.h"

// What views do to scene objects again and again.
namespace Kavo::Core {

// On the object and everything below it.
void SetLayerRecursively(SceneObject& object, int layer);
void DestroyAllChildren(const SceneObject& object);
// To its parent's place, size and direction.
void ResetLocalTransformation(Transform& transform);
// Covers its parent.
void StretchToParent(RectTransform& rect);
// Covers `source`, wherever the two are in the scene.
void MatchWorldRect(RectTransform& target, const RectTransform& source);

}  // namespace Kavo::Core

#pragma once

#include "Engine/Assets/Template.h"
#include "Kavo/Core/A2BAnimation/A2BAnimationBase.h"
#include "Kavo/Core/A2BAnimation/Flying2DObject.h"

namespace Kavo::Core {

// Pictures that fly over the interface.
class A2B2DAnimation final : public A2BAnimationBase<A2B2DAnimation, IFlying2DObject> {
public:
    A2B2DAnimation& WithPrefab(Template<Flying2DObject> prefab, Handle<SceneObject> parent);

private:
    void ValidateSpecificFields() const override;
    Handle<SceneObject> InstantiateFlyingObject() override;
    void InitializeFlyingObject(SceneObject& item, Vector2 start) override;
    void UpdateFlyingObjectPosition(SceneObject& item, Vector2 position) override;
    void HideFlyingObject(SceneObject& item) override;

    Template<Flying2DObject> _prefab;
    Handle<SceneObject> _parent;
};

}  // namespace Kavo::Core

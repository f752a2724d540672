#pragma once

#include "Engine/UI/SpriteRenderer.h"

namespace Kavo::Core {

// Draws the shadows that flying items cast on the interface: those of all sprites on the layer UIShadows, but not of
// trails. Put it on a canvas that the UI camera sees, above what the shadows fall on.
class UiShadowView : public Graphic {
public:
    UiShadowView() {
        RaycastTarget = false;
        Colour = {0.1f, 0.05f, 0.2f, 0.3f};
    }

    Vector2 Offset{0.1f, -0.2f};  // from the sprite, in world units

    void Draw(Painter& painter, const Placement& placement) override;

private:
    static void Collect(const SceneObject& object, std::vector<SpriteRenderer*>& sprites);

    std::vector<SpriteRenderer*> _sprites;  // valid until the scene changes
    std::uint64_t _seenChanges = 0;

    BOOST_DESCRIBE_CLASS(UiShadowView, (Graphic), (Offset), (), ())
};

}  // namespace Kavo::Core

/*
 * Draws flat, tinted copies of the sprites on the shadow layer, moved by an offset. Draw() reuses
 * a list of sprites and has Collect() walk the scene again only when the scene's change count
 * differs.
 */
#include "Kavo/Core/A2BAnimation/UiShadowView.h"

#include "Engine/Drawing/Painter.h"
#include "Engine/Scene/Layers.h"
#include "Engine/Scene/Scene.h"
#include "Engine/UI/Line.h"
#include "Engine/UI/Running.h"

namespace Kavo::Core {

COMPONENT(UiShadowView);

void UiShadowView::Collect(const SceneObject& object, std::vector<SpriteRenderer*>& sprites) {
    if (!object.IsActiveInHierarchy()) {
        return;
    }
    // The layer decides only about this object. Its children are visited in any case, so a sprite
    // may lie below objects on other layers.
    if (object.Layer() == Layers::Index("UIShadows")) {
        for (const auto& component : object.Components()) {
            if (KindOf(*component) == ComponentKind::Sprite && component->IsActiveAndEnabled() &&
                !dynamic_cast<Line*>(component.get())) {
                sprites.push_back(static_cast<SpriteRenderer*>(component.get()));
            }
        }
    }
    for (const auto& child : object.Children()) {
        Collect(*child, sprites);
    }
}

void UiShadowView::Draw(Painter& painter, const Placement& placement) {
    const auto& scene = Scene::Current();
    // The list holds plain pointers, so it must be rebuilt before use whenever the scene has
    // changed.
    if (_seenChanges != scene.Changes()) {
        _seenChanges = scene.Changes();
        _sprites.clear();
        for (const auto& root : scene.Roots()) {
            Collect(*root, _sprites);
        }
    }
    // Read from right to left: a point in world space is moved by the offset, then taken into this
    // view's space, then to the screen.
    const auto toScreen = placement.ToScreen * OwnTransform().WorldToLocal() * Matrix4::Compose(Offset, {}, {1, 1, 1});
    const auto tint = Tint();
    for (auto* sprite : _sprites) {
        auto look = sprite->Look;
        // The tint's opacity goes into Alpha below instead: 0.3 on a canvas at 0.5 gives 0.15.
        look.Set("_FillColor", tint.WithAlpha(1));
        sprite->Draw(painter, {.ToScreen = toScreen * sprite->OwnTransform().LocalToWorld(),
                               .Alpha = placement.Alpha * tint.A,
                               .Effects = &look});
    }
}

}  // namespace Kavo::Core

/*
 * Builds a box in world coordinates from the corners of the graphics' areas, each taken through
 * its own transform so that turned and scaled ones fit too.
 */
#include "Engine/UI/Bounds.h"

#include "Engine/UI/Graphic.h"

namespace Engine {

Bounds::Bounds(const SceneObject& root) : Min(root.OwnTransform().Position()), Max(Min) {
    bool isFirst = true;
    for (const auto& graphic : root.AllInChildren<Graphic>()) {
        auto area = graphic->Area();
        if (!graphic->IsActiveAndEnabled() || area.Width <= 0 || area.Height <= 0) {
            continue;
        }
        const auto& toWorld = graphic->OwnTransform().LocalToWorld();
        for (Vector2 corner :
             {Vector2(area.X, area.Y), {area.X, area.Top()}, {area.Right(), area.Top()}, {area.Right(), area.Y}}) {
            Vector3 point = toWorld.Point(corner);
            // The first corner replaces the object's position, which would otherwise stretch the
            // box when the graphics lie elsewhere.
            if (std::exchange(isFirst, false)) {
                Min = Max = point;
            }
            Include(point);
        }
    }
}

void Bounds::Include(Vector3 point) {
    Min = {std::min(Min.X, point.X), std::min(Min.Y, point.Y), std::min(Min.Z, point.Z)};
    Max = {std::max(Max.X, point.X), std::max(Max.Y, point.Y), std::max(Max.Z, point.Z)};
}

void Bounds::Include(const Bounds& other) {
    // Two opposite corners are enough, as each axis is widened by itself.
    Include(other.Min);
    Include(other.Max);
}

}  // namespace Engine

/*
 * Draws a band through world points and lets a trail feed that band from its object's movement.
 * Draw places two vertices beside each point and joins neighbouring pairs with triangles. Trail
 * changes only Points, adding at the back and dropping from the front, and leaves the drawing to
 * Line. Its _ends must stay in step with Points, index by index.
 */
#include "Engine/UI/Line.h"

#include "Engine/Drawing/Painter.h"
#include "Engine/Frames/FrameLoop.h"

namespace Engine {

COMPONENT(Line);
COMPONENT(Trail);

void Line::Draw(Painter& painter, const Placement& placement) {
    const auto count = Points.size();
    if (count < 2) {
        return;
    }
    std::vector<MeshPoint> mesh;
    std::vector<int> indices;
    for (std::size_t i = 0; i < count; i++) {
        const float along = static_cast<float>(i) / static_cast<float>(count - 1);
        // The direction runs from the previous point to the next, so a corner gets the mean of its
        // two sides. The end points use their only neighbour.
        const auto forwards = (Points[std::min(i + 1, count - 1)] - Points[i == 0 ? 0 : i - 1]).Xy().Normalized();
        const auto aside = Vector2(-forwards.Y, forwards.X) * (Width * WidthOverLength.At(along) / 2);
        const auto colour = Tint() * ColourOverLength.At(along);
        const int first = static_cast<int>(mesh.size());
        mesh.push_back({Points[i].Xy() + aside, colour});
        mesh.push_back({Points[i].Xy() - aside, colour});
        if (i + 1 < count) {
            indices.insert(indices.end(), {first, first + 1, first + 2, first + 1, first + 3, first + 2});
        }
    }
    // The points lie in the world, whichever way the object is turned.
    auto world = placement;
    // The mesh is flat at z = 0, so it is first moved to the object's depth. WorldToLocal then
    // cancels the object's own transform, which ToScreen would otherwise apply to world points.
    world.ToScreen = placement.ToScreen * OwnTransform().WorldToLocal() *
                     Matrix4::Compose({0, 0, OwnTransform().Position().Z}, {}, {1, 1, 1});
    painter.DrawMesh(world, mesh, indices);
}

void Trail::LateUpdate() {
    const double now = FrameLoop::Current().Scaled();
    const auto position = OwnTransform().Position();
    if (Emitting && (Points.empty() || Points.back() != position)) {
        Points.push_back(position);
        _ends.push_back(now + Lifetime);
    }
    // The binary search needs _ends in ascending order. Points that end right now go as well.
    const auto gone = std::ranges::upper_bound(_ends, now + FrameLoop::Forgiven) - _ends.begin();
    Points.erase(Points.begin(), Points.begin() + gone);
    _ends.erase(_ends.begin(), _ends.begin() + gone);
}

void Trail::OnDisabled() {
    Points.clear();
    _ends.clear();
    Line::OnDisabled();
}

}  // namespace Engine

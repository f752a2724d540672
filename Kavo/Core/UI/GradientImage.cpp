/*
 * Draws a vertical gradient as a mesh: one pair of points per colour, left and right, and two
 * triangles between neighbouring pairs.
 */
#include "Kavo/Core/UI/GradientImage.h"

#include "Engine/Drawing/Painter.h"

namespace Kavo::Core {

COMPONENT(GradientImage);

void GradientImage::SetColours(std::vector<Engine::Colour> colours) {
    if (!colours.empty()) {
        _colours = std::move(colours);
    }
}

void GradientImage::Draw(Painter& painter, const Placement& placement) {
    if (_colours.empty()) {
        return;
    }
    const auto area = Area();
    const auto tint = Tint();
    // Three colours make 2 bands. A single colour still makes 1, with both of its edges in that
    // colour.
    const int bands = std::max(static_cast<int>(_colours.size()) - 1, 1);
    std::vector<MeshPoint> points;
    std::vector<int> indices;
    for (int i = 0; i <= bands; i++) {
        const auto colour = _colours[std::min<std::size_t>(i, _colours.size() - 1)] * tint;
        const float y = area.Top() - area.Height * static_cast<float>(i) / static_cast<float>(bands);
        points.push_back({{area.X, y}, colour});
        points.push_back({{area.Right(), y}, colour});
        if (i > 0) {
            const int a = 2 * i;
            // For i = 1, a is 2: the triangles are 0, 1, 2 and 2, 1, 3.
            indices.insert(indices.end(), {a - 2, a - 1, a, a, a - 1, a + 1});
        }
    }
    painter.DrawMesh(placement, points, indices);
}

}  // namespace Kavo::Core

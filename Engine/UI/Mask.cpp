/*
 * Decides whether a point lies within the mask's inset rectangle with its rounded corners.
 */
#include "Engine/UI/Mask.h"

namespace Engine {

COMPONENT(Mask);

bool Mask::Contains(Vector2 localPoint) const {
    auto rect = OwnTransform().Rect();
    Engine::Rect inner{rect.X + Left, rect.Y + Bottom, rect.Width - Left - Right, rect.Height - Top - Bottom};
    if (!inner.Contains(localPoint)) {
        return false;
    }
    // Beyond the straight parts of the sides, the corner's circle decides.
    float radius = std::min({Radius, inner.Width / 2, inner.Height / 2});
    // In a square of 100 with radius 20, a point 45 right of and 45 above the centre is 15 beyond
    // on both axes. That is 21.2 from the corner circle's centre, so it is outside.
    Vector2 fromCentre = localPoint - inner.Centre();
    Vector2 beyond{std::max(std::abs(fromCentre.X) - (inner.Width / 2 - radius), 0.0f),
                   std::max(std::abs(fromCentre.Y) - (inner.Height / 2 - radius), 0.0f)};
    return beyond.Length() <= radius || radius <= 0;
}

}  // namespace Engine

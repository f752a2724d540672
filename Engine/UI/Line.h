#pragma once

#include "Engine/Animation/Curve.h"
#include "Engine/UI/SpriteRenderer.h"

namespace Engine {

// A band through points of the world, turned to cameras that look along z. Seen and sorted like a sprite.
class Line : public SpriteRenderer {
public:
    std::vector<Vector3> Points;
    float Width = 0.2f;  // in world units
    // The share of the width, and the colour, each along the line from the first point to the last.
    Curve WidthOverLength = Curve::Constant(1);
    Gradient ColourOverLength;

    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(Line, (SpriteRenderer), (Points, Width, WidthOverLength, ColourOverLength), (), ())
};

// What its object leaves behind where it moves. The last point is the newest. Switching it off clears it.
class Trail : public Line {
public:
    Trail() { WidthOverLength = Curve::Straight({0, 0}, {1, 1}); }

    float Lifetime = 0.3f;  // of each point, in seconds
    bool Emitting = true;   // without it, what is there fades out

    void LateUpdate() override;
    void OnDisabled() override;

private:
    std::vector<double> _ends;  // of each point

    BOOST_DESCRIBE_CLASS(Trail, (Line), (Lifetime, Emitting), (), ())
};

}  // namespace Engine

#pragma once

#include "Engine/UI/Graphic.h"

namespace Engine {

// A rounded rectangle: panels, buttons, cells. Two colours make a gradient from the top down.
class Shape : public Graphic {
public:
    std::vector<Engine::Colour> Fill{{}};  // one or two; none leaves the border alone
    float Radius = 0;                      // cut to half of the smaller side
    float Border = 0;
    Engine::Colour BorderColour;
    float Edge = 0;  // the darker band below the face, inside the rectangle
    Engine::Colour EdgeColour{0, 0, 0, 0.25f};

    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(Shape, (Graphic), (Fill, Radius, Border, BorderColour, Edge, EdgeColour), (), ())
};

// An arc along the inside of its rectangle, clockwise from the top.
class Ring : public Graphic {
public:
    float Amount = 1;  // the part that shows, from 0 to 1
    float Thickness = 10;
    Engine::Colour Ground{0, 0, 0, 0};  // of the rest

    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(Ring, (Graphic), (Amount, Thickness, Ground), (), ())
};

}  // namespace Engine

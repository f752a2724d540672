#pragma once

#include "Base/Json.h"
#include "Engine/UI/Graphic.h"

namespace Engine {

// One colour, or two from the top down. Templates write "#RRGGBB" or a list of two.
struct ShapeFill {
    Colour Top;
    std::optional<Colour> Bottom;

    ShapeFill() = default;
    ShapeFill(Colour colour) : Top(colour) {}
    ShapeFill(Colour top, Colour bottom) : Top(top), Bottom(bottom) {}
    bool operator==(const ShapeFill&) const = default;
};

// A rounded rectangle: panels, buttons, cells. A transparent fill leaves its border alone.
class Shape : public Graphic {
public:
    ShapeFill Fill;
    float Radius = 0;  // cut to half of the smaller side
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
    Engine::Colour Ground{0, 0, 0, 0};  // the colour of the rest of the ring

    void Draw(Painter& painter, const Placement& placement) override;

private:
    BOOST_DESCRIBE_CLASS(Ring, (Graphic), (Amount, Thickness, Ground), (), ())
};

}  // namespace Engine

template <>
struct Base::Json::Codec<Engine::ShapeFill> {
    static JsonValue Write(const Engine::ShapeFill& fill);
    static Engine::ShapeFill Read(const JsonValue& json);
};

/*
 * Turns the colours and sizes of shapes and rings into the styles that the painter draws, and
 * stores a fill in JSON as one colour or a list of two.
 */
#include "Engine/UI/Shape.h"

#include "Engine/Drawing/Painter.h"

namespace Engine {

COMPONENT(Shape);
COMPONENT(Ring);

void Shape::Draw(Painter& painter, const Placement& placement) {
    auto tint = Tint();
    if (tint.A <= 0) {
        return;  // there for taps only
    }
    ShapeStyle style{.Fill = Fill.Top * tint,
                     .Radius = Radius,
                     .Border = Border,
                     .BorderColour = BorderColour * tint,
                     .Edge = Edge,
                     .EdgeColour = EdgeColour * tint};
    if (Fill.Bottom) {
        style.FillBottom = *Fill.Bottom * tint;
    }
    painter.DrawShape(placement, Area(), style);
}

void Ring::Draw(Painter& painter, const Placement& placement) {
    // Ground is a colour of its own and takes only the tint of the state; Tint() would mix the
    // arc's Colour into it.
    painter.DrawRing(placement, Area(),
                     {.Amount = Amount, .Thickness = Thickness, .Fill = Tint(), .Ground = Ground * StateTint()});
}

}  // namespace Engine

namespace Base::Json {

JsonValue Codec<Engine::ShapeFill>::Write(const Engine::ShapeFill& fill) {
    auto top = ToValue(fill.Top);
    return fill.Bottom ? JsonValue{std::move(top), ToValue(*fill.Bottom)} : top;
}

Engine::ShapeFill Codec<Engine::ShapeFill>::Read(const JsonValue& json) {
    // Write makes a list only when there is a Bottom, so everything else is read as a single
    // colour.
    if (!json.is_array()) {
        return FromValue<Engine::Colour>(json);
    }
    auto [top, bottom] = FromValue<std::array<Engine::Colour, 2>>(json);
    return {top, bottom};
}

}  // namespace Base::Json

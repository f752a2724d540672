#include "Engine/UI/Shape.h"

#include "Engine/Drawing/Painter.h"

namespace Engine {

COMPONENT(Shape);
COMPONENT(Ring);

void Shape::Draw(Painter& painter, const Placement& placement) {
    auto tint = Tint();
    ShapeStyle style{.Fill = Fill.empty() ? Engine::Colour{1, 1, 1, 0} : Fill[0] * tint,
                     .Radius = Radius,
                     .Border = Border,
                     .BorderColour = BorderColour * tint,
                     .Edge = Edge,
                     .EdgeColour = EdgeColour * tint};
    if (Fill.size() > 1) {
        style.FillBottom = Fill[1] * tint;
    }
    painter.DrawShape(placement, Area(), style);
}

void Ring::Draw(Painter& painter, const Placement& placement) {
    painter.DrawRing(placement, Area(),
                     {.Amount = Amount, .Thickness = Thickness, .Fill = Tint(), .Ground = Ground * StateTint()});
}

}  // namespace Engine

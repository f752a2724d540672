#pragma once

#include "Engine/Drawing/Look.h"
#include "Engine/Scene/SceneObject.h"
#include "Engine/UI/Layout.h"

namespace Engine {

class Painter;
struct Placement;

// Something seen: a picture, a text, a shape. Its members are plain data, read whenever it is drawn.
class Graphic : public Component, public IMeasured {
public:
    Engine::Colour Colour;      // multiplies what is drawn
    bool RaycastTarget = true;  // catches taps, also when it can't be seen
    Engine::Look Look;

    // What it covers, in local units: the rectangle of its object.
    virtual Engine::Rect Area() const { return OwnTransform().Rect(); }
    virtual void Draw(Painter& painter, const Placement& placement) = 0;

    // The size it would like to have; layouts ask for it.
    virtual Vector2 PreferredSize() const { return {0, 0}; }
    LayoutSize MeasureWidth() override { return {0, PreferredSize().X, 0}; }
    LayoutSize MeasureHeight() override { return {0, PreferredSize().Y, 0}; }

    // A second colour that multiplies what is drawn. Buttons show their state with it and needn't change Colour.
    Engine::Colour StateTint() const { return _stateTint; }
    void SetStateTint(Engine::Colour tint) { _stateTint = tint; }

protected:
    Engine::Colour Tint() const { return Colour * _stateTint; }

private:
    Engine::Colour _stateTint;

    BOOST_DESCRIBE_CLASS(Graphic, (Component), (Colour, RaycastTarget), (), ())
};

}  // namespace Engine

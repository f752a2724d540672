#pragma once

#include "Engine/Animation/Curve.h"
#include "Engine/UI/Graphic.h"

namespace Kavo::Core {

// The base of effects that keep one value in the look of the graphic beside them, while they are on. Their members are
// plain data for clips, tweens and code; changes show in the same frame.
class LookEffect : public Component {
public:
    void OnEnabled() override;
    void LateUpdate() override { Apply(); }
    void OnDisabled() override;

protected:
    virtual std::string_view Name() const = 0;
    virtual Look::Value Value() const = 0;

private:
    void Apply();

    Handle<Graphic> _graphic;
    std::string _applied;

    BOOST_DESCRIBE_CLASS(LookEffect, (Component), (), (), ())
};

// Lays a colour over a sprite, as strongly as its alpha.
class TintedSpriteRenderer : public LookEffect {
public:
    Engine::Colour FillColor{1, 1, 1, 0};

private:
    std::string_view Name() const override { return "_FillColor"; }
    Look::Value Value() const override { return FillColor; }

    BOOST_DESCRIBE_CLASS(TintedSpriteRenderer, (LookEffect), (FillColor), (), ())
};

class ImageSaturationEffect : public LookEffect {
public:
    float Saturation = 1;  // 0 is grey

private:
    std::string_view Name() const override { return "_Saturation"; }
    Look::Value Value() const override { return Saturation; }

    BOOST_DESCRIBE_CLASS(ImageSaturationEffect, (LookEffect), (Saturation), (), ())
};

// Sets any number of the look, by its name.
class GraphicMaterialFloatController : public LookEffect {
public:
    std::string PropertyName;
    float PropertyValue = 0;

private:
    std::string_view Name() const override { return PropertyName; }
    Look::Value Value() const override { return PropertyValue; }

    BOOST_DESCRIBE_CLASS(GraphicMaterialFloatController, (LookEffect), (PropertyName, PropertyValue), (), ())
};

// Colours a sprite from its bottom (the gradient at 0) to its top (at 1). The colours stay when this is switched off.
class SpriteVerticalGradient : public Component {
public:
    void SetGradient(const Gradient& gradient);

private:
    BOOST_DESCRIBE_CLASS(SpriteVerticalGradient, (Component), (), (), ())
};

}  // namespace Kavo::Core

#pragma once

#include "Engine/Animation/Curve.h"
#include "Engine/UI/Label.h"

namespace Kavo::Core {

// The base of what moves or colours the letters of the label beside it. Several on one object work on the same letters,
// in the order of their template, before each drawing.
class TextEffect : public Component {
public:
    virtual void ApplyEffect(const Label& label, TextLayout& text) = 0;

    void OnEnabled() override;
    // The text is plain again when the last effect is switched off.
    void OnDisabled() override;

private:
    void OnBeforeDraw();

    Subscription _beforeDraw;

    BOOST_DESCRIBE_CLASS(TextEffect, (Component), (), (), ())
};

// Bends a text along a curve and tilts its letters to it.
class CurvedText : public TextEffect {
public:
    enum class CurveMode : std::uint8_t {
        Dynamic,  // the curve is as long as the text
        Fixed,    // or as its rectangle
    };
    BOOST_DESCRIBE_NESTED_ENUM(CurveMode, Dynamic, Fixed)

    CurveMode Mode = CurveMode::Dynamic;
    Engine::Curve Curve;   // from 0 to 1
    float Amplitude = 10;  // its height at 1, in canvas units

    void ApplyEffect(const Label& label, TextLayout& text) override;

private:
    BOOST_DESCRIBE_CLASS(CurvedText, (TextEffect), (Mode, Curve, Amplitude), (), ())
};

// The base of effects in which one letter follows the other while Progress goes from 0 to 1. Blanks take no turn.
class LetterByLetterEffect : public TextEffect {
public:
    float Progress = 0;
    float LetterDuration = 0.5f;  // the share of the whole that each letter takes; at 1 all go together
    // The value over each letter's own time.
    Engine::Curve Curve{{{0, 0, 0, 0}, {1, 1, 0, 0}}};

    void ApplyEffect(const Label& label, TextLayout& text) override;

protected:
    virtual void ApplyTo(Letter& letter, float value, const Label& label) = 0;

private:
    BOOST_DESCRIBE_CLASS(LetterByLetterEffect, (TextEffect), (Progress, LetterDuration, Curve), (), ())
};

// The curve is the letters' alpha.
class OpacityText : public LetterByLetterEffect {
    void ApplyTo(Letter& letter, float value, const Label& label) override;

    BOOST_DESCRIBE_CLASS(OpacityText, (LetterByLetterEffect), (), (), ())
};

// The curve is the letters' size. They grow out of their place on the baseline.
class ScaleText : public LetterByLetterEffect {
public:
    // How far, from 0 to 1, the point that the letters grow out of moves to the bottom and to the middle of the
    // rectangle.
    float BaselineToFieldBottomBlend = 0;
    float LetterCenterToFieldCenterBlend = 0;
    bool ReverseDrawOrder = false;  // earlier letters cover later ones

    void ApplyEffect(const Label& label, TextLayout& text) override;

private:
    void ApplyTo(Letter& letter, float value, const Label& label) override;

    BOOST_DESCRIBE_CLASS(ScaleText, (LetterByLetterEffect),
                         (BaselineToFieldBottomBlend, LetterCenterToFieldCenterBlend, ReverseDrawOrder), (), ())
};

}  // namespace Kavo::Core

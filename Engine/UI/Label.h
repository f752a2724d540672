#pragma once

#include "Base/Text.h"
#include "Engine/Drawing/Painter.h"
#include "Engine/UI/Graphic.h"

namespace Engine {

class Camera;

// A text in its rectangle. Tags colour and size parts of it; names of players go through SetName.
class Label : public Graphic {
public:
    std::string Text;
    float Size = 36;
    float MinimumSize = 0;  // above 0, the text shrinks down to it until it fits
    HorizontalAlignment Horizontal = HorizontalAlignment::Centre;
    VerticalAlignment Vertical = VerticalAlignment::Middle;
    bool Wrap = true;
    bool RichText = true;
    float LineSpacing = 1;    // a share of the line height
    float LetterSpacing = 0;  // canvas units
    // Multiply each letter's corners: bottom left, top left, top right, bottom right.
    std::optional<std::array<Engine::Colour, 4>> Corners;
    float Outline = 0;  // canvas units, outside the letters
    Engine::Colour OutlineColour{0, 0, 0, 1};
    Vector2 Shadow;  // its offset; none at (0, 0)
    Engine::Colour ShadowColour{0, 0, 0, 0.5f};
    bool Masked = false;  // cuts off letters outside the rectangle, but no accent of a usual letter

    // _label->SetText("{0}/{1}", 3, 5);
    template <class... TArgs>
    void SetText(std::string_view format, const TArgs&... arguments) {
        if constexpr (sizeof...(TArgs) == 0) {
            Text = format;
        } else {
            Text = Base::Text::Format(format, arguments...);
        }
    }

    // For a name that somebody else has chosen: shows it as it is, whatever tags it holds, and masks it, so that it
    // covers nothing beside the label. If the name is only a part of the text, use EscapeTags and Masked.
    void SetName(std::string_view name);

    // Wrapped at the rectangle's width, if it wraps and has one.
    Vector2 PreferredSize() const override;
    // On one line, or as many as the text itself has.
    Vector2 PreferredSize(float width) const;
    // Returns the letters without what effects have done to them. Effects that act on letters begin with these before
    // each drawing.
    TextLayout& PlainLetters();
    // The id of the link tag at a screen point; the camera is null on an overlay canvas.
    std::optional<std::string> LinkAt(Vector2 screenPoint, const Handle<Camera>& camera) const;
    // The letters where they stand now.
    const TextLayout& Letters() const;

    LayoutSize MeasureWidth() override;
    void Draw(Painter& painter, const Placement& placement) override;

private:
    struct Measured {
        std::string Text;
        TextStyle Style;
        float Width = -1;
        Vector2 Size;
    };
    TextStyle Style() const;

    mutable std::array<Measured, 2> _measured;  // with and without a width
    mutable std::string _laidText;
    mutable TextStyle _laidStyle;
    mutable Engine::Rect _laidRect;
    mutable std::optional<TextLayout> _layout;

    BOOST_DESCRIBE_CLASS(Label, (Graphic),
                         (Text, Size, MinimumSize, Horizontal, Vertical, Wrap, RichText, LineSpacing, LetterSpacing,
                          Corners, Outline, OutlineColour, Shadow, ShadowColour, Masked),
                         (), ())
};

}  // namespace Engine

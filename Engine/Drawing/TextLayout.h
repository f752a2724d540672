#pragma once

#include "Engine/Drawing/FontSet.h"
#include "Engine/Drawing/Picture.h"

#include <array>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

enum class HorizontalAlignment { Left, Centre, Right };
enum class VerticalAlignment { Top, Middle, Bottom };
BOOST_DESCRIBE_ENUM(HorizontalAlignment, Left, Centre, Right)
BOOST_DESCRIBE_ENUM(VerticalAlignment, Top, Middle, Bottom)

// What decides where letters stand. Colours and outlines are paint: changing them needs no new layout.
struct TextStyle {
    float Size = 36;
    float MinimumSize = 0;  // above 0, the text shrinks down to it until it fits its rectangle
    HorizontalAlignment Horizontal = HorizontalAlignment::Centre;
    VerticalAlignment Vertical = VerticalAlignment::Middle;
    bool Wrap = true;
    bool RichText = true;
    float LineSpacing = 1;    // a share of the line height
    float LetterSpacing = 0;  // canvas units

    bool operator==(const TextStyle&) const = default;
};

// One character as seen: a glyph or an inline picture. Positions are those of the rectangle the text was laid into.
struct Letter {
    ShapedGlyph Glyph;
    Ref<const Picture> Sprite;
    bool Visible = false;  // blanks are letters too
    Vector2 Origin;        // the pen on the baseline
    float Advance = 0;
    float Size = 0;  // of the text here, in canvas units
    int Line = 0;
    int Link = -1;
    std::optional<Colour> Tint;       // of a colour tag, in place of the label's colour
    std::array<Vector2, 4> Shifts{};  // added to the corners (ordered like WorldCorners) by per-letter effects
    std::array<Colour, 4> Corners{};  // multiply, likewise
};

struct TextLine {
    int FirstLetter = 0;
    int LetterCount = 0;
    float Baseline = 0;
    float Left = 0;
    float Width = 0;
    float Height = 0;
};

// A text laid out in canvas units, whatever the screen; needs no window. Tags: color, size, mspace, sprite, link,
// material; unknown ones show as text.
class TextLayout {
public:
    TextLayout() = default;
    TextLayout(std::string_view text, const TextStyle& style, const Rect& rect);

    // The size that the text takes, wrapped at `width` (0: never).
    static Vector2 PreferredSize(std::string_view text, const TextStyle& style, float width = 0);

    Vector2 Size() const { return _size; }
    // The style's size, or what was left of it to fit.
    float TextSize() const { return _textSize; }
    std::vector<Letter>& Letters() { return _letters; }
    const std::vector<Letter>& Letters() const { return _letters; }
    const std::vector<TextLine>& Lines() const { return _lines; }
    // The id of the link tag at a point of the rectangle, else null.
    const std::string* LinkAt(Vector2 point) const;

private:
    void Arrange(const std::vector<Letter>& source, const TextStyle& style, float width, float scale);

    Vector2 _size;
    float _textSize = 0;
    std::vector<Letter> _letters;
    std::vector<TextLine> _lines;
    std::vector<std::string> _links;
};

// Makes a text from outside (a player's name) show as it is, whatever tags it holds.
std::string EscapeTags(std::string_view text);

}  // namespace Engine

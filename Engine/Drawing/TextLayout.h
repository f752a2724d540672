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

// One character as seen: a glyph or a picture. Positions are those of the rectangle that the text was laid into.
struct Letter {
    char32_t Character = 0;  // the first of several joined ones; U+FFFC for an inline picture
    ShapedGlyph Glyph;
    Ref<const Picture> Sprite;  // of emoji too
    Rect Box;                   // where the sprite stands
    bool Visible = false;       // blanks are letters too
    Vector2 Origin;             // the pen on the baseline
    float Advance = 0;
    float Size = 0;  // of the text here, in canvas units
    int Line = 0;
    int Link = -1;
    std::optional<Colour> Tint;  // of a colour tag, in place of the label's

    // Per-letter effects write these. The letter is turned and scaled around its origin, and then moved.
    Vector2 Turned{1, 0};  // cosine and sine, times the scale
    Vector2 Moved;
    std::array<Colour, 4> Corners{};  // multiply it; ordered like WorldCorners
    float Flash = 0;                  // turns it white, outline and all

    bool IsMoved() const { return Turned != Vector2{1, 0} || Moved != Vector2{}; }
    // Returns where a point of the letter is seen.
    Vector2 Place(Vector2 point) const;
    // Returns where the middle of the letter is seen.
    Vector2 Centre() const;
    // Turns and scales the letter around a point, which is given as it is seen.
    void Turn(Vector2 pivot, float radians, float scale = 1);
};

struct TextLine {
    std::size_t FirstLetter = 0;
    std::size_t LetterCount = 0;
    float Baseline = 0;
    float Left = 0;
    float Width = 0;  // without blanks at its end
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
    // Takes back what effects did to the letters.
    void ResetLetters();
    // Earlier letters cover later ones.
    bool FirstOnTop = false;
    // The id of the link tag at a point of the rectangle, else null.
    const std::string* LinkAt(Vector2 point) const;

private:
    class Reader;

    // Breaks and places the letters that were read, from (0, 0) at the top left. False if a word had to be cut.
    bool Arrange(const std::vector<Letter>& read, const TextStyle& style, float width, float scale);

    Vector2 _size;
    float _textSize = 0;
    std::vector<Letter> _letters;
    std::vector<TextLine> _lines;
    std::vector<std::string> _links;
};

// Makes a text from outside (a player's name) show as it is, whatever tags it holds.
std::string EscapeTags(std::string_view text);

}  // namespace Engine

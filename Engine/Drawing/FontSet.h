#pragma once

#include "Engine/Math.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

typedef struct FT_FaceRec_* FT_Face;
typedef struct FT_LibraryRec_* FT_Library;
typedef struct hb_font_t hb_font_t;

namespace Engine {

// A glyph placed by the shaper, in shares of the text size, from the pen's position on the baseline.
struct ShapedGlyph {
    std::uint8_t Font = 0;
    std::uint32_t Index = 0;
    std::uint32_t Cluster = 0;  // byte offset of its first character
    float Advance = 0;
    Vector2 Offset;
};

// Grey coverage of a glyph, rows from the top; Left and Top lead from the pen to the top left corner, in pixels.
struct GlyphImage {
    int Width = 0;
    int Height = 0;
    int Left = 0;
    int Top = 0;
    std::vector<std::uint8_t> Coverage;
};

// The game's fonts, chosen per character: Quicksand Bold, DejaVu Sans, Noto Sans CJK, Noto Color Emoji.
// Needs no window. A missing font file throws IoError, naming the Debian package.
class FontSet {
public:
    static FontSet& Shared();
    FontSet();
    ~FontSet();
    FontSet(const FontSet&) = delete;
    FontSet& operator=(const FontSet&) = delete;

    // Of one line, in shares of the text size.
    static constexpr float Ascent = 1.0f;
    static constexpr float Descent = 0.25f;
    static constexpr float CapHeight = 0.7f;

    // One line without line breaks, in visual order; kerned. Emoji have one glyph each, also when joined.
    std::vector<ShapedGlyph> Shape(std::string_view text) const;
    bool IsEmoji(const ShapedGlyph& glyph) const;
    // `size` and `outline` in pixels; the outline is added all around.
    GlyphImage Draw(const ShapedGlyph& glyph, float size, float outline) const;
    // Rows from the top, RGBA; empty without a picture.
    std::vector<std::uint8_t> DrawEmoji(std::uint32_t glyph, int& width, int& height) const;

private:
    struct Font {
        FT_Face Face = nullptr;
        hb_font_t* Shaper = nullptr;
        float UnitsPerEm = 1000;
    };

    std::uint8_t FontFor(char32_t character) const;

    FT_Library _library = nullptr;
    std::vector<Font> _fonts;
};

}  // namespace Engine

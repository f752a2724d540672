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

// A glyph placed by the shaper, in shares of the text size.
struct ShapedGlyph {
    std::uint8_t Font = 0;
    std::uint32_t Index = 0;
    std::uint32_t Cluster = 0;  // byte offset of its first character
    float Advance = 0;
    Vector2 Offset;  // from the pen on the baseline

    bool operator==(const ShapedGlyph&) const = default;
};

// Grey coverage of a glyph, rows from the top. Left and Top lead from the pen to the top left corner, in pixels, with y
// up.
struct GlyphImage {
    int Width = 0;
    int Height = 0;
    int Left = 0;
    int Top = 0;
    std::vector<std::uint8_t> Coverage;
};

// The game's fonts, chosen per character: Quicksand, DejaVu Sans, Noto Sans CJK, Noto Color Emoji. Needs no window.
class FontSet {
public:
    static FontSet& Shared();
    // Throws IoError for a missing font file, naming its package.
    explicit FontSet(const std::string& folder = "/usr/share/fonts/");
    ~FontSet();
    FontSet(const FontSet&) = delete;
    FontSet& operator=(const FontSet&) = delete;

    // Of a line, in shares of the text size.
    static constexpr float Ascent = 1.0f;
    static constexpr float Descent = 0.25f;

    // One line in visual order, kerned. An emoji is one glyph, also when joined of several characters.
    std::vector<ShapedGlyph> Shape(std::string_view text);
    bool IsEmoji(const ShapedGlyph& glyph) const;
    // `size` and `outline` in pixels; the outline is added all around.
    GlyphImage Draw(const ShapedGlyph& glyph, float size, float outline);
    // The picture of an emoji: RGBA, rows from the top.
    std::vector<std::uint8_t> DrawEmoji(const ShapedGlyph& glyph, int& width, int& height);

private:
    struct Font {
        std::string File;
        FT_Face Face = nullptr;
        hb_font_t* Shaper = nullptr;
        float UnitsPerEm = 1000;
    };

    Font& Open(std::size_t index);
    std::size_t FontFor(const std::u32string& cluster, bool asEmoji);

    FT_Library _library = nullptr;
    std::vector<Font> _fonts;
};

}  // namespace Engine

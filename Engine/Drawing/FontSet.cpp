/*
 * Turns text into positioned glyphs and glyphs into pixels, with HarfBuzz for shaping and FreeType
 * for drawing. Shape() splits the text into clusters, the characters that make up one visible
 * sign, finds a font for each, joins neighbours with the same font into runs and shapes each run.
 * Its glyphs carry the font's number, and lengths as parts of the font size, so one result serves
 * every size. Draw() and DrawEmoji() make the picture of such a glyph. These three go through
 * Open(), which loads a font when it is first needed.
 */
#include "Engine/Drawing/FontSet.h"

#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H

#include <filesystem>

#include "Base/Text.h"

namespace Engine {

namespace {

struct FontFile {
    const char* Path;
    const char* Package;
};

// The fonts in the order in which they are tried for a character.
constexpr FontFile Files[] = {
    {"truetype/quicksand/Quicksand-Bold.ttf", "fonts-quicksand"},
    {"truetype/dejavu/DejaVuSans-Bold.ttf", "fonts-dejavu-core"},
    {"opentype/noto/NotoSansCJK-Bold.ttc", "fonts-noto-cjk"},
    {"truetype/noto/NotoColorEmoji.ttf", "fonts-noto-color-emoji"},
};
// The emoji font has to stay last in Files, since its index is derived from that.
constexpr std::size_t EmojiFont = std::size(Files) - 1;

// Characters that belong to the one before: marks, joiners, variation selectors, skin tones, tags, keycaps.
bool Continues(char32_t c) {
    return (c >= 0x300 && c <= 0x36F) || c == 0x200D || (c >= 0xFE00 && c <= 0xFE0F) || c == 0x20E3 ||
           (c >= 0x1F3FB && c <= 0x1F3FF) || (c >= 0xE0020 && c <= 0xE007F);
}

bool IsFlagLetter(char32_t c) {
    return c >= 0x1F1E6 && c <= 0x1F1FF;
}

// Characters below 0x1F000 that are coloured without asking for it.
bool IsColouredByDefault(char32_t c) {
    static constexpr char32_t Ranges[][2] = {
        {0x231A, 0x231B}, {0x23E9, 0x23EC}, {0x23F0, 0x23F0}, {0x23F3, 0x23F3}, {0x25FD, 0x25FE}, {0x2614, 0x2615},
        {0x2648, 0x2653}, {0x267F, 0x267F}, {0x2693, 0x2693}, {0x26A1, 0x26A1}, {0x26AA, 0x26AB}, {0x26BD, 0x26BE},
        {0x26C4, 0x26C5}, {0x26CE, 0x26CE}, {0x26D4, 0x26D4}, {0x26EA, 0x26EA}, {0x26F2, 0x26F3}, {0x26F5, 0x26F5},
        {0x26FA, 0x26FA}, {0x26FD, 0x26FD}, {0x2705, 0x2705}, {0x270A, 0x270B}, {0x2728, 0x2728}, {0x274C, 0x274C},
        {0x274E, 0x274E}, {0x2753, 0x2755}, {0x2757, 0x2757}, {0x2795, 0x2797}, {0x27B0, 0x27B0}, {0x27BF, 0x27BF},
        {0x2B1B, 0x2B1C}, {0x2B50, 0x2B50}, {0x2B55, 0x2B55},
    };
    // The ranges ascend, so the first that doesn't end before c is the only one that can hold it:
    // 0x2616 finds 0x2648 to 0x2653, which starts later, and so isn't coloured.
    auto range = std::ranges::find_if(Ranges, [c](const auto& r) { return c <= r[1]; });
    return c >= 0x1F000 || (range != std::end(Ranges) && c >= (*range)[0]);
}

}  // namespace

FontSet& FontSet::Shared() {
    static FontSet fonts;
    return fonts;
}

FontSet::FontSet(const std::string& folder) {
    for (const FontFile& file : Files) {
        if (!std::filesystem::exists(folder + file.Path)) {
            throw Base::IoError("The font " + folder + file.Path + " is missing. Install the package " + file.Package +
                                ".");
        }
        _fonts.push_back({folder + file.Path});
    }
    if (FT_Init_FreeType(&_library) != 0) {
        throw Base::IoError("The font library does not start.");
    }
}

FontSet::~FontSet() {
    // A font that was never opened has a null shaper, which HarfBuzz ignores. FreeType closes the
    // faces along with the library.
    for (Font& font : _fonts) {
        hb_font_destroy(font.Shaper);
    }
    FT_Done_FreeType(_library);
}

FontSet::Font& FontSet::Open(std::size_t index) {
    Font& font = _fonts[index];
    if (!font.Face) {
        if (FT_New_Face(_library, font.File.c_str(), 0, &font.Face) != 0) {
            throw Base::IoError("The font " + font.File + " cannot be read.");
        }
        // Both libraries use face 0 of the file, so the glyph numbers from shaping fit FreeType
        // too. The shaper keeps its own references to face and blob, which is why they can be
        // released here.
        hb_blob_t* blob = hb_blob_create_from_file(font.File.c_str());
        hb_face_t* face = hb_face_create(blob, 0);
        font.Shaper = hb_font_create(face);
        font.UnitsPerEm = static_cast<float>(hb_face_get_upem(face));
        hb_face_destroy(face);
        hb_blob_destroy(blob);
    }
    return font;
}

// A coloured cluster tries the emoji font first. Otherwise the first font wins that has the base
// character and all its accents (0x300 to 0x36F), else the first with the base alone, else font 0.
// Joiners and selectors aren't looked up.
std::size_t FontSet::FontFor(const std::u32string& cluster, bool asEmoji) {
    auto has = [&](std::size_t font, char32_t c) { return FT_Get_Char_Index(Open(font).Face, c) != 0; };
    if (asEmoji && has(EmojiFont, cluster[0])) {
        return EmojiFont;
    }
    std::optional<std::size_t> forBase;
    for (std::size_t font = 0; font < _fonts.size(); ++font) {
        if (!has(font, cluster[0])) {
            continue;
        }
        if (std::ranges::all_of(cluster, [&](char32_t c) { return c < 0x300 || c > 0x36F || has(font, c); })) {
            return font;
        }
        forBase = forBase.value_or(font);
    }
    return forBase.value_or(0);
}

std::vector<ShapedGlyph> FontSet::Shape(std::string_view text) {
    struct Run {
        std::size_t Font;
        std::size_t Begin;
        std::size_t End;
    };
    std::vector<Run> runs;
    for (std::size_t at = 0; at < text.size();) {
        std::size_t begin = at;
        std::u32string cluster{Base::Text::NextCharacter(text, at)};
        bool asEmoji = IsColouredByDefault(cluster[0]);
        while (at < text.size()) {
            std::size_t next = at;
            char32_t c = Base::Text::NextCharacter(text, next);
            bool isJoined = cluster.back() == 0x200D;
            // Only two letters pair up, so four in a row make two flags.
            bool isFlag = cluster.size() == 1 && IsFlagLetter(cluster[0]) && IsFlagLetter(c);
            if (!Continues(c) && !isJoined && !isFlag) {
                break;
            }
            // 0xFE0E asks for plain text, 0xFE0F for colour, and 0x20E3 makes a keycap: the digit
            // 1 with 0xFE0F and 0x20E3 prefers the emoji font.
            asEmoji = c == 0xFE0E ? false : asEmoji || c == 0xFE0F || c == 0x20E3;
            cluster += c;
            at = next;
        }
        // Blanks stay with the word before them, so most texts are shaped in one piece.
        std::size_t font = cluster[0] == ' ' && !runs.empty() && runs.back().Font != EmojiFont
                               ? runs.back().Font
                               : FontFor(cluster, asEmoji);
        if (!runs.empty() && runs.back().Font == font) {
            runs.back().End = at;
        } else {
            runs.push_back({font, begin, at});
        }
    }

    std::vector<ShapedGlyph> glyphs;
    hb_buffer_t* buffer = hb_buffer_create();
    // One glyph a character, for effects that act on letters.
    const hb_feature_t noLigatures = {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END};
    for (const Run& run : runs) {
        Font& font = Open(run.Font);
        hb_buffer_clear_contents(buffer);
        // The whole text goes in with the run's range, so that HarfBuzz sees what surrounds the
        // run, and Cluster is a byte offset into the whole text, as the search for blanks below
        // needs.
        hb_buffer_add_utf8(buffer, text.data(), static_cast<int>(text.size()), static_cast<unsigned>(run.Begin),
                           static_cast<int>(run.End - run.Begin));
        hb_buffer_guess_segment_properties(buffer);
        // The emoji font keeps its default features, because a flag or a joined sequence has to
        // become one glyph.
        hb_shape(font.Shaper, buffer, &noLigatures, run.Font == EmojiFont ? 0 : 1);
        unsigned count = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer, &count);
        for (unsigned i = 0; i < count; ++i) {
            // The shaper's scale is the font's units per em by default: 600 units of 1000 become
            // 0.6.
            auto share = [&](int units) { return static_cast<float>(units) / font.UnitsPerEm; };
            glyphs.push_back({static_cast<std::uint8_t>(run.Font),
                              infos[i].codepoint,
                              infos[i].cluster,
                              share(positions[i].x_advance),
                              {share(positions[i].x_offset), share(positions[i].y_offset)}});
        }
        // From right to left, the blanks at the end of a run come first: the next run needs them in between.
        if (HB_DIRECTION_IS_BACKWARD(hb_buffer_get_direction(buffer)) && run.End < text.size()) {
            // Glyphs in the order blank, B, A become B, A, blank. A run of nothing but blanks
            // stays as it is.
            auto first = glyphs.end() - count;
            std::rotate(first, std::find_if(first, glyphs.end(), [&](const auto& g) { return text[g.Cluster] != ' '; }),
                        glyphs.end());
        }
    }
    hb_buffer_destroy(buffer);
    return glyphs;
}

bool FontSet::IsEmoji(const ShapedGlyph& glyph) const {
    return glyph.Font == EmojiFont;
}

GlyphImage FontSet::Draw(const ShapedGlyph& glyph, float size, float outline) {
    FT_Face face = Open(glyph.Font).Face;
    // FreeType counts in 64ths, and with no resolution given a point is a pixel: 12.5 becomes 800.
    // This is set on each call, as all sizes share the face.
    FT_Set_Char_Size(face, 0, std::lround(size * 64), 0, 0);
    FT_Glyph shape = nullptr;
    if (FT_Load_Glyph(face, glyph.Index, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        FT_Get_Glyph(face->glyph, &shape) != 0) {
        return {};
    }
    if (outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(_library, &stroker);
        FT_Stroker_Set(stroker, std::lround(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer border only, so the result is the letter grown by the outline, not a
        // ring around it. The old shape is freed and replaced.
        FT_Glyph_StrokeBorder(&shape, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    GlyphImage image;
    // Replaces the shape by its bitmap and frees the outline. On failure the shape stays, so a
    // single FT_Done_Glyph() fits both cases.
    if (FT_Glyph_To_Bitmap(&shape, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(shape);
        image.Width = static_cast<int>(bitmap->bitmap.width);
        image.Height = static_cast<int>(bitmap->bitmap.rows);
        image.Left = bitmap->left;
        image.Top = bitmap->top;
        image.Coverage.resize(static_cast<std::size_t>(image.Width) * image.Height);
        for (int row = 0; row < image.Height; ++row) {
            std::copy_n(bitmap->bitmap.buffer + row * bitmap->bitmap.pitch, image.Width,
                        image.Coverage.begin() + static_cast<std::ptrdiff_t>(row) * image.Width);
        }
    }
    FT_Done_Glyph(shape);
    return image;
}

std::vector<std::uint8_t> FontSet::DrawEmoji(const ShapedGlyph& glyph, int& width, int& height) {
    FT_Face face = Open(EmojiFont).Face;
    // Selects the first of the font's fixed bitmap sizes; the caller learns through width and
    // height how large the picture is.
    FT_Select_Size(face, 0);
    width = height = 0;
    if (FT_Load_Glyph(face, glyph.Index, FT_LOAD_COLOR) != 0 || face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) {
        return {};
    }
    const FT_Bitmap& bitmap = face->glyph->bitmap;
    width = static_cast<int>(bitmap.width);
    height = static_cast<int>(bitmap.rows);
    std::vector<std::uint8_t> rgba;
    rgba.reserve(static_cast<std::size_t>(width) * height * 4);
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            const std::uint8_t* bgra = bitmap.buffer + y * bitmap.pitch + x * 4;
            // FreeType's colours are multiplied by alpha, and this divides it out again: 64 at
            // alpha 128 becomes 127. An alpha of 0 counts as 1 here, to avoid a division by zero.
            int alpha = std::max<int>(bgra[3], 1);
            for (int channel : {2, 1, 0}) {
                rgba.push_back(static_cast<std::uint8_t>(std::min(bgra[channel] * 255 / alpha, 255)));
            }
            rgba.push_back(bgra[3]);
        }
    }
    return rgba;
}

}  // namespace Engine

/*
 * Turns short texts into layouts and checks the lines, positions, sizes, tints and links that come
 * out, then checks which font shapes each character. Shown walks the lines of a layout and reads
 * back its letters, so wrapping and tags can be compared as plain strings. Where a test needs a
 * width, it mostly measures one with PreferredSize or reads the layout's own size, so that the
 * font's exact measures don't matter.
 */
#include "Engine/Drawing/TextLayout.h"

#include <gmock/gmock.h>

using namespace Engine;
using namespace testing;

namespace {

// The text that is seen, a line each.
std::vector<std::string> Shown(const TextLayout& layout) {
    std::vector<std::string> lines;
    for (const TextLine& line : layout.Lines()) {
        std::string& text = lines.emplace_back();
        for (std::size_t i = 0; i < line.LetterCount; ++i) {
            const Letter& letter = layout.Letters()[line.FirstLetter + i];
            // A letter that is neither visible nor a blank adds nothing, and each character beyond
            // ASCII counts as one '?', the U+FFFC of a sprite too.
            if (letter.Visible || letter.Character == ' ') {
                text += letter.Character < 0x80 ? static_cast<char>(letter.Character) : '?';
            }
        }
    }
    return lines;
}

auto Square() {
    return Picture::FromPixels({2, 2, std::vector<std::uint8_t>(16, 255)});
}

TEST(TextLayout, AlignsInItsRectangle) {
    Rect rect{-100, -50, 200, 100};
    // The rectangle spans -100 to 100, so a centred line starts at minus half its width; the 0
    // only marks that case.
    for (auto [horizontal, left] : {std::pair{HorizontalAlignment::Left, -100.0f}, {HorizontalAlignment::Centre, 0}}) {
        TextLayout layout("Bingo", {.Horizontal = horizontal}, rect);
        EXPECT_NEAR(layout.Lines()[0].Left, left == 0 ? -layout.Size().X / 2 : left, 0.01f);
    }
    // Y grows upwards here: the bottom edge is -50, and the last baseline is measured from there.
    // Two lines at size 20 take 50, so one takes 25.
    TextLayout bottom("a\nb", {.Size = 20, .Vertical = VerticalAlignment::Bottom}, rect);
    EXPECT_NEAR(bottom.Lines()[1].Baseline, -50 + 20 * FontSet::Descent, 0.01f);
    EXPECT_NEAR(bottom.Size().Y, 50, 0.01f);
    TextLayout right("12 ", {.Horizontal = HorizontalAlignment::Right}, rect);
    EXPECT_NEAR(right.Letters()[1].Origin.X + right.Letters()[1].Advance, 100, 0.01f) << "blanks at the end hang over";
}

TEST(TextLayout, WrapsBetweenWordsAndCutsOnlyLongOnes) {
    auto wrap = [](std::string_view text, float width) { return Shown({text, {.Size = 20}, {0, 0, width, 100}}); };
    // The first two words fit this width exactly. The blank after them stays on their line without
    // counting towards it.
    float width = TextLayout::PreferredSize("one two", {.Size = 20}).X;
    EXPECT_THAT(wrap("one two three", width), ElementsAre("one two ", "three"));
    EXPECT_THAT(wrap("one\n\ntwo\n", width), ElementsAre("one", "", "two", ""));
    EXPECT_THAT(wrap("a incomprehensible", width), Contains("a "));
    // Even a width too small for one letter gets a letter per line, so 16 letters make 16 lines.
    EXPECT_EQ(wrap("incomprehensible", 1).size(), 16u);
    // No blanks here, yet lines may end between the characters.
    EXPECT_EQ(wrap("数字数字数字", 50).size(), 3u);
    EXPECT_EQ(Shown({"one two three", {.Size = 20, .Wrap = false}, {0, 0, 10, 10}}).size(), 1u);
    EXPECT_EQ(TextLayout::PreferredSize("", {}), Vector2{});
}

TEST(TextLayout, ShrinksToFit) {
    TextStyle style{.Size = 40, .MinimumSize = 10};
    TextLayout layout("incomprehensible", style, {0, 0, 150, 50});
    EXPECT_EQ(layout.Lines().size(), 1u);
    EXPECT_LE(layout.Size().X, 150.1f);
    // The lower bound shows that the text shrinks no further than it has to.
    EXPECT_GT(layout.Size().X, 140);
    EXPECT_EQ(TextLayout("Ok", style, {0, 0, 150, 50}).TextSize(), 40);
    // Even the minimum is too large for 5 by 5, so the size stops at 10 and the text hangs over.
    EXPECT_EQ(TextLayout("incomprehensible", style, {0, 0, 5, 5}).TextSize(), 10);
}

TEST(TextLayout, ReadsItsTags) {
    // The picture has to be in the store before the layout reads the sprite tag; an unknown name
    // would show as text.
    PictureStore::Shared().Add("test-coin", Square());
    TextLayout layout(
        "<color=#FF0000>a<color=#00FF0080>b</color>c</color>d<size=50%>e</size><mspace=2em>i</mspace>"
        "<link=\"rules\">f</link><sprite name=\"test-coin\">",
        {.Size = 20}, {0, 0, 1000, 25});
    const auto& letters = layout.Letters();
    ASSERT_THAT(Shown(layout), ElementsAre("abcdeif?"));
    // Colour tags nest: closing the inner one brings red back for c, and closing the outer one
    // leaves d without a tint.
    EXPECT_EQ(letters[0].Tint, Colour::Parse("#FF0000"));
    EXPECT_EQ(letters[1].Tint, Colour::Parse("#00FF0080"));
    EXPECT_EQ(letters[2].Tint, Colour::Parse("#FF0000"));
    EXPECT_EQ(letters[3].Tint, std::nullopt);
    // 50% of 20 is 10, and 2em at size 20 is an advance of 40.
    EXPECT_EQ(letters[4].Size, 10);
    EXPECT_EQ(letters[5].Advance, 40);
    EXPECT_EQ(letters[7].Box.Size(), (Vector2{25, 25}));
    ASSERT_TRUE(layout.LinkAt(letters[6].Origin + Vector2{1, 1}));
    EXPECT_EQ(*layout.LinkAt(letters[6].Origin + Vector2{1, 1}), "rules");
    EXPECT_FALSE(layout.LinkAt(letters[4].Origin + Vector2{1, 1}));
}

TEST(TextLayout, ShowsWhatIsNoTag) {
    // Unknown tags, bad values, missing ends and unknown sprites have to come back letter for
    // letter.
    for (std::string text : {"<b>x</b>", "1 < 2 > 1", "<color=red>x", "<size=-5%>", "<size=nan%>", "<",
                             "a<color=#FF0000", "<sprite name=\"nothing\">"}) {
        EXPECT_THAT(Shown({text, {.Wrap = false}, {}}), ElementsAre(text));
    }
    EXPECT_THAT(Shown({"<size=50%>x", {.Wrap = false, .RichText = false}, {}}), ElementsAre("<size=50%>x"));
    // A player's name keeps its look and changes nothing around it.
    std::string name = "<size=900%>Max</color>";
    TextLayout layout("<color=#FF0000>" + EscapeTags(name) + "!", {.Wrap = false}, {});
    EXPECT_THAT(Shown(layout), ElementsAre(name + "!"));
    // The "!" after the name is still red, so the name's closing tag didn't end the colour around
    // it.
    EXPECT_EQ(layout.Letters().back().Tint, Colour::Parse("#FF0000"));
    EXPECT_NEAR(layout.Size().X, TextLayout::PreferredSize(name + "!", {.RichText = false}).X, 0.5f);
    // Control characters are dropped, while the blank and the emoji stay.
    EXPECT_EQ(EscapeTags("M\nä\tx\x7F\u0085 🏝️"), "Mäx 🏝️");
}

TEST(FontSet, ChoosesAFontForEachCharacter) {
    FontSet& fonts = FontSet::Shared();
    auto fontsOf = [&](std::string_view text) {
        std::vector<int> result;
        for (const ShapedGlyph& glyph : fonts.Shape(text)) {
            // Glyph 0 is what a font gives for a character that it lacks.
            EXPECT_NE(glyph.Index, 0u) << text;
            result.push_back(glyph.Font);
        }
        return result;
    };
    EXPECT_THAT(fontsOf("aя字🎁"), ElementsAre(0, 1, 2, 3));
    EXPECT_THAT(fontsOf("7"), ElementsAre(0)) << "the emoji font has digits too";
    EXPECT_THAT(fontsOf("❤️"), ElementsAre(3));
    // Each sequence becomes a single glyph, even the keycap, whose digit alone would come from
    // font 0.
    for (const char* joined : {"👨‍👩‍👧", "🇩🇰", "👍🏽", "1️⃣"}) {
        EXPECT_THAT(fontsOf(joined), ElementsAre(3)) << joined;
    }
    std::vector<std::uint32_t> places;
    // Clusters count bytes: the Hebrew letters take two each and start at 0 and 2, the blank is at
    // 4 and the digit at 5.
    for (const ShapedGlyph& glyph : fonts.Shape("אב 7")) {
        places.push_back(glyph.Cluster);
    }
    EXPECT_THAT(places, ElementsAre(2, 0, 4, 5)) << "from right to left, then a blank, then the number";
    EXPECT_EQ(fonts.Shape("\xFF\xC3").size(), 2u) << "damaged names still show";
    EXPECT_THAT([] { FontSet("/nowhere/"); },
                Throws<Base::IoError>(Property(&Base::IoError::Message, HasSubstr("fonts-quicksand"))));
}

}  // namespace

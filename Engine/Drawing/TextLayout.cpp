/*
 * Turns a text with tags into letters that have a place, a size and a colour, grouped in lines.
 * Reader takes the text apart once, at full size; Arrange then breaks a fresh copy of those
 * letters into lines at a given scale, downwards from a top at 0. The constructor repeats Arrange
 * until it has a scale that fits, and only then moves everything into the rectangle. Y grows
 * upwards, so baselines below the top are negative until that move. Letters refer to their link by
 * an index into _links.
 */
#include "Engine/Drawing/TextLayout.h"

#include <charconv>

#include "Base/Text.h"

namespace Engine {

namespace {

// The height of a line for size 1; it is multiplied by the letter size wherever it is used.
constexpr float LineHeight = FontSet::Ascent + FontSet::Descent;
constexpr char32_t InlinePicture = 0xFFFC;
// Invisible, and never part of a tag: what follows it is text.
constexpr std::string_view WordJoiner = "\u2060";

// Blanks don't start a new line when they pass the edge, and at a line's end they don't count for
// its width. 0x3000 is the wide space of East Asian texts.
bool IsBlank(char32_t c) {
    return c == ' ' || c == '\n' || c == '\t' || c == 0x3000;
}

// Chinese, Japanese and Korean texts break between any two characters.
bool BreaksAfter(char32_t c) {
    return IsBlank(c) || c == '-' || c == 0x200B || (c >= 0x2E80 && c <= 0xD7FF) || (c >= 0xF900 && c <= 0xFAFF);
}

// A positive number with that unit behind it.
std::optional<float> Measure(std::string_view text, std::string_view unit) {
    // The unit has to follow at once and end the text: "120%" gives 120 for "%", while "120" and
    // "120 %" give nothing. Writing !(number > 0) refuses NaN as well.
    float number = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc{} || std::string_view(end, text.data() + text.size()) != unit || !(number > 0) ||
        !std::isfinite(number)) {
        return std::nullopt;
    }
    return number;
}

}  // namespace

// Takes a text apart into letters that know their size, look and advance, but not yet their place.
class TextLayout::Reader {
public:
    // Keeps references to both arguments, which must outlive the reader. Read moves the letters
    // out, so a reader serves one text.
    Reader(const TextStyle& style, std::vector<std::string>& links) : _style(style), _links(links) {}

    std::vector<Letter> Read(std::string_view text) {
        // What lies between `begin` and `at` is text that has been looked at but not added yet.
        std::size_t begin = 0;
        std::size_t at = 0;
        while (at < text.size()) {
            std::size_t end = text[at] == '<' && _style.RichText ? text.find('>', at) : std::string_view::npos;
            if (text[at] == '\n') {
                AddText(text.substr(begin, at - begin));
                Add({.Character = '\n'}, 0);
                begin = ++at;
            } else if (end != std::string_view::npos) {
                std::string_view tag = text.substr(at + 1, end - at - 1);
                std::string_view before = text.substr(begin, at - begin);
                // What isn't a tag stays text, and the search goes on one byte later. In "a < b
                // <size=50%>" the first "<" finds the ">" at the end, but no tag; the second one
                // still does.
                if (IsTag(tag)) {
                    // The text before a tag has to be added first, while the old look still holds.
                    AddText(before);
                    Apply(tag);
                    begin = end + 1;
                    at = begin;
                } else {
                    ++at;
                }
            } else {
                ++at;
            }
        }
        AddText(text.substr(begin));
        return std::move(_letters);
    }

private:
    struct Tag {
        std::string_view Name;
        std::string_view Value;
    };

    // The long form `sprite name="Coin"` gives the same as `sprite=Coin`. The first "=" divides,
    // so a link may contain more of them. The views point into the text that was read.
    static Tag Split(std::string_view tag) {
        if (tag.starts_with("sprite name=")) {
            tag.remove_prefix(7);
            return {"sprite", Unquoted(tag.substr(5))};
        }
        std::size_t equals = tag.find('=');
        return {tag.substr(0, equals), equals == std::string_view::npos ? "" : Unquoted(tag.substr(equals + 1))};
    }

    static std::string_view Unquoted(std::string_view value) {
        bool isQuoted = value.size() >= 2 && value.front() == '"' && value.back() == '"';
        return isQuoted ? value.substr(1, value.size() - 2) : value;
    }

    static std::optional<Colour> ReadColour(std::string_view value) {
        try {
            return Colour::Parse(value);
        } catch (const Base::ArgumentError&) {
            return std::nullopt;
        }
    }

    // Sizes are shares of the style's size, not of the tag around them: 50% inside 200% gives half
    // the style's size.
    float Size() const { return _style.Size * (_sizes.empty() ? 1 : _sizes.back()); }

    // An "em" is measured when the tag opens: 0.5em at size 40 gives 20, and a later size tag
    // doesn't change that cell.
    std::optional<float> ReadCell(std::string_view value) const {
        if (auto share = Measure(value, "em")) {
            return *share * Size();
        }
        return Measure(value, "px");
    }

    // Must refuse whatever Apply cannot read, since Apply uses the values without a check. A
    // sprite the store doesn't find stays visible as text, while "material" is accepted and then
    // has no effect.
    bool IsTag(std::string_view text) const {
        if (text.starts_with('/')) {
            text.remove_prefix(1);
            return text == "color" || text == "size" || text == "mspace" || text == "link" || text == "material";
        }
        auto [name, value] = Split(text);
        return (name == "color" && ReadColour(value)) || (name == "size" && Measure(value, "%")) ||
               (name == "mspace" && ReadCell(value)) || (name == "link" && !value.empty()) ||
               (name == "material" && !value.empty()) ||
               (name == "sprite" && PictureStore::Shared().Find(value) != nullptr);
    }

    void Apply(std::string_view text) {
        // A closing tag without an open one changes nothing.
        auto close = [](auto& open) {
            if (!open.empty()) {
                open.pop_back();
            }
        };
        auto [name, value] = Split(text);
        if (name == "color") {
            _colours.push_back(*ReadColour(value));
        } else if (name == "/color") {
            close(_colours);
        } else if (name == "size") {
            _sizes.push_back(*Measure(value, "%") / 100);
        } else if (name == "/size") {
            close(_sizes);
        } else if (name == "mspace") {
            _cells.push_back(*ReadCell(value));
        } else if (name == "/mspace") {
            close(_cells);
        } else if (name == "link") {
            // This is the index that the link gets in the next statement, so the order matters.
            // Closing the link later leaves its string in the list, where its letters still need
            // it.
            _openLinks.push_back(static_cast<int>(_links.size()));
            _links.emplace_back(value);
        } else if (name == "/link") {
            close(_openLinks);
        } else if (name == "sprite") {
            Letter letter{.Character = InlinePicture, .Sprite = PictureStore::Shared().Find(value), .Visible = true};
            Vector2 size = letter.Sprite->Size();
            float height = LineHeight * Size();
            letter.Box = {0, -FontSet::Descent * Size(), height * size.X / size.Y, height};
            // Read before the letter is moved away.
            float width = letter.Box.Width;
            Add(std::move(letter), width);
        }
    }

    void AddText(std::string_view text) {
        if (text.empty()) {
            return;
        }
        FontSet& fonts = FontSet::Shared();
        for (const ShapedGlyph& glyph : fonts.Shape(text)) {
            std::size_t at = glyph.Cluster;
            Letter letter{.Character = Text::NextCharacter(text, at), .Glyph = glyph};
            // Blanks and the word joiner stay in the list, as they may have an advance and count
            // for line breaks, but they aren't drawn.
            letter.Visible = !IsBlank(letter.Character) && letter.Character != 0x2060;
            float advance = glyph.Advance * Size();
            if (fonts.IsEmoji(glyph)) {
                letter.Sprite = Picture::FromEmoji(glyph);
                // The picture is as wide as the letter, and stands in the middle of the line's height.
                Vector2 size = letter.Sprite->Size();
                float height = advance * size.Y / std::max(size.X, 1.0f);
                // With an ascent of 0.9 and a descent of 0.3, a picture 100 high at size 100
                // starts at (60 - 100) / 2 = -20. It ends at 80, 10 away from both edges of the
                // line.
                letter.Box = {0, ((FontSet::Ascent - FontSet::Descent) * Size() - height) / 2, advance, height};
            }
            Add(std::move(letter), advance);
        }
    }

    void Add(Letter letter, float advance) {
        letter.Size = Size();
        // What has no advance, such as a line break, gets no spacing either.
        letter.Advance = advance + (advance > 0 ? _style.LetterSpacing : 0);
        if (!_cells.empty() && letter.Character != '\n') {
            // The tag "mspace" gives all letters cells of one width, and each stands in the middle of its cell.
            letter.Origin.X = (_cells.back() - advance) / 2;
            // The cell replaces the advance and the letter spacing. A letter 10 wide in a cell of
            // 16 starts 3 to the right; until Arrange adds its place in the line, Origin holds
            // just this offset.
            letter.Advance = _cells.back();
        }
        letter.Link = _openLinks.empty() ? -1 : _openLinks.back();
        if (!_colours.empty()) {
            letter.Tint = _colours.back();
        }
        _letters.push_back(std::move(letter));
    }

    const TextStyle& _style;
    std::vector<std::string>& _links;
    std::vector<Letter> _letters;
    std::vector<Colour> _colours;
    std::vector<float> _sizes;
    std::vector<float> _cells;
    std::vector<int> _openLinks;
};

// If the text is too large and the style allows a smaller size, searches by halves for a scale
// that fits. The smallest size is taken even if the text doesn't fit at that size.
TextLayout::TextLayout(std::string_view text, const TextStyle& style, const Rect& rect) {
    std::vector<Letter> read = Reader(style, _links).Read(text);
    auto fits = [&](float scale) {
        // A scale at which a word had to be cut doesn't count as fitting, even if the size would.
        // The small tolerance absorbs rounding errors.
        bool isWhole = Arrange(read, style, rect.Width, scale);
        return isWhole && _size.X <= rect.Width * 1.0001f && _size.Y <= rect.Height * 1.0001f;
    };
    float scale = 1;
    if (style.MinimumSize > 0 && style.MinimumSize < style.Size && !fits(1)) {
        float fitting = style.MinimumSize / style.Size;
        float tooLarge = 1;
        // `tooLarge` has failed, and `fitting` has passed or is the minimum. From size 40 down to
        // 20, the range of 0.5 to 1 is below 0.005 after seven halvings.
        while (tooLarge - fitting > 0.005f) {
            scale = (fitting + tooLarge) / 2;
            (fits(scale) ? fitting : tooLarge) = scale;
        }
        scale = fitting;
    }
    // The last try may have been one that failed, so the letters are arranged once more at the
    // chosen scale.
    Arrange(read, style, rect.Width, scale);
    _textSize = style.Size * scale;

    // Negative if the text is too high; in the middle, it then sticks out equally at both ends.
    float rest = rect.Height - _size.Y;
    float top = rect.Top() - (style.Vertical == VerticalAlignment::Top      ? 0
                              : style.Vertical == VerticalAlignment::Middle ? rest / 2
                                                                            : rest);
    for (TextLine& line : _lines) {
        // The width leaves out blanks at the end, so they don't push centred or right-aligned
        // lines aside.
        float free = rect.Width - line.Width;
        Vector2 shift{rect.X + (style.Horizontal == HorizontalAlignment::Left     ? 0
                                : style.Horizontal == HorizontalAlignment::Centre ? free / 2
                                                                                  : free),
                      top};
        line.Left += shift.X;
        line.Baseline += shift.Y;
        for (std::size_t i = 0; i < line.LetterCount; ++i) {
            Letter& letter = _letters[line.FirstLetter + i];
            letter.Origin += shift;
            // Until here the box was relative to the letter's origin, so the origin has to be
            // shifted first.
            letter.Box.X += letter.Origin.X;
            letter.Box.Y += letter.Origin.Y;
        }
    }
}

// Measures at full size, whatever minimum the style has. A width of 0 means no wrapping.
Vector2 TextLayout::PreferredSize(std::string_view text, const TextStyle& style, float width) {
    TextLayout layout;
    layout.Arrange(Reader(style, layout._links).Read(text), style, width, 1);
    return layout._size;
}

bool TextLayout::Arrange(const std::vector<Letter>& read, const TextStyle& style, float width, float scale) {
    // Starts from the unscaled letters, so that repeated tries don't multiply their scales.
    _letters = read;
    _lines.clear();
    _size = {};
    bool isWhole = true;
    // Says that another line has to follow. An empty text gets no line, while one that ends with a
    // line break gets an empty line after it.
    bool endsOpen = !read.empty();
    for (std::size_t begin = 0; endsOpen;) {
        float x = 0;
        std::size_t end = begin;
        std::size_t lastBreak = begin;
        endsOpen = false;
        while (end < read.size()) {
            const Letter& letter = read[end];
            float advance = letter.Advance * scale;
            // `end > begin` puts at least one letter into a line; without it, a letter wider than
            // the line would keep the loop from ending.
            if (style.Wrap && width > 0 && end > begin && !IsBlank(letter.Character) && x + advance > width * 1.0001f) {
                isWhole = isWhole && lastBreak > begin;
                // Goes back to the last break, or cuts the word if there is none. With letters 10
                // wide and a width of 50, "aa bbb" overflows at its sixth letter, and the next
                // line begins with "bbb".
                end = lastBreak > begin ? lastBreak : end;
                endsOpen = true;
                break;
            }
            x += advance;
            ++end;
            if (BreaksAfter(letter.Character)) {
                lastBreak = end;
            }
            if (letter.Character == '\n') {
                endsOpen = true;
                break;
            }
        }

        TextLine line{begin, end - begin};
        // An empty last line has no letters to measure, so it takes the size of the text's last
        // letter.
        float size = begin < end ? 0 : read.back().Size * scale;
        x = 0;
        for (std::size_t i = begin; i < end; ++i) {
            Letter& letter = _letters[i];
            letter.Size *= scale;
            letter.Advance *= scale;
            letter.Box = {letter.Box.X * scale, letter.Box.Y * scale, letter.Box.Width * scale,
                          letter.Box.Height * scale};
            letter.Line = static_cast<int>(_lines.size());
            letter.Origin = {x + letter.Origin.X * scale, 0};
            x += letter.Advance;
            if (!IsBlank(letter.Character)) {
                line.Width = x;
            }
            size = std::max(size, letter.Size);
        }
        // The line spacing applies from the second line on, so the first one stays at the top.
        line.Height = size * LineHeight * (_lines.empty() ? 1 : style.LineSpacing);
        _size = {std::max(_size.X, line.Width), _size.Y + line.Height};
        // The baseline lies one descent above the line's lower edge. It depends on the largest
        // letter, so the letters get their Y in a second loop.
        line.Baseline = -_size.Y + size * FontSet::Descent;
        for (std::size_t i = begin; i < end; ++i) {
            _letters[i].Origin.Y = line.Baseline;
        }
        _lines.push_back(line);
        begin = end;
    }
    return isWhole;
}

// Tests the places of the resting layout, advance by line height; letters that were moved or
// turned are still found where they were. The pointer leads into this layout.
const std::string* TextLayout::LinkAt(Vector2 point) const {
    for (const Letter& letter : _letters) {
        Rect area{letter.Origin.X, letter.Origin.Y - FontSet::Descent * letter.Size, letter.Advance,
                  LineHeight * letter.Size};
        if (letter.Link >= 0 && area.Contains(point)) {
            return &_links[static_cast<std::size_t>(letter.Link)];
        }
    }
    return nullptr;
}

// Multiplies like complex numbers. `turn` is the cosine and sine times a scale, so one step both
// rotates and scales: {0, 1} takes {1, 0} to {0, 1}.
static Vector2 Rotated(Vector2 v, Vector2 turn) {
    return {v.X * turn.X - v.Y * turn.Y, v.X * turn.Y + v.Y * turn.X};
}

// Takes a point of the resting layout to where the letter's movement has brought it.
Vector2 Letter::Place(Vector2 point) const {
    return Origin + Moved + Rotated(point - Origin, Turned);
}

Vector2 Letter::Centre() const {
    // Half the height of a capital letter.
    return Place(Sprite ? Box.Centre() : Origin + Vector2{Advance / 2, Size * 0.35f});
}

// Adds to earlier turns instead of replacing them. A quarter turn around {0, 0} takes an origin of
// {10, 0} to {0, 10}, so Moved becomes {-10, 10} while Origin stays.
void Letter::Turn(Vector2 pivot, float radians, float scale) {
    Vector2 turn{std::cos(radians) * scale, std::sin(radians) * scale};
    Moved = pivot + Rotated(Origin + Moved - pivot, turn) - Origin;
    Turned = Rotated(Turned, turn);
}

void TextLayout::ResetLetters() {
    for (auto& letter : _letters) {
        // {1, 0} is no rotation at a scale of 1.
        letter.Turned = {1, 0};
        letter.Moved = {};
        letter.Corners = {};
        letter.Flash = 0;
    }
    FirstOnTop = false;
}

// Makes a text show its tags as they are written. With the joiner behind "<", the tag's name no
// longer matches any that IsTag knows, and AddText hides the joiner.
std::string EscapeTags(std::string_view text) {
    std::string result;
    for (std::size_t at = 0; at < text.size();) {
        const auto begin = at;
        const char32_t c = Text::NextCharacter(text, at);
        // No name has control characters: a line break would push away what stands beside it.
        if (c < ' ' || (c >= 0x7F && c < 0xA0)) {
            continue;
        }
        // Copies the character's own bytes, as NextCharacter has moved `at` behind them.
        result += text.substr(begin, at - begin);
        if (c == '<') {
            result += WordJoiner;
        }
    }
    return result;
}

}  // namespace Engine

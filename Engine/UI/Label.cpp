/*
 * Measures, lays out and draws a text. The members are plain data that change without notice, so
 * both caches keep a copy of the text, style and width or rectangle they were made from, and
 * compare it on each request.
 */
#include "Engine/UI/Label.h"

#include "Engine/UI/Camera.h"

namespace Engine {

COMPONENT(Label);

TextStyle Label::Style() const {
    return {.Size = Size,
            .MinimumSize = MinimumSize,
            .Horizontal = Horizontal,
            .Vertical = Vertical,
            .Wrap = Wrap,
            .RichText = RichText,
            .LineSpacing = LineSpacing,
            .LetterSpacing = LetterSpacing};
}

// The mask stays on when Text is set directly afterwards.
void Label::SetName(std::string_view name) {
    Text = EscapeTags(name);
    Masked = true;
}

Vector2 Label::PreferredSize() const {
    return PreferredSize(Wrap ? OwnTransform().Rect().Width : 0);
}

Vector2 Label::PreferredSize(float width) const {
    // A layout pass asks for the width without a limit and for the height with one. With a slot
    // for each, the two don't push each other out. The initial width of -1 makes the first request
    // miss.
    auto& known = _measured[width > 0 ? 1 : 0];
    auto style = Style();
    if (known.Width != width || known.Text != Text || known.Style != style) {
        known = {Text, style, width, TextLayout::PreferredSize(Text, style, width)};
    }
    return known.Size;
}

LayoutSize Label::MeasureWidth() {
    return {0, PreferredSize(0).X, 0};
}

const TextLayout& Label::Letters() const {
    auto style = Style();
    auto rect = OwnTransform().Rect();
    if (!_layout || _laidRect != rect || _laidText != Text || _laidStyle != style) {
        _layout.emplace(Text, style, rect);
        _laidRect = rect;
        _laidText = Text;
        _laidStyle = style;
    }
    return *_layout;
}

// Letters must run first, as it creates the layout or renews it. What effects then change stays in
// that layout until the next reset or new layout.
TextLayout& Label::PlainLetters() {
    Letters();
    _layout->ResetLetters();
    return *_layout;
}

std::optional<std::string> Label::LinkAt(Vector2 screenPoint, const Handle<Camera>& camera) const {
    auto point = ScreenToLocal(OwnTransform(), screenPoint, camera);
    const auto* link = point ? Letters().LinkAt(*point) : nullptr;
    return link ? std::optional(*link) : std::nullopt;
}

void Label::Draw(Painter& painter, const Placement& placement) {
    if (Text.empty()) {
        return;
    }
    const auto& letters = Letters();
    if (Masked) {
        // Accents on capitals, cedillas and the hook of a "j" reach that far beyond their line.
        const float reach = letters.TextSize() / 10 + Outline;
        // Negative insets widen the mask: size 36 with an outline of 2 gives 3.6 + 2 = 5.6 units
        // on each side.
        painter.PushMask(placement.ToScreen, OwnTransform().Rect(),
                         {.Left = -reach, .Right = -reach, .Top = -reach, .Bottom = -reach});
    }
    painter.DrawText(placement, letters,
                     {.Fill = Tint(),
                      .Corners = Corners,
                      .Outline = Outline,
                      .OutlineColour = OutlineColour,
                      .Shadow = Shadow,
                      .ShadowColour = ShadowColour});
    if (Masked) {
        painter.PopMask();
    }
}

}  // namespace Engine

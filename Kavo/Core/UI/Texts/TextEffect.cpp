/*
 * Before a canvas is drawn, the letters of a label are made plain and then passed through its
 * enabled effects in turn, so changes add up within one drawing but not from one to the next.
 * CurvedText places letters by their share of the width, while the letter-by-letter effects turn
 * Progress into a time for each visible letter and give the curve's value to ApplyTo.
 */
#include "Kavo/Core/UI/Texts/TextEffect.h"

#include "Engine/UI/Canvas.h"

namespace Kavo::Core {

COMPONENT(CurvedText);
COMPONENT(OpacityText);
COMPONENT(ScaleText);

void TextEffect::OnEnabled() {
    Component::OnEnabled();
    _beforeDraw = Canvas::BeforeDraw.Subscribe(this, &TextEffect::OnBeforeDraw);
}

void TextEffect::OnDisabled() {
    _beforeDraw = {};
    if (auto label = Get<Label>()) {
        label->PlainLetters();
    }
    Component::OnDisabled();
}

// The first effect of the object applies all of them.
void TextEffect::OnBeforeDraw() {
    auto effects = Owner().All<TextEffect>();
    std::erase_if(effects, [](const auto& effect) { return !effect->IsActiveAndEnabled(); });
    auto label = Get<Label>();
    if (label && effects.front().Get() == this) {
        auto& text = label->PlainLetters();
        for (const auto& effect : effects) {
            effect->ApplyEffect(*label, text);
        }
    }
}

void CurvedText::ApplyEffect(const Label& label, TextLayout& text) {
    auto rect = label.OwnTransform().Rect();
    float from = rect.X;
    float to = rect.Right();
    if (Mode == CurveMode::Dynamic) {
        // The bounds start reversed so that the first line replaces both. Without lines the width
        // stays negative and the method returns below.
        from = std::numeric_limits<float>::max();
        to = std::numeric_limits<float>::lowest();
        for (const auto& line : text.Lines()) {
            from = std::min(from, line.Left);
            to = std::max(to, line.Left + line.Width);
        }
    }
    float width = to - from;
    if (width <= 0 || Curve.IsEmpty()) {
        return;
    }
    for (auto& letter : text.Letters()) {
        Vector2 centre = letter.Centre();
        float at = std::clamp((centre.X - from) / width, 0.0f, 1.0f);
        float before = std::max(at - 0.001f, 0.0f);
        float after = std::min(at + 0.001f, 1.0f);
        // At the ends one of the two samples is clamped, so the difference is divided by their
        // real distance.
        float slope = (Curve.At(after) - Curve.At(before)) / (after - before);
        letter.Turn(centre, std::atan(slope * Amplitude / width));
        letter.Moved.Y += Curve.At(at) * Amplitude;
    }
}

void LetterByLetterEffect::ApplyEffect(const Label& label, TextLayout& text) {
    auto visible = std::ranges::count_if(text.Letters(), &Letter::Visible);
    // The last letter ends just at Progress 1: three letters with a LetterDuration of 0.5 begin at
    // 0, 0.25 and 0.5.
    float stagger = visible > 1 ? (1 - LetterDuration) / static_cast<float>(visible - 1) : 0;
    float start = 0;
    for (auto& letter : text.Letters()) {
        if (letter.Visible) {
            float time = LetterDuration > 0 ? (Progress - start) / LetterDuration : Progress >= start ? 1.0f : 0.0f;
            ApplyTo(letter, Curve.At(std::clamp(time, 0.0f, 1.0f)), label);
            start += stagger;
        }
    }
}

void OpacityText::ApplyTo(Letter& letter, float value, const Label&) {
    for (auto& corner : letter.Corners) {
        // Multiplying keeps the alpha that the label or an earlier effect gave.
        corner.A *= std::clamp(value, 0.0f, 1.0f);
    }
}

void ScaleText::ApplyEffect(const Label& label, TextLayout& text) {
    text.FirstOnTop = ReverseDrawOrder;
    LetterByLetterEffect::ApplyEffect(label, text);
}

void ScaleText::ApplyTo(Letter& letter, float value, const Label& label) {
    auto field = label.OwnTransform().Rect();
    // With both blends at 0 the pivot is the middle of the letter on its baseline.
    Vector2 pivot{Lerp(letter.Centre().X, field.Centre().X, std::clamp(LetterCenterToFieldCenterBlend, 0.0f, 1.0f)),
                  Lerp(letter.Place(letter.Origin).Y, field.Y, std::clamp(BaselineToFieldBottomBlend, 0.0f, 1.0f))};
    letter.Turn(pivot, 0, value);
}

}  // namespace Kavo::Core

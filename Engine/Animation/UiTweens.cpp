/*
 * Builds tweens for parts of the user interface by telling the shared helpers how to read and
 * write one value of a target. Plain fields go through Member with a pointer to the field; values
 * behind methods, or inside another field, go through Property with a getter and a setter.
 */
#include "Engine/Animation/Tween.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Graphic.h"
#include "Engine/UI/Layouts.h"
#include "Engine/UI/ScrollView.h"
#include "Engine/UI/Slider.h"

namespace Engine {

Tween Tween::Fade(const Handle<CanvasGroup>& group, float to, double seconds) {
    return Member(group, &CanvasGroup::Alpha, to, seconds);
}

Tween Tween::Fade(const Handle<Graphic>& graphic, float to, double seconds) {
    // Writes the alpha alone, so a change to the other channels meanwhile is kept.
    return Property(
        graphic, [](Graphic& seen) { return seen.Colour.A; }, [](Graphic& seen, float alpha) { seen.Colour.A = alpha; },
        to, seconds);
}

Tween Tween::Colour(const Handle<Graphic>& graphic, Engine::Colour to, double seconds) {
    return Member(graphic, &Graphic::Colour, to, seconds);
}

Tween Tween::LookValue(const Handle<Graphic>& graphic, std::string name, float to, double seconds) {
    // The name is copied into both lambdas, because they run long after this call has returned.
    return Property(
        graphic, [name](Graphic& seen) { return seen.Look.Get(name); },
        [name](Graphic& seen, float value) { seen.Look.Set(name, value); }, to, seconds);
}

Tween Tween::LookValue(const Handle<Graphic>& graphic, std::string name, Engine::Colour to, double seconds) {
    // The default colour passed to Get makes it return a colour instead of a number.
    return Property(
        graphic, [name](Graphic& seen) { return seen.Look.Get(name, Engine::Colour()); },
        [name](Graphic& seen, Engine::Colour value) { seen.Look.Set(name, value); }, to, seconds);
}

Tween Tween::Slide(const Handle<Slider>& slider, float to, double seconds) {
    return Property(slider, &Slider::Value, &Slider::SetValue, to, seconds);
}

Tween Tween::Scroll(const Handle<ScrollView>& view, Vector2 to, double seconds) {
    return Property(view, &ScrollView::NormalizedPosition, &ScrollView::SetNormalizedPosition, to, seconds);
}

Tween Tween::PreferredHeight(const Handle<LayoutElement>& element, float to, double seconds) {
    return Member(element, &LayoutElement::PreferredHeight, to, seconds);
}

}  // namespace Engine

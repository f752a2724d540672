/*
 * Keeps a value in the Look of a graphic from enabling to disabling, written anew at each late
 * update. The vertical gradient is written just when it is set.
 */
#include "Kavo/Core/UI/Graphics/LookEffect.h"

namespace Kavo::Core {

COMPONENT(TintedSpriteRenderer);
COMPONENT(ImageSaturationEffect);
COMPONENT(GraphicMaterialFloatController);
COMPONENT(SpriteVerticalGradient);

void LookEffect::OnEnabled() {
    Component::OnEnabled();
    _graphic = Get<Graphic>();
    // Kept as a copy, since PropertyName may change meanwhile and OnDisabled must remove the name
    // that was set.
    _applied = Name();
    Apply();
}

void LookEffect::Apply() {
    if (_graphic) {
        _graphic->Look.Set(_applied, Value());
    }
}

void LookEffect::OnDisabled() {
    if (_graphic) {
        _graphic->Look.Remove(_applied);
    }
    Component::OnDisabled();
}

void SpriteVerticalGradient::SetGradient(const Gradient& gradient) {
    if (auto graphic = Get<Graphic>()) {
        graphic->Look.Set("_TopColor", gradient.At(1));
        graphic->Look.Set("_BottomColor", gradient.At(0));
    }
}

}  // namespace Kavo::Core

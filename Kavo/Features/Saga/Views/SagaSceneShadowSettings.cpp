/*
 * Replaces the shared shadow settings while the component is enabled, and puts back those it found
 * when it is disabled.
 */
#include "Kavo/Features/Saga/Views/SagaSceneShadowSettings.h"

namespace Kavo::Features::Saga {

COMPONENT(SagaSceneShadowSettings);

ShadowSettings& ShadowSettings::Active() {
    static ShadowSettings active;
    return active;
}

void SagaSceneShadowSettings::OnEnabled() {
    Component::OnEnabled();
    _previous = std::exchange(ShadowSettings::Active(), Settings);
}

void SagaSceneShadowSettings::OnDisabled() {
    ShadowSettings::Active() = _previous;
    Component::OnDisabled();
}

}  // namespace Kavo::Features::Saga

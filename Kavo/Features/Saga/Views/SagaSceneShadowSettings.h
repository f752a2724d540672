#pragma once

#include "Engine/Scene/SceneObject.h"

namespace Kavo::Features::Saga {

// How far and how finely shadows are drawn. Splits are shares of the distance.
struct ShadowSettings {
    float MaxDistance = 50;
    int CascadeCount = 4;
    float Cascade2Split = 0.25f;
    Vector2 Cascade3Split{0.1f, 0.3f};
    Vector3 Cascade4Split{0.123f, 0.293f, 0.536f};
    float LastBorder = 0.1f;
    float DepthBias = 0.1f;
    float NormalBias = 0.5f;

    // The settings that the renderer uses now, for all cameras.
    static ShadowSettings& Active();
    bool operator==(const ShadowSettings&) const = default;
};
BOOST_DESCRIBE_STRUCT(ShadowSettings, (),
                      (MaxDistance, CascadeCount, Cascade2Split, Cascade3Split, Cascade4Split, LastBorder, DepthBias,
                       NormalBias))

// Gives an island its own shadow settings, as long as it is there.
class SagaSceneShadowSettings : public Component {
public:
    ShadowSettings Settings;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    ShadowSettings _previous;

    BOOST_DESCRIBE_CLASS(SagaSceneShadowSettings, (Component), (Settings), (), ())
};

}  // namespace Kavo::Features::Saga

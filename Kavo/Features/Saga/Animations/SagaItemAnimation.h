#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/UI/SpriteRenderer.h"

namespace Kavo::Features::Saga {

// How a thing on an island comes and goes.
enum class SagaItemAnimationType : std::uint8_t { StretchAndSquash, JumpAndSpin, UseAnimatedContainer };
BOOST_DESCRIBE_ENUM(SagaItemAnimationType, StretchAndSquash, JumpAndSpin, UseAnimatedContainer)

// One number for several things.
struct OverrideFloatValue {
    float Value = 0;
};
BOOST_DESCRIBE_STRUCT(OverrideFloatValue, (), (Value))

// Carries a thing to its place by a clip: on a parachute, by crane.
class ItemAnimatedConteinerView : public Component {
public:
    // At the holder's place, turned and as large as it is.
    void Init(SceneObject& item);
    Task<> PlayAnimationAsync(CancellationToken token);
    double Duration() const { return _animation->Find()->Length(); }

private:
    Handle<ClipPlayer> _animation;
    Handle<RectTransform> _holder;

    BOOST_DESCRIBE_CLASS(ItemAnimatedConteinerView, (Component), (), (), (_animation, _holder))
};

// A thing on an island that can appear, disappear and flash. A newer animation ends the one that runs, and begins at
// rest. A cancelled one stops where it is, and ends quietly.
class SagaItemAnimation : public Component {
public:
    static constexpr float FlashSpawnDuration = 0.5f;

    // What is scaled, moved and turned. The object itself without one; else the object hangs on it from the start.
    Handle<RectTransform> Pivot;
    SagaItemAnimationType AnimationType = SagaItemAnimationType::StretchAndSquash;
    float Duration = 0.2f;
    Ref<const OverrideFloatValue> DurationOverride;  // in its place
    float Amplitude = 1;                             // of a jump, in the pivot's units
    Template<ItemAnimatedConteinerView> AnimatedConteiner;
    Template<> Fx;  // goes when its particles have
    std::vector<Handle<SpriteRenderer>> Shadows;

    // Its task was paid for.
    bool Purchased = false;

    Task<> ShowAsync(CancellationToken token);
    // The object is off afterwards.
    Task<> HideAsync(CancellationToken token);
    // It can be bought from now on, and so is there.
    Task<> UnlockAsync(CancellationToken token);
    // At rest at once, on or off.
    void ResetToDefault(bool active);

    void OnCreated() override;

private:
    // All together over a time, and each over a share of it.
    struct Step {
        float Share;
        Vector3 Scale;
        Ease ScaleEase = Ease::InOutSine;
        std::optional<float> Height;
        Ease HeightEase = Ease::OutSine;
        float Turn = 0;  // degrees
        Ease TurnEase = Ease::Linear;
    };

    float Seconds() const { return DurationOverride ? DurationOverride->Value : Duration; }
    Vector3 Scaled(Vector3 by) const { return {_scale.X * by.X, _scale.Y * by.Y, _scale.Z * by.Z}; }
    Sequence Build(Vector3 from, std::initializer_list<Step> steps) const;
    Task<> PlayAsync(Sequence sequence, CancellationToken token);
    // False if it was cut short.
    Task<bool> PlayContainerAsync(CancellationToken token);
    void Stop();
    void PutBack();
    void SetStanding(bool isStanding);

    void Flash(float seconds);
    void ShowFlash(float progress);
    void SpawnEffect();
    void SetShadowsActiveState(bool active);
    void FadeInShadows(float seconds);

    Vector3 _scale;
    Vector3 _position;
    Quaternion _rotation;
    Tween _running;
    CancellationSource _carrying;  // by a container
    Tween _flash;
    std::vector<Handle<Graphic>> _flashSlots;
    std::vector<float> _shadowAlphas;

    BOOST_DESCRIBE_CLASS(SagaItemAnimation, (Component),
                         (Pivot, AnimationType, Duration, DurationOverride, Amplitude, AnimatedConteiner, Fx, Shadows),
                         (), ())
};

}  // namespace Kavo::Features::Saga

#pragma once

#include "Engine/Animation/ClipPlayer.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Assets/Template.h"
#include "Engine/UI/SpriteRenderer.h"

namespace Kavo::Features::Saga {

// How a thing on an island comes and goes.
enum class SagaItemAnimationType : std::uint8_t { StretchAndSquash, JumpAndSpin, UseAnimatedContainer };
BOOST_DESCRIBE_ENUM(SagaItemAnimationType, StretchAndSquash, JumpAndSpin, UseAnimatedContainer)

// A number in an asset of its own, which several things can share.
struct OverrideFloatValue {
    float Value = 0;
};
BOOST_DESCRIBE_STRUCT(OverrideFloatValue, (), (Value))

// Carries a thing to its place by a clip: on a parachute, by crane.
class ItemAnimatedConteinerView : public Component {
public:
    // Moves the item to the holder's place; it keeps its own rotation and size.
    void Init(SceneObject& item);
    Task<> PlayAnimationAsync(CancellationToken token);
    double Duration() const { return _animation->Find()->Length(); }

private:
    Handle<ClipPlayer> _animation;
    Handle<RectTransform> _holder;

    BOOST_DESCRIBE_CLASS(ItemAnimatedConteinerView, (Component), (), (), (_animation, _holder))
};

// A thing on an island that can appear, disappear and flash. A newer animation ends the one that runs, and begins with
// the thing in its normal place. A cancelled animation stops where it is, and ends quietly.
class SagaItemAnimation : public Component {
public:
    static constexpr float FlashSpawnDuration = 0.5f;

    // What is scaled, moved and turned. If it is empty, that is this object itself; another one becomes the parent of
    // this object when it is created.
    Handle<RectTransform> Pivot;
    SagaItemAnimationType AnimationType = SagaItemAnimationType::StretchAndSquash;
    float Duration = 0.2f;
    Ref<const OverrideFloatValue> DurationOverride;  // replaces Duration
    float Amplitude = 1;                             // of a jump, in the pivot's units
    Template<ItemAnimatedConteinerView> AnimatedConteiner;
    Template<> Fx;  // an effect that goes when its particles have
    std::vector<Handle<SpriteRenderer>> Shadows;

    // Whether something that this thing belongs to was bought.
    bool Purchased = false;

    Task<> ShowAsync(CancellationToken token);
    // Switches the object off at the end.
    Task<> HideAsync(CancellationToken token);
    // Lets the thing appear with a flash, because what it belongs to can be bought from now on.
    Task<> UnlockAsync(CancellationToken token);
    // Ends all animations, puts the thing in its normal place, and switches it on or off.
    void ResetToDefault(bool active);

    void OnCreated() override;

private:
    // One part of an animation. It takes a share of the whole duration.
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
    // Returns false if the animation was cut short.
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
    CancellationSource _carrying;  // ends the animation with a container
    Tween _flash;
    std::vector<Handle<Graphic>> _flashSlots;
    std::vector<float> _shadowAlphas;

    BOOST_DESCRIBE_CLASS(SagaItemAnimation, (Component),
                         (Pivot, AnimationType, Duration, DurationOverride, Amplitude, AnimatedConteiner, Fx, Shadows),
                         (), ())
};

}  // namespace Kavo::Features::Saga

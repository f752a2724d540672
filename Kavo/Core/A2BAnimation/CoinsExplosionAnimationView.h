#pragma once

#include "Base/Random.h"
#include "Engine/Animation/Curve.h"
#include "Engine/Assets/Template.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"

namespace Kavo::Core {

// How the coins of an explosion fly. Where nothing else is said, a Randomize value is the share by which a coin may
// differ from the set value. The curves below MainProgressionCurve run over the way flown, not over time.
struct CoinsExplosionMotionData {
    float Duration = 1;
    float RandomizeDuration = 0;
    float StartDelay = 0;
    Curve MainProgressionCurve = Curve::Straight({0, 0}, {1, 1});  // the share of the way flown, over time

    float MainScale = 1;
    float RandomizeScale = 0;
    Curve MainScaleCurve = Curve::Constant(1);
    Curve RandomToMainScaleCurve = Curve::Constant(1);  // from the main scale, at 0, to the coin's own

    // The coins start evenly spaced on a ring, each turned by up to RandomizeStartAngle degrees.
    float StartRadius = 0;
    float RandomizeStartAngle = 0;
    // How far the coins first go outwards, from X to Y, and how far towards the camera.
    Vector2 StartOffset;
    float StartTangentForwardOffset = 0;
    float StartTangentForwardOffsetRandomize = 0;
    // Where the coins bend towards the target: X is a share of the way from the start to it, Y a share of the way from
    // it back to the start.
    float PercentageX = 0;
    float PercentageY = 0;

    Vector3 StartRotation;                          // degrees a second, at most
    Curve LookDirectionCurve = Curve::Constant(0);  // from upright, at 0, to spinning along the way
};
BOOST_DESCRIBE_STRUCT(CoinsExplosionMotionData, (),
                      (Duration, RandomizeDuration, StartDelay, MainProgressionCurve, MainScale, RandomizeScale,
                       MainScaleCurve, RandomToMainScaleCurve, StartRadius, RandomizeStartAngle, StartOffset,
                       StartTangentForwardOffset, StartTangentForwardOffsetRandomize, PercentageX, PercentageY,
                       StartRotation, LookDirectionCurve))

// Coins that spring out on a ring and fly to a target, each on a way of its own; the target may move meanwhile.
//
//     _coins->SetTarget(chest);
//     _coins->SetAmount(8);
//     _coins->SetOnItemCompleteAction([] { ... });  // for each that arrives
//     _coins->Initialize();
//     co_await _coins->PlayFxAsync(token);
class CoinsExplosionAnimationView : public Component {
public:
    float Scaler = 1;  // multiplies the ring's radius and how far the coins spring out
    // If set, the coins end this much nearer to the camera than they started, instead of at the target's depth.
    std::optional<float> OverrideTargetZ;
    bool ShouldSetUiShadowLayer = false;

    void SetTarget(Handle<RectTransform> target) { _target = std::move(target); }
    void SetAmount(int amount) { _amount = amount; }
    void SetOnItemCompleteAction(std::function<void()> onItemComplete) { _onItemComplete = std::move(onItemComplete); }

    // Makes new coins in place of the old ones; none without a target.
    void Initialize();
    // Flies each coin that Initialize() has made once, and ends when all have arrived. When cancelled it ends normally,
    // and the coins stay where they are until the next Initialize(), or until the view is switched off.
    Task<> PlayFxAsync(CancellationToken token = {});

    void OnDisabled() override;

private:
    struct Coin {
        Handle<SceneObject> Object;
        Vector3 Start;
        Vector3 Tangent;
    };

    Coin CreateCoin(float angle);
    BezierFourPoints CurveOf(const Coin& coin, Vector3 target) const;
    void Clear();
    Task<> FlyAsync(Coin coin, CancellationToken token);
    // Returns the value, changed at random by up to `share` of it.
    float Vary(float value, float share) { return value * (1 + _random.NextFloat(-share, share)); }
    float RandomSign() { return _random.Next(2) == 0 ? 1.0f : -1.0f; }

    CoinsExplosionMotionData _motionData;
    Template<> _prefab;
    Handle<SceneObject> _startPoint;
    Handle<RectTransform> _target;
    int _amount = 0;
    std::function<void()> _onItemComplete;
    std::vector<Coin> _coins;
    Random _random;

    BOOST_DESCRIBE_CLASS(CoinsExplosionAnimationView, (Component), (Scaler, OverrideTargetZ, ShouldSetUiShadowLayer),
                         (), (_motionData, _prefab, _startPoint, _amount))
};

}  // namespace Kavo::Core

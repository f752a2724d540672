#pragma once

#include "Base/Random.h"
#include "Engine/Animation/Curve.h"
#include "Engine/Assets/Template.h"
#include "Kavo/Core/A2BAnimation/FlightCurves.h"

namespace Kavo::Core {

// How the coins of an explosion fly. Each Randomize is the share by which a coin differs from the others. Curves of
// progress run along the way, not the time.
struct CoinsExplosionMotionData {
    float Duration = 1;
    float RandomizeDuration = 0;
    float StartDelay = 0;
    Curve MainProgressionCurve = Curve::Straight({0, 0}, {1, 1});  // of the way over time

    float MainScale = 1;
    float RandomizeScale = 0;
    Curve MainScaleCurve = Curve::Constant(1);
    Curve RandomToMainScaleCurve = Curve::Constant(1);  // from the main scale, at 0, to the coin's own

    // The coins start on a ring, evenly but for this many degrees.
    float StartRadius = 0;
    float RandomizeStartAngle = 0;
    // How far outwards they go first, at least and at most, and how far towards the camera.
    Vector2 StartOffset;
    float StartTangentForwardOffset = 0;
    float StartTangentForwardOffsetRandomize = 0;
    // From where they come down on the target: shares of the way to it, and of the height above it.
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
    float Scaler = 1;  // of the ring and of how far they go outwards
    // The coins end this much nearer than they started, not at the target's depth.
    std::optional<float> OverrideTargetZ;
    bool ShouldSetUiShadowLayer = false;

    void SetTarget(Handle<RectTransform> target) { _target = std::move(target); }
    void SetAmount(int amount) { _amount = amount; }
    void SetOnItemCompleteAction(std::function<void()> onItemComplete) { _onItemComplete = std::move(onItemComplete); }

    // Makes the coins, in place of those there are. Without a target there are none.
    void Initialize();
    // Each coin once. Ends when all have arrived; when cancelled, quietly: the coins then stay where they are until
    // the next Initialize, or until the view is switched off.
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
    // The value, up to that share more or less.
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

/*
 * Makes a ring of hidden coins and flies them to a target along cubic curves. Initialize() fills
 * _coins and has to run before PlayFxAsync(), which waits out the delay and starts one FlyAsync()
 * for each coin that still exists. A flight asks CurveOf() for a new curve at every step, so it
 * follows a target that moves. A coin that arrives destroys its own object; Clear() destroys those
 * that are left, on the next Initialize() or when the view is switched off.
 */
#include "Kavo/Core/A2BAnimation/CoinsExplosionAnimationView.h"

#include "Engine/Animation/Tween.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/Scene/Layers.h"
#include "Kavo/Core/A2BAnimation/Flying3DObject.h"
#include "Kavo/Core/Utility/SceneObjects.h"

namespace Kavo::Core {

COMPONENT(CoinsExplosionAnimationView);

void CoinsExplosionAnimationView::Initialize() {
    // Comes before the check of the target, so that no old coins are left to fly when there is no
    // target.
    Clear();
    if (!_target) {
        return;
    }
    for (int i = 0; i < _amount; i++) {
        const float turned = _random.NextFloat(-_motionData.RandomizeStartAngle, _motionData.RandomizeStartAngle);
        // Four coins get the angles 0, 90, 180 and 270, each plus its own random turn. With an
        // amount of 0 the loop doesn't run, so nothing is divided by 0.
        _coins.push_back(CreateCoin(360.0f * static_cast<float>(i) / static_cast<float>(_amount) + turned));
    }
}

CoinsExplosionAnimationView::Coin CoinsExplosionAnimationView::CreateCoin(float angle) {
    // Angle 0 points up and larger angles go anticlockwise, so 90 points to the left.
    const auto outwards = Quaternion::AngleAxis(angle, {0, 0, 1}) * Vector3(0, 1, 0);
    const float reach = _random.NextFloat(_motionData.StartOffset.X, _motionData.StartOffset.Y);
    const float forwards = _motionData.StartTangentForwardOffset *
                           (1 + _random.NextFloat(0, _motionData.StartTangentForwardOffsetRandomize));
    Coin coin;
    coin.Start = _startPoint->OwnTransform().Position() + outwards * (Scaler * _motionData.StartRadius);
    // The camera looks along positive z, so taking away from z brings the tangent nearer to it.
    coin.Tangent = coin.Start + outwards * (Scaler * reach) - Vector3(0, 0, Scaler * forwards);
    coin.Object = Instantiate(_prefab, nullptr);
    if (ShouldSetUiShadowLayer) {
        SetLayerRecursively(*coin.Object, Layers::Index("UIShadows"));
    }
    coin.Object->OwnTransform().SetPosition(coin.Start);
    // The coin stays hidden through the start delay, until FlyAsync() switches it on.
    coin.Object->SetActive(false);
    return coin;
}

BezierFourPoints CoinsExplosionAnimationView::CurveOf(const Coin& coin, Vector3 target) const {
    if (OverrideTargetZ) {
        target.Z = coin.Start.Z - *OverrideTargetZ;
    }
    // The second tangent, where the coin bends. From (0, 0) to (10, 20) with both percentages at
    // 0.25 it is (2.5, 15): x counts from the start, y from the target. Only x is limited to the
    // way between the two.
    const Vector3 above(Lerp(coin.Start.X, target.X, std::clamp(_motionData.PercentageX, 0.0f, 1.0f)),
                        Lerp(target.Y, coin.Start.Y, _motionData.PercentageY), target.Z);
    return {coin.Start, coin.Tangent, above, target};
}

Task<> CoinsExplosionAnimationView::PlayFxAsync(CancellationToken token) {
    if (!co_await Quietly(Delay(_motionData.StartDelay, token))) {
        co_return;
    }
    std::vector<Task<>> flights;
    // Goes over a copy, because a completion callback may call Initialize() and so change _coins.
    // Coins that have already arrived have no object any more and are skipped.
    for (const auto& coin : std::vector(_coins)) {
        if (coin.Object) {
            flights.push_back(FlyAsync(coin, token));
        }
    }
    co_await WhenAll(std::move(flights));
}

// Takes the coin by value, since the coroutine goes on after the caller's loop variable is gone.
Task<> CoinsExplosionAnimationView::FlyAsync(Coin coin, CancellationToken token) {
    const auto& motion = _motionData;
    const float ownScale = Vary(motion.MainScale, motion.RandomizeScale);
    Vector3 spin = motion.StartRotation;
    // Each axis gets between 30 and 100 percent of its set speed, in either direction, so the
    // coins don't spin alike.
    for (float* degrees : {&spin.X, &spin.Y, &spin.Z}) {
        *degrees *= _random.NextFloat(0.3f, 1) * RandomSign();
    }
    auto end = _target ? _target->Position() : coin.Start;
    auto move = [&](float time) {
        // If the target is gone, the coin flies to where the target was last.
        end = _target ? _target->Position() : end;
        // Built anew at each step from the fixed start and the target's present place. The
        // progress carries over, so a target that moves bends the rest of the way without starting
        // it again.
        const auto curve = CurveOf(coin, end);
        const float progress = motion.MainProgressionCurve.At(time);
        const float own = std::clamp(motion.RandomToMainScaleCurve.At(progress), 0.0f, 1.0f);
        const float turning = std::clamp(motion.LookDirectionCurve.At(progress), 0.0f, 1.0f);
        auto& transform = coin.Object->OwnTransform();
        transform.SetPosition(curve.Evaluate(progress));
        transform.SetLocalScale(Lerp(motion.MainScale, ownScale, own) * motion.MainScaleCurve.At(progress));
        // At 0 the rotation isn't touched at all, so the coin keeps the one from its prefab.
        if (turning > 0) {
            const auto seconds = static_cast<float>(FrameLoop::Current().Scaled());
            transform.SetRotation(Quaternion::Slerp(
                {}, curve.EvaluateOrientation(progress, AxisType::Y) * Quaternion::FromEuler(spin * seconds), turning));
        }
    };
    coin.Object->SetActive(true);
    // Sets place and size at once, so that the coin doesn't show with its prefab's size before the
    // tween's first step.
    move(0);
    auto flight = Tween::Value(0, 1, Vary(motion.Duration, motion.RandomizeDuration), move);
    flight.Eased(Ease::Linear).LinkTo(coin.Object);
    // The coin may have been destroyed with the view.
    if (!co_await Quietly(flight.Done(token)) || !coin.Object) {
        // A cancelled coin leaves here, before the callback and Destroy(), so it stays where it is
        // and doesn't count as arrived.
        co_return;
    }
    if (_onItemComplete) {
        _onItemComplete();
    }
    if (auto item = coin.Object->Get<IFlying3DObject>()) {
        item->Release(true);
    }
    Destroy(coin.Object);
}

void CoinsExplosionAnimationView::OnDisabled() {
    Clear();
    Component::OnDisabled();
}

void CoinsExplosionAnimationView::Clear() {
    // Empties _coins before the first coin is destroyed, so the list never holds coins that are
    // being cleared.
    for (const auto& coin : std::exchange(_coins, {})) {
        Destroy(coin.Object);
    }
}

}  // namespace Kavo::Core

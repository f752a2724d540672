/*
 * Flies an item from the start point to its target and then sets off an impact effect there.
 * PlayA2bItemSequence chooses between two flights by the power-up's type. On the curve a tweener
 * moves the item; otherwise the item's own component does, and the item is destroyed afterwards.
 * The impact runs detached, so a sequence ends without waiting for it.
 */
#include "Kavo/Bingo/Modules/Basis/PowerUps/PowerUpA2bFxPlayer.h"

#include "Engine/Animation/Particles.h"
#include "Engine/Scene/Layers.h"
#include "Kavo/Core/A2BAnimation/A2bAlongPathTweener.h"
#include "Kavo/Core/A2BAnimation/Flying3DObjectFollowingPath.h"
#include "Kavo/Core/UI/SpaceUtils.h"

namespace Kavo::Bingo::PowerUps {

COMPONENT(PowerUpA2bFxPlayer);

static const ClassLogger Log("PowerUpA2bFxPlayer");

// Plays the effect until its last particle is gone; then the effect goes back to its pool.
static Task<> PlayImpactAsync(InstanceResource effect, Vector3 point, float scale, CancellationToken token) {
    auto& transform = effect->OwnTransform();
    transform.SetPosition(point);
    transform.SetLocalScale(scale);
    effect->SetActive(true);
    float longest = 0;
    // The particle systems play at the same time, so the wait is the longest lifetime, not the
    // sum: 0.5 and 1.2 give 1.2 seconds.
    for (const auto& particles : effect->AllInChildren<Particles>()) {
        particles->Clear(false);
        particles->Play(false);
        longest = std::max(longest, particles->MaxLifetime());
    }
    co_await Delay(longest, token);
}

Task<> PowerUpA2bFxPlayer::PlayA2bItemSequence(FlyingItemData item, CancellationToken token) {
    // Read once, before `item` is moved into the flight. The curve and the impact use this point
    // even if the target moves later.
    auto end = SpaceUtils::OrthographicToUiShadowSpace(*_cameras, item.Target->Position(), _zOffset);
    bool hasOwnPath = item.PowerUpType == Round::PowerUpType::Candy || item.PowerUpType == Round::PowerUpType::Bomb;
    return hasOwnPath ? FlyAlongOwnPathAsync(std::move(item), end, std::move(token))
                      : FlyAlongCurveAsync(std::move(item), end, std::move(token));
}

Task<> PowerUpA2bFxPlayer::FlyAlongCurveAsync(FlyingItemData item, Vector3 end, CancellationToken token) {
    auto start = SpaceUtils::UiToUiShadowSpace(*_cameras, _startPoint->Position(), _zOffset);
    // With the start at height 0, the end at 8 and a share of 0.75, the middle lies at height 2,
    // straight above or below the end.
    const Vector3 middle(end.X, Lerp(end.Y, start.Y, _midPointHeightPercentage), start.Z - _pathCurveForwardOffset);
    item.FlyingItem->SetLayer(Layers::Index("UIShadows"));
    auto tweener = Make<A2bAlongPathTweener>();
    tweener->ShouldRotate = true;
    tweener->UpAxis = _upAxis;
    tweener->OnItemComplete = std::move(item.OnItemComplete);
    co_await tweener->PlayItemAsync(item.FlyingItem, std::make_shared<BezierThreePoints>(start, middle, end),
                                    item.MotionPreset, token);
    // Only OnItemComplete was moved out of `item`, so the effect and the preset can still be used
    // here.
    if (item.ItemFx && !token.IsCancelled()) {
        const auto& preset = *item.MotionPreset;
        // The impact has the size with which the item lands: from 1 to 0.4, a final curve value of
        // 0.5 gives 0.7.
        float scale = Lerp(preset.StartScale, preset.EndScale, std::clamp(preset.ScaleCurve.At(1), 0.0f, 1.0f));
        Forget(PlayImpactAsync(std::move(item.ItemFx), end, scale, token), Log, token);
    }
}

Task<> PowerUpA2bFxPlayer::FlyAlongOwnPathAsync(FlyingItemData item, Vector3 end, CancellationToken token) {
    auto flying = item.FlyingItem->Owner().Get<Flying3DObjectFollowingPath>();
    if (!flying) {
        // The item is destroyed before the throw, or it would stay in the scene.
        Destroy(&item.FlyingItem->Owner());
        throw InvalidOperationError(Text::Format("What flies for {0} has no path of its own.", item.PowerUpType));
    }
    flying->Owner().SetActive(true);
    flying->Init(_startPoint, item.Target, *_cameras);
    // Settled holds back an error until the item has been cleaned up; Rethrow passes it on after
    // that.
    auto flight = co_await Settled(flying->PlayAsync(token));
    // The item may have been destroyed during the wait, so the handle is tested again.
    if (flying) {
        if (!token.IsCancelled()) {
            flying->Release(true);  // its trail fades where it is
        }
        Destroy(&flying->Owner());
    }
    flight.Rethrow();
    // A cancelled flight has no impact and does not report completion.
    if (token.IsCancelled()) {
        co_return;
    }
    if (item.ItemFx) {
        Forget(PlayImpactAsync(std::move(item.ItemFx), end, 1, token), Log, token);
    }
    if (item.OnItemComplete) {
        item.OnItemComplete();
    }
}

}  // namespace Kavo::Bingo::PowerUps

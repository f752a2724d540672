/*
 * Flies rewards along curves from where they are granted to their targets. Each public function
 * works out a start point and a recipe for paths, and FlyAsync() gives the recipe to a tweener
 * together with the prefab and the preset. The start stays fixed during the flight, while the end
 * follows the target.
 */
#include "Kavo/Bingo/Modules/Core/Room/Animations/RewardFlightAnimator.h"

#include "Base/Random.h"
#include "Engine/Scene/Layers.h"
#include "Kavo/Core/A2BAnimation/A2bAlongPathTweener.h"
#include "Kavo/Core/UI/SpaceUtils.h"
#include "Kavo/Features/SkuSystem/FlyingSkuAnimationExtensions.h"

namespace Kavo::Bingo::Room::RewardFlightAnimator {

namespace FlyingSku = Features::SkuSystem::FlyingSkuAnimationExtensions;

static constexpr int MaxFlyingItems = 10;
static constexpr float PathForwardOffset = 7;
static constexpr float ApproachLeadSeconds = 0.1f;
static constexpr float ShadowOffset = 1.5f;

// Creates a curve that ends at the target, and follows the target when it moves.
static Ref<CurveBase> CreatePath(std::function<Vector3()> target, std::function<BezierFourPoints(Vector3 end)> shape) {
    // The curve is built for this position, which is also the one that later moves are compared
    // with.
    auto end = target();
    auto path = std::make_shared<BezierFourPoints>(shape(end));
    // A plain pointer: the curve holds this function, and with a Ref in it would keep itself alive.
    auto reshape = [path = path.get(), shape = std::move(shape)](Vector3 moved) {
        auto [point1, tangent1, tangent2, point2] = shape(moved).Points();
        // The points change within the same curve object, so an item that is under way stays on
        // its path.
        path->SetControlPoints(point1, tangent1, tangent2, point2);
    };
    path->RecalculationFunc =
        CurveBase::CreateRecalculationOnPositionChange(std::move(target), end, std::move(reshape));
    return path;
}

// Returns the position of the target, or the last one it had when it is destroyed.
static std::function<Vector3()> PlaceOf(const Handle<RectTransform>& target) {
    // The first position is read here, so the target has to exist when the flight is set up; it
    // may be destroyed later.
    return [target, last = target->Position()]() mutable {
        last = target ? target->Position() : last;
        return last;
    };
}

static Task<> FlyAsync(SkuId skuId, int amount, std::function<Ref<CurveBase>()> createPath, Callbacks callbacks,
                       const char* preset, const Means& means, const CancellationToken& token) {
    auto tweener = Make<A2bAlongPathTweener>();
    tweener->ShouldRotate = FlyingSku::ShouldRotate(skuId);
    tweener->ShouldTrackLive = true;
    tweener->UpAxis = AxisType::Y;
    tweener->Layer = Layers::Index("UIShadows");
    tweener->OnItemComplete = std::move(callbacks.OnItemArrived);
    tweener->OnItemApproaching = std::move(callbacks.OnItemApproaching);
    tweener->ApproachLeadSeconds = ApproachLeadSeconds;
    return tweener->PlayAsync(means.Prefabs.GetFlying3DPrefab(Enums::Name(skuId)), amount, std::move(createPath),
                              means.Presets.GetPresetById(preset), token);
}

Task<> PlayAsync(const RewardGrantedAnimation& reward, const Handle<RectTransform>& rewardTarget, Callbacks callbacks,
                 const Means& means, const CancellationToken& token) {
    return PlayToTargetAsync(reward.SkuId, reward.Amount, reward.Origin, rewardTarget, std::move(callbacks), means,
                             token);
}

Task<> PlayToTargetAsync(SkuId skuId, int amount, const Handle<RectTransform>& origin,
                         const Handle<RectTransform>& target, Callbacks callbacks, const Means& means,
                         const CancellationToken& token) {
    auto start = SpaceUtils::UiToUiShadowSpace(means.Cameras, origin->Position(), ShadowOffset);
    // The random source is shared, so copies of this function go on with one sequence and don't
    // repeat each other's paths.
    auto createPath = [start, target = PlaceOf(target), random = std::make_shared<Random>()] {
        // 7 * (1 - 0.3) = 4.9 and 7 * (1 + 0.3) = 9.1 bound the forward bend. Both random values
        // are drawn once per path, outside the inner function, so the curve keeps its character
        // when the target moves.
        float forward = PathForwardOffset * (1 + random->NextFloat(-0.3f, 0.3f));
        float side = random->NextFloat(0.2f, 1);
        return CreatePath(target, [=](Vector3 end) {
            // With an end 10 to the right and 10 above the start, and side 0.5, the first control
            // point lies at (5, 3, -forward) from the start. The second lies 2 above the end, so
            // the items come in from above.
            Vector3 bend((end.X - start.X) * side, (end.Y - start.Y) * 0.3f, -forward);
            return BezierFourPoints(start, start + bend, end + Vector3(0, 2, 0), end);
        });
    };
    return FlyAsync(skuId, FlyingSku::GetClampedAmount(skuId, amount), createPath, std::move(callbacks),
                    PresetIds::InRoundChestReward3D, means, token);
}

Task<> PlayChestReleaseAsync(SkuId skuId, int amount, const Handle<RectTransform>& chestOrigin,
                             const Handle<RectTransform>& releaseTarget, std::function<void()> onItemArrived,
                             const Means& means, const CancellationToken& token) {
    auto start = chestOrigin->Position();
    // The cameras are held by pointer and used whenever the path follows its target, so they have
    // to live until the flight is over.
    auto place = [target = PlaceOf(releaseTarget), cameras = &means.Cameras]() mutable {
        return SpaceUtils::UiToUiShadowSpace(*cameras, target(), ShadowOffset);
    };
    auto createPath = [start, place] {
        return CreatePath(place, [start](Vector3 end) {
            // Far flights rise higher.
            float apex = 1 + 2 * std::clamp(((start - end).Length() - 2) / 6, 0.0f, 1.0f);
            Vector3 rise(0, apex, -1.5f);
            return BezierFourPoints(start, start + rise, end + rise, end);
        });
    };
    // At most 10 items fly, however large the amount: 25 boosters are shown as 10.
    return FlyAsync(skuId, std::min(amount, MaxFlyingItems), createPath, {.OnItemArrived = std::move(onItemArrived)},
                    PresetIds::LastChanceFreeBoosterRelease3D, means, token);
}

}  // namespace Kavo::Bingo::Room::RewardFlightAnimator

#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Animations/RoomAnimations.h"
#include "Kavo/Core/A2BAnimation/A2BProviders.h"
#include "Kavo/Core/UI/CameraProvider.h"

// Flies rewards through the room, each on a way of its own. The tasks end when all have landed.
namespace Kavo::Bingo::Room::RewardFlightAnimator {

// The services that the flights need.
struct Means {
    const IA2BPresetProvider& Presets;
    const IA2BFlyingPrefabProvider& Prefabs;
    // Has to outlive the flights.
    const ICameraProvider& Cameras;
};

// Either function may be empty. OnItemApproaching is called a moment before each item lands.
struct Callbacks {
    std::function<void()> OnItemArrived;
    std::function<void()> OnItemApproaching;
};

// Flies the reward into the round chest.
Task<> PlayAsync(const RewardGrantedAnimation& reward, const Handle<RectTransform>& rewardTarget, Callbacks callbacks,
                 const Means& means, const CancellationToken& token);
// Flies items to a target, which may move meanwhile.
Task<> PlayToTargetAsync(SkuId skuId, int amount, const Handle<RectTransform>& origin,
                         const Handle<RectTransform>& target, Callbacks callbacks, const Means& means,
                         const CancellationToken& token);
// Flies items out of the chest again.
Task<> PlayChestReleaseAsync(SkuId skuId, int amount, const Handle<RectTransform>& chestOrigin,
                             const Handle<RectTransform>& releaseTarget, std::function<void()> onItemArrived,
                             const Means& means, const CancellationToken& token);

}  // namespace Kavo::Bingo::Room::RewardFlightAnimator

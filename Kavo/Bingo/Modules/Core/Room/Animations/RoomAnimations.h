#pragma once

#include "Engine/Scene/Transform.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"

// Animations that one module of a room asks for and another one plays.
namespace Kavo::Bingo::Room {

class IBingoRoomAnimationMediator : public virtual IAnimationMediator {};
// Each visit to a room has its own, besides the app's mediator.
class BingoRoomAnimationMediator final : public AnimationMediator, public IBingoRoomAnimationMediator {};

// Tells IFreeBoosterFlightTracker which boosters have landed. Disposing it ends the flight.
class IFreeBoosterFlightHandle {
public:
    virtual ~IFreeBoosterFlightHandle() = default;
    virtual void ConfirmOne(SkuId skuId) = 0;
    virtual void Dispose() = 0;
};

// A reward flies into the round chest.
struct RewardGrantedAnimation {
    int Amount = 0;
    Handle<RectTransform> Origin;
    Core::SkuId SkuId = Core::SkuId::Unknown;
};
// The chest opens for what a bingo pays.
struct BingoRewardGrantedAnimation {
    float ChestOpenDelaySeconds = 0;
};
// One of the coins that burst out of a card's bingo stamp has reached the chest.
struct BingoStampRewardEnteringAnimation {};
// Drops fly to the room target. The function plays their flight and reports each drop that arrives.
struct RoomTargetRewardGrantedAnimation {
    using PlayReward = std::function<Task<>(Handle<RectTransform> target, int amount, std::function<void()> onArrived,
                                            CancellationToken)>;
    int Amount = 0;
    PlayReward PlayRoomTargetRewardAsync;
};
// Boosters that were not used leave the chest.
struct LastChanceFreeBoostersReleaseAnimation {
    SkuCollectionDto Boosters;
    Ref<IFreeBoosterFlightHandle> FlightHandle;
};

}  // namespace Kavo::Bingo::Room

#pragma once

#include "Kavo/Bingo/Modules/Core/Room/Events/RoomEvents.h"
#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"
#include "Kavo/Core/Utility/TaskAwaiter.h"

namespace Kavo::Bingo::Round {

// Implemented by each plug-in of the last chance: knows the boosters that the round gave and the player didn't use.
class IUnusedFreeBoosterRewardProvider {
public:
    virtual ~IUnusedFreeBoosterRewardProvider() = default;
    virtual Core::SkuId SkuId() const = 0;
    virtual std::optional<SkuItemDataModel> GetUnusedReward() const = 0;
};

using Features::Room::InRoundRewardGroup;

// Knows what the round has earned so far. It grants nothing: the round's results do that at the end.
class IRoundRewardsService {
public:
    virtual ~IRoundRewardsService() = default;
    // Start() begins to count the round's rewards, and Stop() ends that.
    virtual void Start(std::vector<Ref<BingoCards::IBingoCard>> cards) = 0;
    virtual void Stop() = 0;
    // Returns everything, each SKU once.
    virtual SkuCollectionDto GetRewards() const = 0;
    // Returns what the cards alone have earned; empty when that is nothing.
    virtual std::optional<SkuCollectionDto> GetBingoRewards() const = 0;
    virtual std::optional<SkuCollectionDto> GetUnusedFreeBoosterRewards() const = 0;
    virtual std::vector<InRoundRewardGroup> GetGroupedRewards() const = 0;
    virtual int GetTotalBingoCount() const = 0;
};

// Collects the effects of modifiers that are running. The last chance goes on when they are over.
class IModifierEffectsTaskAwaiter : public ITaskAwaiter {};
class ModifierEffectsTaskAwaiter final : public TaskAwaiter<IModifierEffectsTaskAwaiter> {};

}  // namespace Kavo::Bingo::Round

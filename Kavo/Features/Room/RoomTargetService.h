#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Room/IRoomConfigsService.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Room/IRoomTargetCarryOverService.h"
#include "Kavo/Features/Room/RoomsCompletionResult.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Room {

// When the player has enough points, pays the room's target with them, moves him on to the next room and gives him a
// star.
class RoomTargetService final : public Object {
public:
    RoomTargetService(Ref<IRoomConfigsService> configs, Ref<IRoomProgressService> progress,
                      Ref<IRoomTargetCarryOverService> carryOver, Ref<IKeyValueStorage> storage,
                      Ref<SkuSystem::IBalanceService> balances, Ref<SkuSystem::IBalanceContext> balanceContext,
                      Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SkuSystem::IRewardClaimService> rewardClaim)
        : _configs(std::move(configs)),
          _progress(std::move(progress)),
          _carryOver(std::move(carryOver)),
          _storage(std::move(storage)),
          _balances(std::move(balances)),
          _balanceContext(std::move(balanceContext)),
          _rewards(std::move(rewards)),
          _rewardClaim(std::move(rewardClaim)) {}

    // Called once a round, when its points are paid. Does everything in one transaction.
    RoomsCompletionResult CollectRoomTargets();

private:
    Ref<IRoomConfigsService> _configs;
    Ref<IRoomProgressService> _progress;
    Ref<IRoomTargetCarryOverService> _carryOver;
    Ref<IKeyValueStorage> _storage;
    Ref<SkuSystem::IBalanceService> _balances;
    Ref<SkuSystem::IBalanceContext> _balanceContext;
    Ref<SkuSystem::IRewardsRegistry> _rewards;
    Ref<SkuSystem::IRewardClaimService> _rewardClaim;
};

}  // namespace Kavo::Features::Room

#include "Kavo/Features/Lobby/Screen/LobbyRewards.h"

#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Lobby {

Task<> LobbyRewardingAnimateCommand::ExecuteAsync(CancellationToken token) {
    FlyingSkuAnimationBatch batch{.Kind = FlyingSkuAnimationBatch::Order::Parallel,
                                  .StartIntervalSeconds = FlyingSkuAnimationDefaults::RewardBatchStartIntervalSeconds};
    for (const auto* id : {SkuSystem::RewardIds::RoundCompletionReward, SkuSystem::RewardIds::RoomCompletionReward,
                           SkuSystem::RewardIds::RoomTargetCarryOverAnimation}) {
        if (const auto reward = _pending->GetPendingReward(id)) {
            for (const auto& item : reward->Skus) {
                batch.Animations.push_back({.CollectedSku = item, .RewardId = id});
            }
        }
    }
    return batch.Animations.empty() ? ReadyTask() : _flights->ExecuteAsync(std::move(batch), std::move(token));
}

Task<> LobbyRewardClaimsTrigger::ExecuteAsync(CancellationToken token) const {
    if (!_handler) {
        throw InvalidOperationError(
            "ExecuteAsync called but the Lobby has not registered a handler. Call SetHandler first.");
    }
    return _handler(std::move(token));
}

}  // namespace Kavo::Features::Lobby

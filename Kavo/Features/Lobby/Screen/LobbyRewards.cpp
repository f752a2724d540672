/*
 * Brings earned rewards to the lobby's counters. Those of the last round are looked up by fixed
 * ids and fly as one parallel batch, or are confirmed without a flight. Those in the queue fly
 * batch by batch and are confirmed when that ends. The playback locks the input around the round's
 * flights, and the claims trigger hands its call to a registered handler.
 */
#include "Kavo/Features/Lobby/Screen/LobbyRewards.h"

#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::Lobby {

static constexpr const char* RoundRewards[] = {SkuSystem::RewardIds::RoundCompletionReward,
                                               SkuSystem::RewardIds::RoomCompletionReward,
                                               SkuSystem::RewardIds::RoomTargetCarryOverAnimation};

Task<> LobbyRewardingAnimateCommand::ExecuteAsync(CancellationToken token) {
    FlyingSkuAnimationBatch batch{.Kind = FlyingSkuAnimationBatch::Order::Parallel,
                                  .StartIntervalSeconds = FlyingSkuAnimationDefaults::RewardBatchStartIntervalSeconds};
    for (const auto* id : RoundRewards) {
        // An id without a pending reward adds nothing. If none has one, the task is ready at once
        // and no flight is started.
        if (const auto reward = _pending->GetPendingReward(id)) {
            for (const auto& item : reward->Skus) {
                batch.Animations.push_back({.CollectedSku = item, .RewardId = id});
            }
        }
    }
    return batch.Animations.empty() ? ReadyTask() : _flights->ExecuteAsync(std::move(batch), std::move(token));
}

void LobbyRewardingAnimateCommand::Skip() {
    for (const auto* id : RoundRewards) {
        _pending->ConfirmAll(std::string(id));
    }
}

Task<> LobbyRewardingAnimateCommand::RunPendingAsync(CancellationToken token) {
    const auto batches = _queue->TakeAll();
    // Collected before the first flight, so that a failure there still leaves the ids of the later
    // batches to confirm. An id shared by several batches is listed once: a, b, a gives a, b.
    std::vector<std::string> operations;
    for (const auto& batch : batches) {
        for (const auto& animation : batch.Animations) {
            if (std::ranges::find(operations, animation.RewardId) == operations.end()) {
                operations.push_back(animation.RewardId);
            }
        }
    }
    // Even if this fails or is cancelled, the counters show the rewards that don't fly.
    const Subscription confirm([pending = _pending, operations] { pending->ConfirmAll(operations); });
    for (const auto& batch : batches) {
        co_await _flights->ExecuteAsync(batch, token);
    }
}

Task<> LobbyRoundPlayback::FlyRewardsAsync(CancellationToken token) {
    constexpr auto source = "LobbyScreenController";
    _input->Lock(source);
    // Unlocks also when a flight throws. It holds its own reference to the overlay and must name
    // the same source as the lock.
    const Subscription unlock([input = _input] { input->Unlock(source); });
    co_await _rewards->ExecuteAsync(std::move(token));
}

Task<> LobbyRewardClaimsTrigger::ExecuteAsync(CancellationToken token) const {
    if (!_handler) {
        // This is no coroutine, so the error reaches the caller at the call itself, not when the
        // task is awaited.
        throw InvalidOperationError(
            "ExecuteAsync called but the Lobby has not registered a handler. Call SetHandler first.");
    }
    return _handler(std::move(token));
}

}  // namespace Kavo::Features::Lobby

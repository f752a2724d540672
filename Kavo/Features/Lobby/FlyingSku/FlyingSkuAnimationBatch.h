#pragma once

#include "Kavo/Features/SkuSystem/Widgets/FlyingSkuSettings.h"

namespace Kavo::Features::Lobby {

namespace FlyingSkuAnimationDefaults {

inline constexpr float RewardBatchStartIntervalSeconds = 0.2f;
inline constexpr float SourcePositionScatterRadiusPixels = 100;

}  // namespace FlyingSkuAnimationDefaults

// Rewards that fly together, the most valuable first.
struct FlyingSkuAnimationBatch {
    enum class Order : std::uint8_t { Sequential, Parallel };

    std::vector<SkuSystem::FlyingSkuAnimation> Animations;
    Order Kind = Order::Sequential;
    // The time from one start to the next, if the rewards fly in parallel.
    float StartIntervalSeconds = 0;
    // Each reward starts somewhere in a circle of this radius.
    float SourcePositionScatterRadiusPixels = 0;
};

// Flies a batch of rewards to their counters. However the flights end, nothing of the rewards stays pending.
class IFlyingSkuBatchCommand {
public:
    virtual ~IFlyingSkuBatchCommand() = default;
    virtual Task<> ExecuteAsync(FlyingSkuAnimationBatch animationBatch, CancellationToken token) = 0;
};

// Rewards that were granted while the lobby was away, for it to play when it is back.
class IPendingRewardAnimations {
public:
    virtual ~IPendingRewardAnimations() = default;
    virtual void Enqueue(FlyingSkuAnimationBatch animationBatch) = 0;
    // Oldest first.
    virtual std::vector<FlyingSkuAnimationBatch> TakeAll() = 0;
};

class PendingRewardAnimations final : public Object, public IPendingRewardAnimations {
public:
    void Enqueue(FlyingSkuAnimationBatch animationBatch) override { _pending.push_back(std::move(animationBatch)); }
    std::vector<FlyingSkuAnimationBatch> TakeAll() override { return std::exchange(_pending, {}); }

private:
    std::vector<FlyingSkuAnimationBatch> _pending;
};

}  // namespace Kavo::Features::Lobby

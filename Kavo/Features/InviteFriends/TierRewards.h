#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Features::InviteFriends {

namespace InviteFriendsRewardIds {
inline std::string GetTierRewardId(std::int32_t tierIndex) {
    return "InviteFriendsTier" + std::to_string(tierIndex) + "Reward";
}
}  // namespace InviteFriendsRewardIds

// The rewards that the player has earned by completed tiers, but doesn't have yet. They are stored beside his progress.
// If he doesn't get to collect one, the next lobby pays it without showing it.
class TierRewards final : public Object, public IAsyncProcessable, public IInitializable {
public:
    static constexpr auto StorageKey = "invite_friends/rewards";

    TierRewards(Ref<IKeyValueStorage> storage, Ref<IAsyncProcessingQueue> queue,
                Ref<SkuSystem::IRewardsRegistry> rewards, Ref<SkuSystem::IRewardClaimService> rewardClaim,
                Ref<SkuSystem::IBalanceContext> balanceContext)
        : _storage(std::move(storage)),
          _queue(std::move(queue)),
          _rewards(std::move(rewards)),
          _rewardClaim(std::move(rewardClaim)),
          _balanceContext(std::move(balanceContext)) {}

    // Called in the transaction that completes the tier.
    void Add(std::int32_t tierIndex, const std::vector<SkuItemDataModel>& skus);
    // Pays the reward, as pending if the player shall see it arrive. Returns false if he has it already, or if there
    // was none.
    bool TryPay(std::int32_t tierIndex, bool isPending);

    int Priority() const override { return PresentationPriority::High; }
    bool HasPending() const override { return !Read().empty(); }
    Task<> ProcessAsync(CancellationToken token) override;

    void Initialize() override { _queue->Register(Self(this)); }
    void Dispose() override { _queue->Unregister(Self(this)); }

private:
    struct Earned {
        std::int32_t TierIndex = 0;
        std::vector<SkuItemDataModel> Skus;
        BOOST_DESCRIBE_CLASS(Earned, (), (TierIndex, Skus), (), ())
    };
    std::vector<Earned> Read() const;

    const Ref<IKeyValueStorage> _storage;
    const Ref<IAsyncProcessingQueue> _queue;
    const Ref<SkuSystem::IRewardsRegistry> _rewards;
    const Ref<SkuSystem::IRewardClaimService> _rewardClaim;
    const Ref<SkuSystem::IBalanceContext> _balanceContext;
};

}  // namespace Kavo::Features::InviteFriends

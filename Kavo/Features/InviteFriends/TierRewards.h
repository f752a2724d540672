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

// What the player has earned by completed tiers and has yet to get. It lies beside his progress in the store: whatever
// happens before he collects it, the lobby pays it then, without a word.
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

    // In the transaction that completes the tier.
    void Add(std::int32_t tierIndex, const std::vector<SkuItemDataModel>& skus);
    // What shall be seen to arrive is pending until then. False if the player has it already, or there was nothing.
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

#pragma once

#include "Kavo/Core/SkuSystem/Dto/SkuCollectionDto.h"

namespace Kavo::Features::SkuSystem {

// Ids that several features use. Features have more of their own.
namespace RewardIds {
inline constexpr auto RoundCompletionReward = "round_completion_reward";
inline constexpr auto RoomCompletionReward = "room_completion_reward";
inline constexpr auto RoomTargetCarryOverAnimation = "room_target_carry_over_animation";
inline constexpr auto InitialBalanceReward = "initial_balance_reward";
inline constexpr auto HourlyReward = "hourly_reward";
inline constexpr auto DailyReward = "daily_reward";
inline constexpr auto OvraOfferEntryReward = "ovra_offer_entry_reward";
inline constexpr auto PurchaseRecoveryReward = "purchase_recovery_reward";
inline constexpr auto StoreItemReward = "store_item_reward";
inline constexpr auto FreeLastChanceCannonReward = "free_last_chance_cannon_reward";
inline constexpr auto FreeLastChanceCannonFtueReward = "free_last_chance_cannon_ftue_reward";
inline constexpr auto FreeLastChanceWildDaubsReward = "free_last_chance_wild_daubs_reward";
inline constexpr auto FreeLastChanceWildDaubsFtueReward = "free_last_chance_wild_daubs_ftue_reward";
}  // namespace RewardIds

// Rewards by id: whoever works one out registers it, and all who show or pay it read it from here. A reward is brought
// up to date when it is read: a coin replaces each item without an owner, and each kind of item appears once.
class IRewardsRegistry {
public:
    virtual ~IRewardsRegistry() = default;

    virtual void SetRewardContent(const std::string& rewardId, SkuCollectionDto skus) = 0;
    // Throws an ArgumentError for an unknown id.
    virtual SkuCollectionDto GetRewardContent(const std::string& rewardId) const = 0;
    // Brings a reward that isn't registered up to date in the same way.
    virtual SkuCollectionDto Normalize(const SkuCollectionDto& rewards) const = 0;
};

}  // namespace Kavo::Features::SkuSystem

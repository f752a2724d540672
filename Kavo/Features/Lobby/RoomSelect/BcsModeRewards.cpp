/*
 * Works out the rewards of a round in three steps: the configured base amounts times the mode's
 * multipliers, then what the providers add, and last the quest tokens, which depend on the active
 * quest.
 */
#include "Kavo/Features/Lobby/RoomSelect/BcsModeRewards.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Lobby {

// Multiplies, up to the most that a balance can hold.
static int Times(int amount, int multiplier) {
    // The product is taken in 64 bits, so 2000000000 times 3 becomes 2147483647 instead of
    // overflowing. Negative products become 0.
    return static_cast<int>(
        std::clamp<std::int64_t>(std::int64_t{amount} * multiplier, 0, std::numeric_limits<std::int32_t>::max()));
}

OrderedMap<SkuId, int> BcsModeRewards::Of(int roomNumber, const RoundModes::RoundModeData& mode) const {
    OrderedMap<SkuId, int> rewards;
    for (const auto& [skuId, multiplier] : mode.RewardsMultipliers) {
        if (_skus->IsRegistered(skuId)) {
            // Holds the multiplier for now. The next loop turns it into an amount: 3 with a base
            // reward of 50 becomes 150.
            rewards[skuId] = multiplier;
        }
    }
    for (const auto& reward :
         _rooms->GetConfig(roomNumber)->Bcs.BaseRoundCompletionRewards.value_or(std::vector<SkuItemDataModel>())) {
        const auto skuId = SkuExtensions::GetSkuId(reward);
        if (rewards.contains(skuId)) {
            rewards[skuId] = Times(SkuExtensions::GetAmount(reward), rewards[skuId]);
        }
    }
    for (const auto& provider : _providers) {
        const auto added = provider->GetRewards();
        for (const auto& [skuId, multiplier] : provider->GetMultipliers(mode.Id)) {
            auto reward = std::ranges::find(added, skuId, &SkuExtensions::GetSkuId);
            // Replaces an amount already set for the same item. A multiplier without a matching
            // reward leaves an entry of 0.
            rewards[skuId] = reward == added.end() ? 0 : Times(SkuExtensions::GetAmount(*reward), multiplier);
        }
    }
    const auto target = QuestTarget();
    if (!target) {
        rewards.erase(SkuId::QuestToken);
    } else if (rewards.contains(SkuId::QuestToken)) {
        // With 4 tokens and 5 points per action, the entry becomes 20.
        rewards[SkuId::QuestToken] = Times(rewards[SkuId::QuestToken], target->Target.PointPerAction);
    }
    return rewards;
}

Quest::QuestObjectiveType BcsModeRewards::QuestObjective() const {
    const auto target = QuestTarget();
    return target ? target->TargetType() : Quest::QuestObjectiveType::None;
}

Ref<const Quest::QuestTargetProgress> BcsModeRewards::QuestTarget() const {
    const auto quest = _quests ? _quests->ActiveQuest() : nullptr;
    // Points at the first target but shares ownership of the whole quest, which keeps the target
    // alive.
    return quest ? Ref<const Quest::QuestTargetProgress>(quest, &quest->TargetsProgress.front()) : nullptr;
}

}  // namespace Kavo::Features::Lobby

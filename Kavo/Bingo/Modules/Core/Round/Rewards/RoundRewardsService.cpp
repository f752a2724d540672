/*
 * Adds up what the round has earned from three sources: the bingos on the cards, the rewards
 * granted during the round, and the free boosters left unused. Only the grants are collected as
 * they happen, between Start() and Stop(); the other two are worked out anew on each call. Stop()
 * forgets the cards and the grants, so the sums have to be read before it.
 */
#include "Kavo/Bingo/Modules/Core/Round/Rewards/RoundRewardsService.h"

#include "Kavo/Bingo/Modules/Basis/BingoCards/Card/IBingoCard.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace Kavo::Bingo::Round {

static constexpr auto RewardId = Features::SkuSystem::RewardIds::RoundCompletionReward;

void RoundRewardsService::Start(std::vector<Ref<BingoCards::IBingoCard>> cards) {
    _cards = std::move(cards);
    _rewardGranted =
        _roomEventBus->Subscribe<Room::InRoundRewardGrantedEvent>(this, &RoundRewardsService::OnRewardGranted);
}

void RoundRewardsService::Stop() {
    _rewardGranted.Reset();
    _granted.clear();
    _cards.clear();
}

void RoundRewardsService::OnRewardGranted(const Room::InRoundRewardGrantedEvent& event) {
    // Source and index together make a group, so two grants from the same place end up in one.
    auto group = std::ranges::find_if(_granted, [&](const auto& granted) {
        return granted.Source == event.Source && granted.SourceIndex == event.SourceIndex;
    });
    if (group == _granted.end()) {
        // Inserting may move the groups, so the iterator that insert() returns is used from here
        // on.
        group = _granted.insert(group, {event.Source, event.SourceIndex, {}});
    }
    auto& amount = group->Amounts[event.SkuId];
    amount = SkuExtensions::Sum(amount, event.Amount);
}

bool RoundRewardsService::IsFreeBooster(SkuId skuId) const {
    return std::ranges::any_of(_freeBoosters, [&](const auto& provider) { return provider->SkuId() == skuId; });
}

std::vector<SkuItemDataModel> RoundRewardsService::CardRewards() const {
    // Without a selected mode the cards earn nothing.
    if (!_modes->GetSelectedMode()) {
        return {};
    }
    // Counts the cards that have at least one bingo. The first bingo of each card is passed on
    // apart from the further ones: cards with 2, 1 and 0 bingos give unique = 2 and 3 - 2 = 1
    // further bingo.
    auto unique =
        static_cast<int>(std::ranges::count_if(_cards, [](const auto& card) { return card->BingoCount() > 0; }));
    int room = _progress->RoundRoomNumber();
    auto rewards = _bingoRewards->GetRewards(room, unique, GetTotalBingoCount() - unique);
    // The reward for completing the round needs at least one bingo on any card.
    if (unique > 0) {
        std::ranges::copy(_bingoRewards->GetRoundCompletionRewards(room), std::back_inserter(rewards));
    }
    return rewards;
}

std::vector<SkuItemDataModel> RoundRewardsService::UnusedFreeBoosters() const {
    std::vector<SkuItemDataModel> unused;
    for (const auto& provider : _freeBoosters) {
        RunReporting([&] {
            if (auto reward = provider->GetUnusedReward()) {
                unused.push_back(std::move(*reward));
            }
        });
    }
    return unused;
}

SkuCollectionDto RoundRewardsService::GetRewards() const {
    // One entry for each SKU, whichever source it comes from: 100 from the cards and 50 granted
    // become a single 150.
    OrderedMap<SkuId, int> amounts;
    auto add = [&](SkuId skuId, int amount) { amounts[skuId] = SkuExtensions::Sum(amounts[skuId], amount); };
    for (const auto& sku : CardRewards()) {
        add(SkuExtensions::GetSkuId(sku), SkuExtensions::GetAmount(sku));
    }
    for (const auto& group : _granted) {
        for (const auto& [skuId, amount] : group.Amounts) {
            // Free boosters count only if they weren't used; these are added below.
            if (!IsFreeBooster(skuId)) {
                // If three boosters of a kind were granted and one is left, the three are skipped
                // here and the one comes from its provider.
                add(skuId, amount);
            }
        }
    }
    for (const auto& sku : UnusedFreeBoosters()) {
        add(SkuExtensions::GetSkuId(sku), SkuExtensions::GetAmount(sku));
    }
    return SkuExtensions::ToCollection(amounts, RewardId);
}

// Turns an empty list into an empty optional, so callers needn't look into the collection to see
// that there is nothing.
static std::optional<SkuCollectionDto> CollectionOf(std::vector<SkuItemDataModel> skus) {
    return skus.empty() ? std::nullopt : std::optional(SkuCollectionDto{std::move(skus), RewardId});
}

std::optional<SkuCollectionDto> RoundRewardsService::GetBingoRewards() const {
    return CollectionOf(CardRewards());
}

std::optional<SkuCollectionDto> RoundRewardsService::GetUnusedFreeBoosterRewards() const {
    return CollectionOf(UnusedFreeBoosters());
}

std::vector<InRoundRewardGroup> RoundRewardsService::GetGroupedRewards() const {
    // As granted, with free boosters included even if they have been used, unlike in GetRewards().
    return _granted;
}

int RoundRewardsService::GetTotalBingoCount() const {
    return BingoCards::GetTotalBingoCount(_cards);
}

}  // namespace Kavo::Bingo::Round

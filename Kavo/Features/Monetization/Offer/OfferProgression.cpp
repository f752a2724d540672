/*
 * Derives entry states from claims, prices and balances. The simple and the one-plus-x rule ask
 * the player what is claimed, while the sequential one goes by positions alone. Whether a price is
 * in reach is decided on the sums that PriceOf makes.
 */
#include "Kavo/Features/Monetization/Offer/OfferProgression.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Monetization {

OrderedMap<SkuId, int> PriceOf(const OvraCostOptionDataModel& cost) {
    OrderedMap<SkuId, int> price;
    for (const auto& sku : cost.SkuCostObject) {
        // Amounts of 0 or less are left out, so they can't lower the price. Parts of the same item
        // are added up: 60 and 40 make a single price of 100.
        if (const int amount = SkuExtensions::GetAmount(sku); amount > 0) {
            auto& sum = price[SkuExtensions::GetSkuId(sku)];
            sum = SkuExtensions::Sum(sum, amount);
        }
    }
    return price;
}

bool CostOptionSatisfaction::CanSatisfy(const OvraCostOptionDataModel& cost, const IPlayerState& player) {
    // Only a price in items is compared with balances; other types count as payable. Summing first
    // matters: with 99 coins, parts of 60 and 40 would each pass alone, but 100 doesn't.
    return cost.Type != OvraCostOptionType::Sku || std::ranges::all_of(PriceOf(cost), [&](const auto& sku) {
               return player.GetBalance(sku.first) >= sku.second;
           });
}

bool CostOptionSatisfaction::AnySatisfiable(const std::vector<OvraCostOptionDataModel>& costs,
                                            const IPlayerState& player) {
    return costs.empty() || std::ranges::any_of(costs, [&](const auto& cost) { return CanSatisfy(cost, player); });
}

void SimpleProgression(std::vector<OfferEntry>& entries, const IPlayerState& player) {
    for (auto& entry : entries) {
        entry.State = player.IsClaimed(entry) ? OfferEntryState::Claimed : OfferEntryState::Claimable;
    }
}

void OnePlusXProgression(std::vector<OfferEntry>& entries, const IPlayerState& player) {
    SimpleProgression(entries, player);
    auto& main = entries.front();
    // Once the first entry is claimed, the states from SimpleProgression stand, and prices no
    // longer matter. Until then, the loop below overwrites them all.
    if (main.State == OfferEntryState::Claimed) {
        return;
    }
    const bool canPay = CostOptionSatisfaction::AnySatisfiable(main.CostOptions, player);
    for (auto& entry : entries) {
        entry.State = &entry == &main && canPay ? OfferEntryState::Claimable : OfferEntryState::Locked;
    }
}

OfferEntryState SequentialProgression::ComputeState(int absolutePosition, int currentIndex,
                                                    const std::vector<OvraCostOptionDataModel>& costs,
                                                    const IPlayerState& player) {
    if (absolutePosition < currentIndex) {
        return OfferEntryState::Claimed;
    }
    return absolutePosition == currentIndex && CostOptionSatisfaction::AnySatisfiable(costs, player)
               ? OfferEntryState::Claimable
               : OfferEntryState::Locked;
}

void SequentialProgression::RecomputeWindow(std::vector<OfferEntry>& entries, const std::vector<int>& absolutePositions,
                                            int currentIndex, const IPlayerState& player) {
    for (const int position : absolutePositions) {
        // Of three entries, positions 2, 3 and 4 lead to entries 2, 0 and 1. The list must not be
        // empty, nor a position negative. If two positions lead to the same entry, the later one
        // in the window decides its state.
        auto& entry = entries[static_cast<std::size_t>(position) % entries.size()];
        entry.State = ComputeState(position, currentIndex, entry.CostOptions, player);
    }
}

}  // namespace Kavo::Features::Monetization

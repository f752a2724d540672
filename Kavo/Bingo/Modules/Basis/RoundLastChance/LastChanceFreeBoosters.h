#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"

// Free uses of the last chance's activities, won during the round.
namespace Kavo::Bingo::RoundLastChance {

inline constexpr std::array LastChanceFreeBoosterSkuIds{SkuId::FreeLastChanceCannon, SkuId::FreeLastChanceWildDaubs};

constexpr bool IsLastChanceFreeBooster(SkuId skuId) {
    return std::ranges::find(LastChanceFreeBoosterSkuIds, skuId) != LastChanceFreeBoosterSkuIds.end();
}

// Neutral while boosters are still flying.
enum class LastChanceFreeBoosterDisplayMode : std::int32_t { Paid, Free, Neutral };

struct LastChanceFreeBoosterDisplayState {
    LastChanceFreeBoosterDisplayMode Mode = LastChanceFreeBoosterDisplayMode::Paid;
    int FreeCount = 0;

    bool operator==(const LastChanceFreeBoosterDisplayState&) const = default;
};

// What an activity's button shows. `availableBalance` includes the boosters that are still flying to it.
// `isInitialRevealPending` is true as long as the button has shown neither a price nor a count, and any booster flies.
constexpr LastChanceFreeBoosterDisplayState ResolveFreeBoosterDisplay(int availableBalance, int ownSkuPendingAmount,
                                                                      bool isInitialRevealPending) {
    using enum LastChanceFreeBoosterDisplayMode;
    if (isInitialRevealPending) {
        return {Neutral, 0};
    }
    if (availableBalance > ownSkuPendingAmount) {
        return {Free, availableBalance - ownSkuPendingAmount};
    }
    return {ownSkuPendingAmount > 0 ? Neutral : Paid, 0};
}

}  // namespace Kavo::Bingo::RoundLastChance

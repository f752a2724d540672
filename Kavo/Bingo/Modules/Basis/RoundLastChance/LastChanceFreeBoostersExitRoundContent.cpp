/*
 * Follows the room's events to know whether the last chance is running, and fills the exit
 * confirmation with the boosters that the rewards service reports as unused. The start of the last
 * chance sets the flag, and the start of a round clears it.
 */
#include "Kavo/Bingo/Modules/Basis/RoundLastChance/LastChanceFreeBoostersExitRoundContent.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Bingo::RoundLastChance {

void LastChanceFreeBoostersExitRoundContentProvider::Created() {
    Object::Created();
    using Self = LastChanceFreeBoostersExitRoundContentProvider;
    _roundStarted = _roomEventBus->Subscribe<Room::RoundStartedEvent>(
        this, [](Self* self, const Room::RoundStartedEvent&) { self->_isLastChance = false; });
    _lastChanceStarted = _roomEventBus->Subscribe<Room::LastChanceStartedEvent>(
        this, [](Self* self, const Room::LastChanceStartedEvent&) { self->_isLastChance = true; });
}

void LastChanceFreeBoostersExitRoundContentProvider::Dispose() {
    _roundStarted.Reset();
    _lastChanceStarted.Reset();
}

void LastChanceFreeBoostersExitRoundContentProvider::SetupContent(
    Handle<Round::IExitRoundConfirmationContentView> view) {
    // A cast to a reference throws on a mismatch, so the prefab at ContentViewAssetPath() must
    // carry this type of view.
    dynamic_cast<Round::RoundRewardsExitRoundContentView&>(*view).SetRewards(UnusedBoosters());
}

std::vector<SkuItemDataModel> LastChanceFreeBoostersExitRoundContentProvider::UnusedBoosters() const {
    auto unused = _rewards->GetUnusedFreeBoosterRewards().value_or(SkuCollectionDto()).Skus;
    std::erase_if(unused, [](const auto& sku) { return SkuExtensions::GetAmount(sku) <= 0; });
    return unused;
}

}  // namespace Kavo::Bingo::RoundLastChance

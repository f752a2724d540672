#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"
#include "Kavo/Features/Monetization/Offer/OfferEvent.h"

// What of an offer can be taken when.
namespace Kavo::Features::Monetization {

// What the rules want to know of the player.
class IPlayerState {
public:
    virtual ~IPlayerState() = default;
    virtual bool IsClaimed(const OfferEntry& entry) const = 0;
    virtual int GetBalance(SkuId skuId) const = 0;
};

// The amounts of a price, each item once.
OrderedMap<SkuId, int> PriceOf(const OvraCostOptionDataModel& cost);

namespace CostOptionSatisfaction {
bool CanSatisfy(const OvraCostOptionDataModel& cost, const IPlayerState& player);
// Also for what costs nothing.
bool AnySatisfiable(const std::vector<OvraCostOptionDataModel>& costs, const IPlayerState& player);
}  // namespace CostOptionSatisfaction

// Sets the states of all entries.
using OfferProgression = void (*)(std::vector<OfferEntry>& entries, const IPlayerState& player);

// Each on its own.
void SimpleProgression(std::vector<OfferEntry>& entries, const IPlayerState& player);
// The first one opens all others, which then cost nothing.
void OnePlusXProgression(std::vector<OfferEntry>& entries, const IPlayerState& player);

// One after the other, round and round: for layouts that show some of them at a time. A position counts all that came
// before, `currentIndex` those that were claimed.
namespace SequentialProgression {
OfferEntryState ComputeState(int absolutePosition, int currentIndex, const std::vector<OvraCostOptionDataModel>& costs,
                             const IPlayerState& player);
void RecomputeWindow(std::vector<OfferEntry>& entries, const std::vector<int>& absolutePositions, int currentIndex,
                     const IPlayerState& player);
}  // namespace SequentialProgression

}  // namespace Kavo::Features::Monetization

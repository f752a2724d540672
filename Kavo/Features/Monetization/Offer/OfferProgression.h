#pragma once

#include "Kavo/Core/SkuSystem/SkuId.h"
#include "Kavo/Features/Monetization/Offer/OfferEvent.h"

// The rules by which the entries of an offer can be claimed.
namespace Kavo::Features::Monetization {

// What the rules want to know of the player.
class IPlayerState {
public:
    virtual ~IPlayerState() = default;
    virtual bool IsClaimed(const OfferEntry& entry) const = 0;
    virtual int GetBalance(SkuId skuId) const = 0;
};

// The price by kind of item, each of which appears once.
OrderedMap<SkuId, int> PriceOf(const OvraCostOptionDataModel& cost);

namespace CostOptionSatisfaction {
bool CanSatisfy(const OvraCostOptionDataModel& cost, const IPlayerState& player);
// Whether the player can pay one of the prices. True without any price, too.
bool AnySatisfiable(const std::vector<OvraCostOptionDataModel>& costs, const IPlayerState& player);
}  // namespace CostOptionSatisfaction

// Sets the states of all entries.
using OfferProgression = void (*)(std::vector<OfferEntry>& entries, const IPlayerState& player);

// Each entry can be claimed at any time.
void SimpleProgression(std::vector<OfferEntry>& entries, const IPlayerState& player);
// The player pays for the first entry, which opens all others.
void OnePlusXProgression(std::vector<OfferEntry>& entries, const IPlayerState& player);

// For layouts that show only some entries at a time. The entries are claimed one after the other, and after the last
// one the first comes again. Positions count on: of three entries, the first has 0, 3, 6 and so on. `currentIndex` is
// the position that is claimed next.
namespace SequentialProgression {
OfferEntryState ComputeState(int absolutePosition, int currentIndex, const std::vector<OvraCostOptionDataModel>& costs,
                             const IPlayerState& player);
void RecomputeWindow(std::vector<OfferEntry>& entries, const std::vector<int>& absolutePositions, int currentIndex,
                     const IPlayerState& player);
}  // namespace SequentialProgression

}  // namespace Kavo::Features::Monetization

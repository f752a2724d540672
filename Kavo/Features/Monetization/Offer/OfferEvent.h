#pragma once

#include "Kavo/Core/FeatureManager/Api/OvraDataModels.h"
#include "Kavo/Core/FeatureManager/FeatureConfigurationEntry.h"

// An offer as its popup sees it: what the player can take, and how he pays for it.
namespace Kavo::Features::Monetization {

enum class OfferEntryState : std::int32_t { Locked, Claimable, Claimed };
BOOST_DESCRIBE_ENUM(OfferEntryState, Locked, Claimable, Claimed)

struct OfferEntry {
    int Id = 0;  // its place among the milestones, by which layouts name the entry
    std::string MilestoneId;
    std::vector<SkuItemDataModel> Rewards;
    std::vector<OvraCostOptionDataModel> CostOptions;
    int DiscountPercent = 0;  // 0 for none
    OfferEntryState State = OfferEntryState::Locked;

    // The price that is shown and paid: money if there is a choice. Null if the entry costs nothing.
    const OvraCostOptionDataModel* PrimaryCost() const;
};

struct OfferEvent {
    std::string EventId;
    std::string ManifestId;  // names the layout
    std::string TierId;
    std::vector<OfferEntry> Entries;

    // Null for an unknown id.
    const OfferEntry* Find(int entryId) const;
    // Whether everything is claimed.
    bool IsComplete() const;
};

namespace OfferConverter {

// Reads an offer from the configuration, of which only the first tier counts. Throws an ArgumentError for an entry of
// another feature, without a milestone, or with a price of an unknown kind.
OfferEvent Convert(IFeatureConfigurationEntry& entry);

}  // namespace OfferConverter

}  // namespace Kavo::Features::Monetization

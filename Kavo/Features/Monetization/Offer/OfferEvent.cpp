/*
 * Builds an offer from a configuration entry and answers questions about its entries. Convert
 * either returns a whole event or throws, so its caller never gets a half-read one. Entries start
 * out locked, and a progression sets their states later.
 */
#include "Kavo/Features/Monetization/Offer/OfferEvent.h"

#include "Kavo/Features/Monetization/OvraOfferFeature.h"

namespace Kavo::Features::Monetization {

const OvraCostOptionDataModel* OfferEntry::PrimaryCost() const {
    if (CostOptions.empty()) {
        return nullptr;
    }
    // If a free option comes before a money option, the money option is still returned. Without
    // one, the first in the configuration wins. The result points into CostOptions, so it is valid
    // only while that vector is unchanged.
    const auto money = std::ranges::find(CostOptions, OvraCostOptionType::RealMoney, &OvraCostOptionDataModel::Type);
    return money == CostOptions.end() ? &CostOptions.front() : &*money;
}

const OfferEntry* OfferEvent::Find(int entryId) const {
    const auto entry = std::ranges::find(Entries, entryId, &OfferEntry::Id);
    return entry == Entries.end() ? nullptr : &*entry;
}

bool OfferEvent::IsComplete() const {
    // all_of is true for an empty list, so an event without entries has to be ruled out first.
    return !Entries.empty() &&
           std::ranges::all_of(Entries, [](const auto& entry) { return entry.State == OfferEntryState::Claimed; });
}

OfferEvent OfferConverter::Convert(IFeatureConfigurationEntry& entry) {
    if (entry.FeatureKey != OvraOfferFeatureConfiguration::ConfigKey || !entry.Data) {
        throw ArgumentError("entry", "Unsupported offer configuration data type.");
    }
    // static_cast checks nothing: the feature key tested above is what tells the type of the data.
    const auto& config = *static_cast<const OvraClientConfigurationDataModel*>(entry.Data.get());
    if (config.Tiers.empty() || config.Tiers.front().Milestones.empty()) {
        throw ArgumentError("config", "ovra_offer configuration must have at least one milestone");
    }
    const auto& tier = config.Tiers.front();
    OfferEvent event{.EventId = entry.EventId,
                     .ManifestId = entry.FeatureKey + "/" + config.ManifestId.value_or(""),
                     .TierId = tier.TierId};
    for (const auto& milestone : tier.Milestones) {
        for (const auto& cost : milestone.CostOptions) {
            // A price of an unknown kind would pass for free.
            if (cost.Type > OvraCostOptionType::RealMoney) {
                throw ArgumentError("type", "There is no such way to pay.");
            }
        }
        // A milestone without rewards is read as one with default rewards. A negative
        // BoostPercent, say -5, becomes a discount of 0 below.
        const auto rewards = milestone.Rewards.value_or(OvraRewardsDataModel());
        // Counts from 0, so the id is also the index in Entries.
        const auto id = static_cast<int>(event.Entries.size());
        // A milestone without an id gets one, so that it, too, can be claimed only once.
        event.Entries.push_back({.Id = id,
                                 .MilestoneId = milestone.Id.empty() ? std::to_string(id) : milestone.Id,
                                 .Rewards = rewards.Skus,
                                 .CostOptions = milestone.CostOptions,
                                 .DiscountPercent = std::max(rewards.BoostPercent.value_or(0), 0)});
    }
    return event;
}

}  // namespace Kavo::Features::Monetization

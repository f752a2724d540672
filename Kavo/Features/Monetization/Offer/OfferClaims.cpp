/*
 * Stores claims in the feature's state and retires an event once all its entries are claimed. A
 * recovered purchase is first matched to an unclaimed entry by its product name, and then goes
 * through the same Add.
 */
#include "Kavo/Features/Monetization/Offer/OfferClaims.h"

namespace Kavo::Features::Monetization {

void OfferClaims::Add(const OfferEvent& event, const OfferEntry& entry) const {
    _state->RecordCompletion(event.EventId, entry.MilestoneId, "");
    // Reads back the claim recorded just above, so the recording has to come first, or the last
    // entry would never finish the event.
    if (!std::ranges::all_of(event.Entries, [&](const auto& each) { return IsClaimed(event, each); })) {
        return;
    }
    _state->RecordCompletion(event.EventId, "", event.TierId);
    _state->AddRetired(event.EventId);
    // Asks the server for the next offer.
    _storage->RunAfterCommit([refreshes = _refreshes] {
        refreshes->RequestRefresh(OvraOfferFeatureConfiguration::ConfigKey, RefreshMode::Enforce);
    });
}

void OfferClaims::OnPurchaseRecovered(const std::string& productName, std::int64_t) {
    for (const auto& configured : _configuration->GetEntries()) {
        OfferEvent event;
        // An event that can't be read is reported, and the others are still searched.
        RunReporting([&] { event = OfferConverter::Convert(*configured); });
        // Skipping claimed entries lets two entries with the same product be recovered one after
        // the other. An event that failed to convert has no entries here, so nothing in it
        // matches.
        const auto bought = std::ranges::find_if(event.Entries, [&](const auto& entry) {
            const auto* cost = entry.PrimaryCost();
            return cost && cost->RealMoneyCostObject && cost->RealMoneyCostObject->MobileProductName == productName &&
                   !IsClaimed(event, entry);
        });
        if (bought != event.Entries.end()) {
            Add(event, *bought);
            _state->RaiseChanged();
            return;
        }
    }
}

}  // namespace Kavo::Features::Monetization

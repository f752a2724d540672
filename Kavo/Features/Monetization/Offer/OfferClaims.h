#pragma once

#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Core/Storage/IKeyValueStorage.h"
#include "Kavo/Features/Monetization/Offer/OfferEvent.h"
#include "Kavo/Features/Monetization/OvraOfferFeature.h"
#include "Kavo/Features/Payments/IPurchaseRecoveryService.h"

namespace Kavo::Features::Monetization {

// Records what the player has claimed of the offers, also when a purchase is only completed later, by its recovery.
class OfferClaims final : public Object, public Payments::IRecoveredPurchaseObserver {
public:
    OfferClaims(Ref<OvraOfferFeatureConfiguration> configuration, Ref<OvraOfferFeatureState> state,
                Ref<IKeyValueStorage> storage, Ref<IFeatureRefreshRequester> refreshes)
        : _configuration(std::move(configuration)),
          _state(std::move(state)),
          _storage(std::move(storage)),
          _refreshes(std::move(refreshes)) {}

    // Called inside the transaction that pays the entry. The last entry finishes the event.
    void Add(const OfferEvent& event, const OfferEntry& entry) const;
    void OnPurchaseRecovered(const std::string& productName, std::int64_t transactionTicket) override;

private:
    bool IsClaimed(const OfferEvent& event, const OfferEntry& entry) const {
        return _state->IsClaimed(event.EventId, entry.MilestoneId);
    }

    Ref<OvraOfferFeatureConfiguration> _configuration;
    Ref<OvraOfferFeatureState> _state;
    Ref<IKeyValueStorage> _storage;
    Ref<IFeatureRefreshRequester> _refreshes;
};

}  // namespace Kavo::Features::Monetization

#pragma once

#include "Kavo/Features/Monetization/Offer/OfferProgression.h"
#include "Kavo/Features/Monetization/OvraOfferFeature.h"
#include "Kavo/Features/Monetization/Views/OfferEntryView.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace Kavo::Features::Monetization {

// Which offer a scope is for.
struct OfferArguments {
    Ref<IFeatureConfigurationEntry> Entry;
    // Ends the flights of the rewards, which outlive the offer.
    CancellationToken FlyingSkuCancellationToken;

    // One event is shown once.
    bool operator==(const OfferArguments& other) const { return Entry->EventId == other.Entry->EventId; }
};

// An open offer: its entries, and what its parts tell each other. What the player has taken stands in the feature's
// state, so that it holds when the offer is opened again, and goes when it couldn't be stored.
class OfferEventContext final : public Object, public IPlayerState {
public:
    OfferEventContext(const Ref<const OfferArguments>& arguments, Ref<OvraOfferFeatureState> state,
                      Ref<SkuSystem::IBalanceService> balances)
        : _state(std::move(state)),
          _balances(std::move(balances)),
          _event(OfferConverter::Convert(*arguments->Entry)) {}

    const OfferEvent& Event() const { return _event; }
    // The entry that a widget belongs to: that of the entry view on or above it, or the only one. Null is reported.
    const OfferEntry* ResolveFor(const Component& widget);

    // By the layout's engine, once.
    void Start(OfferProgression progression);
    // Works out all states anew, and then tells of those that changed.
    void Reevaluate();

    bool IsClaimed(const OfferEntry& entry) const override {
        return _state->IsClaimed(_event.EventId, entry.MilestoneId);
    }
    int GetBalance(SkuId skuId) const override { return _balances->GetBalance(skuId); }

    // These two by the entry's id.
    Base::Event<int> StateChanged;
    Base::Event<int> ClaimRequested;
    Base::Event<> CloseRequested;
    // Its time is over.
    Base::Event<> Expired;
    // And so nothing can be taken any more. What is free for those who have paid the first entry stays theirs until
    // they leave.
    bool IsOver() const;
    void NotifyExpired();

    void Created() override;

private:
    Ref<OvraOfferFeatureState> _state;
    Ref<SkuSystem::IBalanceService> _balances;
    OfferEvent _event;
    OfferProgression _progression = nullptr;
    bool _isExpired = false;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Monetization

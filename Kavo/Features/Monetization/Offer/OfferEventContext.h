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

    // Arguments with the same event are equal, so that its offer is shown only once.
    bool operator==(const OfferArguments& other) const { return Entry->EventId == other.Entry->EventId; }
};

// An open offer: its entries, and the events by which its parts talk to each other. What the player has claimed is read
// from the feature's state, so it holds when the offer is opened again, and is gone if it couldn't be stored.
class OfferEventContext final : public Object, public IPlayerState {
public:
    OfferEventContext(const Ref<const OfferArguments>& arguments, Ref<OvraOfferFeatureState> state,
                      Ref<SkuSystem::IBalanceService> balances)
        : _state(std::move(state)),
          _balances(std::move(balances)),
          _event(OfferConverter::Convert(*arguments->Entry)) {}

    const OfferEvent& Event() const { return _event; }
    // Returns the entry that a widget belongs to: that of the OfferEntryView on or above it, or the only one. If it
    // finds none, it reports that and returns null.
    const OfferEntry* ResolveFor(const Component& widget);

    // Called once, by the layout's engine.
    void Start(OfferProgression progression);
    // Works out the states of all entries, and then raises StateChanged for those that have changed.
    void Reevaluate();

    bool IsClaimed(const OfferEntry& entry) const override {
        return _state->IsClaimed(_event.EventId, entry.MilestoneId);
    }
    int GetBalance(SkuId skuId) const override { return _balances->GetBalance(skuId); }

    // StateChanged and ClaimRequested pass the entry's id.
    Base::Event<int> StateChanged;
    Base::Event<int> ClaimRequested;
    Base::Event<> CloseRequested;
    // Raised when the offer's time is over.
    Base::Event<> Expired;
    // Whether the time is over, so that nothing can be claimed any more. A player who has paid for the first entry can
    // still take the free ones that it opened, until he leaves.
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

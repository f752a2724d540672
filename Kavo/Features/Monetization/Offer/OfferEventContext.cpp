/*
 * Keeps the entry states of an open offer up to date. Start sets the progression and evaluates it
 * for the first time. From then on, a change of the stored claims or of a balance leads back to
 * Reevaluate; before Start it has no effect.
 */
#include "Kavo/Features/Monetization/Offer/OfferEventContext.h"

#include "Kavo/Core/ErrorHandling/ErrorHandler.h"

namespace Kavo::Features::Monetization {

void OfferEventContext::Created() {
    Object::Created();
    _subscriptions.push_back(_state->Changed().Subscribe(this, &OfferEventContext::Reevaluate));
    // When a balance changes, a price may come into reach, or out of it.
    _subscriptions.push_back(
        _balances->BalanceChanged().Subscribe(this, [](auto* self, SkuId, int, int) { self->Reevaluate(); }));
}

const OfferEntry* OfferEventContext::ResolveFor(const Component& widget) {
    // A view names its entry outright, so an unknown id gives null even if the offer has just one
    // entry.
    if (const auto view = widget.FindInParents<OfferEntryView>(true)) {
        const auto* entry = _event.Find(view->EntryId);
        if (!entry) {
            ErrorHandler::Report(Errors::Monetization::UnknownEntryViewWarning,
                                 Text::Format("[OVRA] OfferEntryView for unknown entry '{0}'.", view->EntryId));
        }
        return entry;
    }
    if (_event.Entries.size() == 1) {
        return &_event.Entries.front();
    }
    ErrorHandler::Report(
        Errors::Monetization::OwningEntryUnresolvedWarning,
        Text::Format("[OVRA] no OfferEntryView ancestor and the event has {0} entries — cannot resolve "
                     "the owning entry.",
                     _event.Entries.size()));
    return nullptr;
}

void OfferEventContext::Start(OfferProgression progression) {
    _progression = progression;
    Reevaluate();
}

void OfferEventContext::Reevaluate() {
    if (!_progression) {
        return;
    }
    std::vector<OfferEntryState> before;
    // The progression overwrites the states in place, so the old ones are copied first. Events are
    // raised only after all states are set, so a listener doesn't see a mix of old and new.
    std::ranges::transform(_event.Entries, std::back_inserter(before), &OfferEntry::State);
    _progression(_event.Entries, *this);
    for (std::size_t i = 0; i < before.size(); i++) {
        if (_event.Entries[i].State != before[i]) {
            StateChanged.RaiseReporting(_event.Entries[i].Id);
        }
    }
}

bool OfferEventContext::IsOver() const {
    // Convert refuses an offer without milestones, so there is a first entry.
    const bool isPaid =
        _progression == &OnePlusXProgression && _event.Entries.front().State == OfferEntryState::Claimed;
    return _isExpired && !isPaid;
}

void OfferEventContext::NotifyExpired() {
    // The flag is set before the listeners run, so IsOver already counts the expiry for them. A
    // second call raises nothing.
    if (!std::exchange(_isExpired, true)) {
        Expired.RaiseReporting();
    }
}

}  // namespace Kavo::Features::Monetization

/*
 * Runs the opened store: it turns the configuration into one offers section and a section per
 * group of singles, and links the view's events to the store service, the navigator and the popup
 * model. A configuration change rebuilds everything, while a state change or showing the store
 * rebuilds only the offers. Each rebuild disposes the old section controllers before new ones are
 * made.
 */
#include "Kavo/Features/Store/Controllers/StoreViewController.h"

namespace Kavo::Features::Store {

void StoreViewController::Initialize() {
    auto& view = *View();
    const auto until = [this](Subscription subscription) { _subscriptions.push_back(std::move(subscription)); };
    until(view.PowerUpItemsVisibilityChanged.Subscribe(
        this, [](auto* self, bool isVisible) { self->_store->InvokePowerUpOffersVisibilityChanged(isVisible); }));
    _store->ResetPowerUpItemsManualMode();
    _store->InvokePowerUpOffersVisibilityChanged(false);
    until(_store->PowerUpItemsVisibilityChanged().Subscribe(&view, &StorePopupView::SetBottomSpacerExpanded));
    // Called directly for the configuration already there, as the event reports only later
    // changes. It comes after the visibility handlers are subscribed, because it also refreshes
    // that visibility.
    OnConfigChanged();
    until(_store->ConfigChanged().Subscribe(this, &StoreViewController::OnConfigChanged));
    until(_store->StateChanged().Subscribe(this, &StoreViewController::OnStateChanged));
    until(view.Shown.Subscribe(this, &StoreViewController::OnShown));
    view.SetCloseButtonVisible(_model->IsCloseAvailable);
    until(view.CloseClicked.Subscribe(this, [](auto* self) { self->_model->CloseRequested.Raise(); }));
    until(_navigator->SectionRequested.Subscribe(&view, &StorePopupView::ScrollToSection));
    // The list reports its active section to the navigator, and the tabs listen there.
    until(view.ActiveSectionChanged.Subscribe(
        this, [](auto* self, int index) { self->_navigator->ActiveSectionChanged.Raise(index); }));
}

void StoreViewController::Dispose() {
    _subscriptions.clear();
    // The Clear methods use the view, so they are skipped when it is gone.
    if (View()) {
        ClearOffersSection();
        ClearSingleSections();
    }
    ViewController::Dispose();
}

const StoreSectionsDataModel& StoreViewController::Sections() const {
    // One shared empty object stands for a missing configuration or missing Sections, so callers
    // can test and loop without null checks.
    static const StoreSectionsDataModel none;
    const auto config = _store->Config();
    return config && config->Sections ? *config->Sections : none;
}

void StoreViewController::OnConfigChanged() {
    RebuildOffersSection();
    RebuildSingleSections();
    View()->RefreshPowerUpOffersVisibility();
    // Looks at the configuration, not at the cards: with a single offer that is sold out and no
    // singles, the overlay stays hidden.
    View()->SetMaintenanceOverlayVisible(Sections().Offers.empty() && Sections().Singles.empty());
}

void StoreViewController::OnStateChanged() {
    // The singles stay as they are, since purchase limits and end times apply only to offers.
    RebuildOffersSection();
    View()->RefreshPowerUpOffersVisibility();
}

void StoreViewController::OnShown() {
    RebuildOffersSection();
    View()->ResetScroll();
    // Visibility and manual mode start afresh on each showing; the refresh below then works from
    // the rebuilt section and the reset scroll.
    _store->InvokePowerUpOffersVisibilityChanged(false);
    _store->ResetPowerUpItemsManualMode();
    View()->RefreshPowerUpOffersVisibility();
}

void StoreViewController::ClearOffersSection() {
    // The member is emptied before Dispose, so it doesn't point to a disposed section.
    if (const auto section = std::exchange(_offersSection, nullptr)) {
        section->Dispose();
    }
    View()->ClearOffersSection();
}

void StoreViewController::RebuildOffersSection() {
    // Has to come first: countdown timers are named by item id, so disposing the old section later
    // would remove the timers of the new one.
    ClearOffersSection();
    // The section is made whenever the configuration has offers, even if its own filter leaves
    // none. The tabs use the same test, so the section numbers still match.
    if (const auto& offers = Sections().Offers; !offers.empty()) {
        _offersSection = _scope->Create<StoreOffersSectionController>();
        _offersSection->SetView(View()->SpawnOffersSection());
        _offersSection->Initialize(offers);
    }
}

void StoreViewController::ClearSingleSections() {
    for (const auto& section : std::exchange(_singleSections, {})) {
        section->Dispose();
    }
    View()->ClearSingleSections();
}

void StoreViewController::RebuildSingleSections() {
    ClearSingleSections();
    // Follows the order of the configuration, as the tabs do, so that a tab index leads to the
    // right section.
    for (const auto& group : Sections().Singles) {
        const auto& section = _singleSections.emplace_back(_scope->Create<StoreSingleSectionController>());
        section->SetView(View()->SpawnSingleSection());
        section->Initialize(group);
    }
}

}  // namespace Kavo::Features::Store

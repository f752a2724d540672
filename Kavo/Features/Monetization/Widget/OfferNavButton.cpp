/*
 * The offer button of the lobby is put together here around one question: which offer should it
 * stand for right now? The selector answers it from the configuration and the eligibility tracker,
 * and the visibility check, the timer id and the click each ask it afresh, so none of them holds
 * an entry that may have gone stale. Install() hands these parts to the shared nav button
 * controller through its interfaces, and FlowAsync() runs that controller's host.
 */
#include "Kavo/Features/Monetization/Widget/OfferNavButton.h"

#include "Kavo/Core/Scopes/ScopeTags.h"

namespace Kavo::Features::Monetization {

COMPONENT(OfferNavButtonView);

void OfferNavButtonView::SetTimerVisible(bool isVisible) {
    NavButtonView::SetTimerVisible(isVisible);
    _timedFrame->SetActive(isVisible);
    _limitedFrame->SetActive(!isVisible);
}

Ref<IFeatureConfigurationEntry> OfferNavButtonEntrySelector::TryGetEntry() const {
    auto entries = _configuration->GetEntries();
    // Works on a local list, so dropping the entries that can't be placed here leaves the
    // configuration as it is.
    std::erase_if(entries,
                  [this](const auto& entry) { return !_tracker->CanPlace(entry, FeaturePlacement::NavButton); });
    // An entry without an end, or with 0, counts as ending last. Of the ends 0, 500 and 300, the
    // entry with 300 wins; if no entry ends, the first in the list is taken.
    const auto first = std::ranges::min_element(entries, {}, [](const auto& entry) {
        const auto end = entry->EndTimeSec.value_or(0);
        return end > 0 ? end : std::numeric_limits<std::int64_t>::max();
    });
    return first == entries.end() ? nullptr : *first;
}

std::string OfferNavButtonAvailabilityProvider::TimerId() const {
    const auto entry = _selector->TryGetEntry();
    // An empty id means that there is no countdown: the nav button controller then hides the
    // timer, which brings up _limitedFrame.
    return entry && entry->EndTimeSec.value_or(0) > 0 ? entry->CountdownTimerId() : "";
}

void OfferNavButtonClickAction::Execute(CancellationToken) {
    // The offer may have ended since the button was drawn, and then the tap publishes nothing.
    if (const auto entry = _selector->TryGetEntry()) {
        _events->Publish(TriggerOfferEvent{entry->EventId});
    }
}

Task<Ref<const NavButtons::NavButtonAssetsDefinition>> OfferNavButtonAssetsLoader::GetLobbyWidgetDefinitionAsync(
    CancellationToken token) {
    return _assets->LoadAssetAsync<NavButtons::NavButtonAssetsDefinition>(
        "Kavo/Features/Monetization/OfferNavButtonDefinition", std::move(token));
}

void MonetizationNavButtonScopeController::Install(ContainerBuilder& builder) {
    RegisterMainScopeTag(builder, "monetization_nav_button");
    builder.RegisterInstance(std::make_shared<const NavButtonId>(NavButtonId::offer));
    builder.RegisterInstance(std::make_shared<const NavButtons::NavButtonFlyingTarget>());
    builder.Register<OfferNavButtonEntrySelector>(Lifetime::Singleton);
    builder.Register<OfferNavButtonAvailabilityProvider>(Lifetime::Singleton)
        .As<INavButtonAvailabilityProvider, INavButtonTimerProvider, IInitializable>();
    builder.Register<OfferNavButtonClickAction>(Lifetime::Singleton).As<INavButtonClickAction>();
    builder.Register<OfferNavButtonAssetsLoader>(Lifetime::Singleton).As<NavButtons::INavButtonAssetsProvider>();
    builder.Register<NavButtonNoProgressProvider>(Lifetime::Singleton).As<INavButtonProgressProvider>();
    RegisterViewController<NavButtons::NavButtonController, OfferNavButtonView>(builder);
}

Task<> MonetizationNavButtonScopeController::FlowAsync(CancellationToken token) {
    return ExecuteAndWaitResultAsync<NavButtonHostController>(
        "Art/widgets/kavo-ui-lobby-widgets/kavo-ui-lobby-widget-offer", std::move(token));
}

}  // namespace Kavo::Features::Monetization

#pragma once

#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Features/Monetization/OvraOfferFeature.h"
#include "Kavo/Features/NavButtons/NavButtonController.h"

// The button beside the lobby that opens an offer.
namespace Kavo::Features::Monetization {

// Published on the app's event bus when the player asks for this offer.
struct TriggerOfferEvent {
    std::string EventId;
};

class OfferNavButtonView : public NavButtons::NavButtonView {
public:
    void SetTimerVisible(bool isVisible) override;

private:
    // _timedFrame is shown for an offer that ends, _limitedFrame for one that doesn't.
    Handle<SceneObject> _timedFrame;
    Handle<SceneObject> _limitedFrame;

    BOOST_DESCRIBE_CLASS(OfferNavButtonView, (NavButtons::NavButtonView), (), (), (_timedFrame, _limitedFrame))
};

// Chooses the button's offer: of all that may be shown there, the one that ends first.
class OfferNavButtonEntrySelector final : public Object {
public:
    OfferNavButtonEntrySelector(Ref<OvraOfferFeatureConfiguration> configuration,
                                Ref<OvraOfferEligibilityTracker> tracker)
        : _configuration(std::move(configuration)), _tracker(std::move(tracker)) {}

    // Null if there is none.
    Ref<IFeatureConfigurationEntry> TryGetEntry() const;

private:
    Ref<OvraOfferFeatureConfiguration> _configuration;
    Ref<OvraOfferEligibilityTracker> _tracker;
};

class OfferNavButtonAvailabilityProvider final : public EligibilityNavButtonAvailabilityProvider {
public:
    OfferNavButtonAvailabilityProvider(Ref<OvraOfferEligibilityTracker> tracker,
                                       Ref<OfferNavButtonEntrySelector> selector)
        : EligibilityNavButtonAvailabilityProvider(std::move(tracker)), _selector(std::move(selector)) {}

    std::string TimerId() const override;

protected:
    bool CanShow() const override { return _selector->TryGetEntry() != nullptr; }

private:
    Ref<OfferNavButtonEntrySelector> _selector;
};

class OfferNavButtonClickAction final : public Object, public INavButtonClickAction {
public:
    OfferNavButtonClickAction(Ref<OfferNavButtonEntrySelector> selector, Ref<IEventBus> events)
        : _selector(std::move(selector)), _events(std::move(events)) {}

    void Execute(CancellationToken token) override;

private:
    Ref<OfferNavButtonEntrySelector> _selector;
    Ref<IEventBus> _events;
};

class OfferNavButtonAssetsLoader final : public Object, public NavButtons::INavButtonAssetsProvider {
public:
    explicit OfferNavButtonAssetsLoader(Ref<IAssetLoader> assets) : _assets(std::move(assets)) {}

    Task<Ref<const NavButtons::NavButtonAssetsDefinition>> GetLobbyWidgetDefinitionAsync(
        CancellationToken token) override;

private:
    Ref<IAssetLoader> _assets;
};

class MonetizationNavButtonScopeController final : public ScopedControllerWithResultBase<> {
    void Install(ContainerBuilder& builder) override;
    Task<> FlowAsync(CancellationToken token) override;
};

}  // namespace Kavo::Features::Monetization

/*
 * Connects the momentum event to the generic lobby button, one small class for each question the
 * button asks: its assets, its progress, its availability and timer, and its click. Progress comes
 * from the run service and the capacity from the configuration. A click travels back as an event
 * on the bus, where MomentumFeatureController picks it up and opens the popup.
 */
#pragma once

#include "Kavo/Core/Assets/IAssetLoader.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonProviders.h"
#include "Kavo/Features/Momentum/MomentumRunService.h"
#include "Kavo/Features/NavButtons/NavButtonController.h"

// These classes tell the event's button beside the lobby what to show and what to do.
namespace Kavo::Features::Momentum {

// Loads the button's look by asset path, so moving the asset means changing the path here.
class MomentumAssetsLoader final : public Object, public NavButtons::INavButtonAssetsProvider {
public:
    explicit MomentumAssetsLoader(Ref<IAssetLoader> assets) : _assets(std::move(assets)) {}
    Task<Ref<const NavButtons::NavButtonAssetsDefinition>> GetLobbyWidgetDefinitionAsync(
        CancellationToken token) override {
        return _assets->LoadAssetAsync<NavButtons::NavButtonAssetsDefinition>(
            "Kavo/Features/Momentum/NavButton/MomentumNavButtonDefinition", std::move(token));
    }

private:
    Ref<IAssetLoader> _assets;
};

// How full the current tier is.
class MomentumNavButtonProgressProvider final : public Object,
                                                public INavButtonProgressProvider,
                                                public IInitializable {
public:
    MomentumNavButtonProgressProvider(Ref<MomentumFeatureConfiguration> configuration, Ref<MomentumRunService> run)
        : _configuration(std::move(configuration)), _run(std::move(run)) {}

    NavButtonProgressType ProgressType() const override { return NavButtonProgressType::ProgressBar; }
    // Counts tokens within the current tier, not a fraction. It has meaning only together with
    // Capacity.
    float Progress() const override { return _run->TierProgress().Value(); }
    float Capacity() const override;
    Event<>& ProgressChanged() override { return _progressChanged; }

    // Subscribes to the run service, so ProgressChanged isn't raised for changes made before this
    // call.
    void Initialize() override;
    // Dropping the subscriptions matters because the run service outlives this provider.
    void Dispose() override { _subscriptions.clear(); }

private:
    Ref<MomentumFeatureConfiguration> _configuration;
    Ref<MomentumRunService> _run;
    // Carries no values. Listeners read Progress and Capacity again.
    Event<> _progressChanged;
    std::vector<Subscription> _subscriptions;
};

// Leaves availability to the base class, which gets the eligibility tracker, and adds the id of
// the countdown.
class MomentumNavButtonAvailabilityProvider final : public EligibilityNavButtonAvailabilityProvider {
public:
    MomentumNavButtonAvailabilityProvider(const Ref<MomentumEligibilityTracker>& tracker,
                                          Ref<MomentumFeatureConfiguration> configuration)
        : EligibilityNavButtonAvailabilityProvider(tracker), _configuration(std::move(configuration)) {}

    // Empty when the configuration has no running countdown.
    std::string TimerId() const override { return _configuration->GetRunningCountdownTimerId().value_or(""); }

private:
    Ref<MomentumFeatureConfiguration> _configuration;
};

class MomentumNavButtonClickAction final : public Object, public INavButtonClickAction {
public:
    explicit MomentumNavButtonClickAction(Ref<IEventBus> events) : _events(std::move(events)) {}
    // Publishes an event instead of opening the popup, so the button needs no knowledge of the
    // popup's controller. The id lets listeners tell the buttons apart.
    void Execute(CancellationToken) override { _events->Publish(NavButtonClickedEvent{NavButtonId::momentum}); }

private:
    Ref<IEventBus> _events;
};

}  // namespace Kavo::Features::Momentum

/*
 * Declares the chain of controllers that runs the event, and the tracker that reports its progress
 * to analytics. The root controller is bound to the scope controller, which in turn runs the
 * feature controller inside the event's own container. The run service is the state they share:
 * the feature controller activates it, and the progression tracker reads the player's place from
 * it.
 */
#pragma once

#include "Kavo/Core/Analytics/FeatureProgressionTracker.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/FeatureManager/EligibleFeatureRootController.h"
#include "Kavo/Core/Presentation/NavButtons/NavButtonProviders.h"
#include "Kavo/Features/Momentum/MomentumRunService.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::Momentum {

// Keeps MomentumRunService active as long as it runs, and opens the popup when the event's button is tapped.
class MomentumFeatureController final : public ControllerWithResultBase<> {
public:
    MomentumFeatureController(Ref<MomentumRunService> run, Ref<IEventBus> events,
                              Ref<IShowPopupControllerCommand> showPopup)
        : _run(std::move(run)), _events(std::move(events)), _showPopup(std::move(showPopup)) {}

private:
    // Activates the run service before it listens for clicks, so the popup opens on a state that
    // has been refreshed.
    void OnStart() override;
    void OnStop() override;
    void OnNavButtonClicked(const NavButtonClickedEvent& event);

    Ref<MomentumRunService> _run;
    Ref<IEventBus> _events;
    Ref<IShowPopupControllerCommand> _showPopup;
};

// Creates what exists only while the event runs: its tokens, its button, its rules, and its page in the popup for
// leaving a round.
class MomentumFeatureScopeController final : public ScopedControllerWithResultBase<> {
public:
    // Needs the SKU registry from outside, because the token is registered before the scope
    // starts.
    explicit MomentumFeatureScopeController(Ref<SkuSystem::SkuRegistry> skus) : _skus(std::move(skus)) {}

private:
    void Install(ContainerBuilder& builder) override;
    void OnStart() override;
    Task<> FlowAsync(CancellationToken token) override;

    Ref<SkuSystem::SkuRegistry> _skus;
};

// Adds no logic of its own. It binds the generic root controller to this event's scope,
// eligibility tracker and configuration.
class MomentumFeatureRootController final : public EligibleFeatureRootController<MomentumFeatureScopeController> {
public:
    MomentumFeatureRootController(const Ref<MomentumEligibilityTracker>& tracker,
                                  const Ref<MomentumFeatureConfiguration>& configuration)
        : EligibleFeatureRootController(tracker, configuration) {}
};

class MomentumFeatureProgressionTracker final : public FeatureProgressionTracker {
public:
    MomentumFeatureProgressionTracker(Ref<MomentumRunService> run, const Ref<MomentumEligibilityTracker>& tracker,
                                      Ref<IAnalyticsSender> analytics)
        : FeatureProgressionTracker("Momentum", tracker, std::move(analytics)), _run(std::move(run)) {}
    // Follows both events of the run service: Refreshed is raised after configuration and state
    // are reconciled, ProgressChanged after a round's points are committed.
    void Initialize() override { Follow(_run->Refreshed(), _run->ProgressChanged()); }

private:
    Place CurrentPlace() const override {
        // The service publishes the progress as a float made from an int, so the cast only returns
        // it to whole tokens.
        return {_run->TierIndex().Value(), static_cast<int>(_run->TierProgress().Value())};
    }

    Ref<MomentumRunService> _run;
};

}  // namespace Kavo::Features::Momentum

/*
 * Declares the chain of controllers that carries the event, and the tracker that reports progress
 * to analytics. The root controller names the scope controller to run, the scope controller runs
 * PuzzlesFeatureController, and that one switches the run service on and off. The tracker only
 * reads the run, through its interface.
 */
#pragma once

#include "Kavo/Core/Analytics/FeatureProgressionTracker.h"
#include "Kavo/Core/Controllers/ScopedControllerWithResultBase.h"
#include "Kavo/Core/FeatureManager/EligibleFeatureRootController.h"
#include "Kavo/Features/Puzzles/PuzzlesRunService.h"
#include "Kavo/Features/SkuSystem/SkuRegistry.h"

namespace Kavo::Features::Puzzles {

// Keeps PuzzlesRunService active as long as it runs.
class PuzzlesFeatureController final : public ControllerWithResultBase<> {
public:
    explicit PuzzlesFeatureController(Ref<PuzzlesRunService> run) : _run(std::move(run)) {}

private:
    void OnStart() override;
    void OnStop() override;

    // The concrete service, as this class activates and deactivates it; the tracker below takes
    // the interface.
    Ref<PuzzlesRunService> _run;
};

// Creates what exists only while the event runs: its tokens, its button, its rules.
class PuzzlesFeatureScopeController final : public ScopedControllerWithResultBase<> {
public:
    explicit PuzzlesFeatureScopeController(Ref<SkuSystem::SkuRegistry> skus) : _skus(std::move(skus)) {}

private:
    void Install(ContainerBuilder& builder) override;
    void OnStart() override;
    Task<> FlowAsync(CancellationToken token) override;

    // Needed in OnStart, where the token is registered under the id of the feature's state.
    Ref<SkuSystem::SkuRegistry> _skus;
};

// Adds no behaviour of its own: it binds the base class to this event's scope, tracker and
// configuration.
class PuzzlesFeatureRootController final : public EligibleFeatureRootController<PuzzlesFeatureScopeController> {
public:
    PuzzlesFeatureRootController(const Ref<PuzzlesEligibilityTracker>& tracker,
                                 const Ref<PuzzlesFeatureConfiguration>& configuration)
        : EligibleFeatureRootController(tracker, configuration) {}
};

class PuzzlesFeatureProgressionTracker final : public FeatureProgressionTracker {
public:
    PuzzlesFeatureProgressionTracker(Ref<IPuzzlesRunService> run, const Ref<PuzzlesEligibilityTracker>& tracker,
                                     Ref<IAnalyticsSender> analytics)
        : FeatureProgressionTracker("Puzzle", tracker, std::move(analytics)), _run(std::move(run)) {}
    // Both a refresh of the run and a change of progress are followed, so neither goes unnoticed.
    void Initialize() override { Follow(_run->Refreshed(), _run->ProgressChanged()); }

private:
    // The place is the puzzle's index followed by the number of its cleared pieces: four pieces
    // cleared in the third puzzle give {2, 4}.
    Place CurrentPlace() const override {
        return {_run->CurrentPuzzleIndex().Value(), static_cast<int>(_run->CurrentClearedPieces().size())};
    }

    Ref<IPuzzlesRunService> _run;
};

}  // namespace Kavo::Features::Puzzles

/*
 * Runs a feature's work while the tracker allows it and cancels it when the tracker no longer
 * does. Each change of the tracker leads to Update, which starts a run or stops the current one;
 * _running stays set from a start until Stop, even if the run has failed by then. Complete is
 * reached only if the run ends without throwing.
 */
#include "Kavo/Core/FeatureManager/EligibleFeatureRootController.h"

namespace Kavo::Core {

static const ClassLogger Log("EligibleFeatureRootController");

std::string EligibleFeatureRootControllerBase::ToString() const {
    const auto entry = _configuration->GetActiveEntry();
    return ControllerWithResultBase::ToString() + " : EventId : " + (entry ? entry->EventId : "");
}

void EligibleFeatureRootControllerBase::OnStart() {
    ControllerWithResultBase::OnStart();
    UntilStopped(_tracker->Changed().Subscribe(this, &EligibleFeatureRootControllerBase::Update));
    // Covers a tracker that allows the feature already, for which no change may follow.
    Update();
}

void EligibleFeatureRootControllerBase::OnStop() {
    Stop();
    ControllerWithResultBase::OnStop();
}

void EligibleFeatureRootControllerBase::Update() {
    const bool canRun = _tracker->CanRun();
    if (canRun && !_running) {
        _running.emplace(LifetimeToken());
        Forget(RunAsync(_running->Token()), Log, _running->Token());
    } else if (!canRun) {
        Stop();
    }
}

void EligibleFeatureRootControllerBase::Stop() {
    if (auto running = std::exchange(_running, std::nullopt)) {
        running->Cancel();
    }
}

Task<> EligibleFeatureRootControllerBase::RunAsync(CancellationToken token) {
    co_await RunFeatureAsync(std::move(token));
    Complete();
}

}  // namespace Kavo::Core

/*
 * Turns the tracker's change notifications into a task that ends with the current run.
 */
#include "Kavo/Core/FeatureManager/FeatureRunEnd.h"

namespace Kavo::Core {

Task<> WaitForEndOfRunAsync(Ref<FeatureEligibilityTracker> tracker, Ref<IFeatureConfiguration> configuration,
                            CancellationToken token) {
    // The run id belongs to the comparison, as the same event can return with another run.
    const auto run = [configuration] {
        const auto entry = configuration->GetActiveEntry();
        return entry ? std::pair(entry->EventId, entry->RunId) : std::pair<std::string, std::optional<std::string>>();
    };
    return WaitForNext(
        tracker->Changed(), [tracker, run, now = run()] { return !tracker->CanRun() || run() != now; },
        std::move(token));
}

}  // namespace Kavo::Core

#pragma once

#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"

namespace Kavo::Core {

// For controllers that show an event: ends when the run that is active now is over, when another one follows it, or
// when the player may not have it any more. Ends at once if nothing runs.
Task<> WaitForEndOfRunAsync(Ref<FeatureEligibilityTracker> tracker, Ref<IFeatureConfiguration> configuration,
                            CancellationToken token);

}  // namespace Kavo::Core

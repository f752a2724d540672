#pragma once

#include "Kavo/Core/FeatureManager/FeatureConfigurationEntry.h"
#include "Kavo/Core/FeatureManager/FeaturePlacement.h"

namespace Kavo::Core {

// Tells whether an event may run for this player now. It doesn't know what a feature has finished: features ask their
// FeatureEligibilityTracker.
class IFeatureEligibilityService {
public:
    virtual ~IFeatureEligibilityService() = default;

    virtual bool IsEligibleToPlace(const Ref<IFeatureConfigurationEntry>& entry, FeaturePlacement placement) const = 0;
    // Each call counts: a refusal brings the end of a cooldown nearer.
    virtual bool IsEligibleToTrigger(const Ref<IFeatureConfigurationEntry>& entry, FeatureTrigger trigger) = 0;
    virtual void CommitTriggerShown(const Ref<IFeatureConfigurationEntry>& entry) = 0;
    virtual bool IsEligible(const Ref<IFeatureConfigurationEntry>& entry) const = 0;
    // True once the server has said what is available.
    virtual bool IsReady() const = 0;
    virtual Event<>& Ready() = 0;
};

}  // namespace Kavo::Core

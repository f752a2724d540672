/*
 * Joins what the availability service allows with the player's progress through the rooms to
 * answer for single events. The cooldown counts are the only state of its own: showing a trigger
 * sets them, and asking for one lowers them.
 */
#pragma once

#include "Kavo/Core/FeatureManager/IFeatureAvailabilityService.h"
#include "Kavo/Core/FeatureManager/IFeatureEligibilityService.h"
#include "Kavo/Core/FeatureManager/IFeatureRoomProgressProvider.h"

namespace Kavo::Core {

class FeatureEligibilityService final : public Object, public IFeatureEligibilityService {
public:
    FeatureEligibilityService(Ref<IFeatureAvailabilityService> availability, Ref<IFeatureRoomProgressProvider> room)
        : _availability(std::move(availability)), _room(std::move(room)) {}

    bool IsEligibleToPlace(const Ref<IFeatureConfigurationEntry>& entry, FeaturePlacement placement) const override;
    // Asking has an effect, so this isn't const: a call that the cooldown refuses brings its end
    // nearer. Don't use it just to look.
    bool IsEligibleToTrigger(const Ref<IFeatureConfigurationEntry>& entry, FeatureTrigger trigger) override;
    // Needs an entry, whereas the questions answer false without one.
    void CommitTriggerShown(const Ref<IFeatureConfigurationEntry>& entry) override;
    bool IsEligible(const Ref<IFeatureConfigurationEntry>& entry) const override;
    bool IsReady() const override { return _availability->IsReady(); }
    Event<>& Ready() override { return _availability->Ready(); }

private:
    const Ref<IFeatureAvailabilityService> _availability;
    const Ref<IFeatureRoomProgressProvider> _room;
    // How many triggers an event still lets pass. Counted anew after a restart.
    std::map<std::string, std::int32_t> _cooldowns;
};

}  // namespace Kavo::Core

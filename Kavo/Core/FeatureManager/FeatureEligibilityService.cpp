/*
 * Decides whether an event may run, be placed or be triggered, from its times, the availability
 * and the room number. Placing and triggering both start with IsEligible and add their own
 * conditions. CommitTriggerShown begins a cooldown, which later triggers use up.
 */
#include "Kavo/Core/FeatureManager/FeatureEligibilityService.h"

namespace Kavo::Core {

static std::string HashOf(IFeatureConfigurationEntry& entry) {
    return FeatureEntryHash::Create(entry.FeatureKey, entry.EventId);
}

bool FeatureEligibilityService::IsEligible(const Ref<IFeatureConfigurationEntry>& entry) const {
    if (!entry || !entry->IsRunning()) {
        return false;
    }
    // The launch's status doesn't matter: when a launch ends, its event is taken from the configuration.
    const auto availability = _availability->GetAvailability(entry->FeatureKey, entry->EventId);
    return availability && _room->CurrentRoomNumber() >= availability->MinLevel;
}

bool FeatureEligibilityService::IsEligibleToPlace(const Ref<IFeatureConfigurationEntry>& entry,
                                                  FeaturePlacement placement) const {
    if (!IsEligible(entry)) {
        return false;
    }
    // An entry that names no placements may go to the nav button and nowhere else.
    const auto isPlaced = entry->Placements && !entry->Placements->empty();
    return isPlaced ? Matches(entry->Placements, placement) : placement == FeaturePlacement::NavButton;
}

bool FeatureEligibilityService::IsEligibleToTrigger(const Ref<IFeatureConfigurationEntry>& entry,
                                                    FeatureTrigger trigger) {
    if (!IsEligible(entry) || !Matches(entry->Triggers, trigger)) {
        return false;
    }
    const auto cooldown = _cooldowns.find(HashOf(*entry));
    // A stored count is ignored once the entry has no cooldown any more.
    if (entry->Cooldown.value_or(0) < 1 || cooldown == _cooldowns.end()) {
        return true;
    }
    // A cooldown of 2 refuses two triggers: the first leaves 1, the second leaves 0 and erases the
    // count, and the third passes.
    if (--cooldown->second < 1) {
        _cooldowns.erase(cooldown);
    }
    return false;
}

void FeatureEligibilityService::CommitTriggerShown(const Ref<IFeatureConfigurationEntry>& entry) {
    if (entry->Cooldown.value_or(0) > 0) {
        _cooldowns[HashOf(*entry)] = *entry->Cooldown;
    }
}

}  // namespace Kavo::Core

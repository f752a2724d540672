/*
 * Answers for one feature by joining its configuration, what is already finished, and the
 * eligibility service. Created subscribes to the sources whose changes may alter an answer, and
 * passes these on through Changed until Dispose. No answer is stored, so a listener simply asks
 * again.
 */
#include "Kavo/Core/FeatureManager/FeatureEligibilityTracker.h"

namespace Kavo::Core {

void FeatureEligibilityTracker::Created() {
    auto follow = [this](Event<>& event) {
        _subscriptions.push_back(event.Subscribe(this, &FeatureEligibilityTracker::OnChanged));
    };
    follow(_room->RoomChanged());
    follow(_configuration->Changed());
    follow(_eligibility->Ready());
    if (_retirement) {
        follow(_retirement->Changed());
    }
}

void FeatureEligibilityTracker::Dispose() {
    _subscriptions.clear();
}

bool FeatureEligibilityTracker::CanRun() const {
    const auto entry = _configuration->GetActiveEntry();
    return entry && !IsRetired(entry->EventId) && _eligibility->IsEligible(entry);
}

bool FeatureEligibilityTracker::CanRun(const std::string& eventId) const {
    const auto entry = _configuration->GetEntry(eventId);
    // An event found by its id needn't be active, so this is checked here, unlike for the active
    // one above.
    return entry && entry->IsActive() && !IsRetired(eventId) && _eligibility->IsEligible(entry);
}

IFeatureConfiguration::Entries FeatureEligibilityTracker::GetEligibleEntries() const {
    // The list is a copy, so the configuration keeps the entries erased from it.
    auto entries = _configuration->GetEntries();
    std::erase_if(entries, [this](const auto& entry) {
        return !entry->IsActive() || IsRetired(entry->EventId) || !_eligibility->IsEligible(entry);
    });
    return entries;
}

bool FeatureEligibilityTracker::CanPlace(const Ref<IFeatureConfigurationEntry>& entry,
                                         FeaturePlacement placement) const {
    return entry && !IsRetired(entry->EventId) && _eligibility->IsEligibleToPlace(entry, placement);
}

bool FeatureEligibilityTracker::CanTrigger(const Ref<IFeatureConfigurationEntry>& entry, FeatureTrigger trigger) const {
    // The order matters: the last call may use up part of a cooldown, which a finished event must
    // not do.
    return entry && !IsRetired(entry->EventId) && _eligibility->IsEligibleToTrigger(entry, trigger);
}

void FeatureEligibilityTracker::CommitTriggerShown(const Ref<IFeatureConfigurationEntry>& entry) const {
    _eligibility->CommitTriggerShown(entry);
}

}  // namespace Kavo::Core

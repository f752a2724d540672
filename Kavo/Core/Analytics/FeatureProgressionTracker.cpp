/*
 * Watches a feature's place, its tier and milestone, and sends an event when progress moves it.
 */
#include "Kavo/Core/Analytics/FeatureProgressionTracker.h"

namespace Kavo::Core {

void FeatureProgressionTracker::Follow(Event<>& refreshed, Event<>& progressChanged) {
    _subscriptions.push_back(_tracker->Changed().Subscribe(this, &FeatureProgressionTracker::OnRefreshed));
    _subscriptions.push_back(refreshed.Subscribe(this, &FeatureProgressionTracker::OnRefreshed));
    _subscriptions.push_back(progressChanged.Subscribe(this, &FeatureProgressionTracker::OnProgressChanged));
}

void FeatureProgressionTracker::OnProgressChanged() {
    // The new place is stored even if nothing is sent, so the next change is compared with this
    // one.
    const auto before = std::exchange(_place, Look());
    // Sends nothing while either place is unknown or if both are equal. From tier 1, milestone 3
    // to tier 2, milestone 0 the event holds 1, 2, 3 and 0.
    if (before && _place && *before != *_place) {
        _analytics->SendEvent(FeatureProgressionEventData{.FeatureName = _featureName,
                                                          .TierBefore = before->Tier,
                                                          .TierAfter = _place->Tier,
                                                          .MilestoneBefore = before->Milestone,
                                                          .MilestoneAfter = _place->Milestone});
    }
}

}  // namespace Kavo::Core

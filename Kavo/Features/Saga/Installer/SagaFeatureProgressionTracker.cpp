/*
 * Compares the player's position after each change of progress with the one before, and sends an
 * event if they differ.
 */
#include "Kavo/Features/Saga/Installer/SagaFeatureProgressionTracker.h"

#include "Kavo/Core/Analytics/AnalyticsEvents.h"

namespace Kavo::Features::Saga {

std::optional<SagaFeatureProgressionTracker::Snapshot> SagaFeatureProgressionTracker::Take() const {
    const auto scene = _saga->IsInitialized() ? _saga->GetSagaSceneData(_progression->CurrentSceneId()) : nullptr;
    return scene ? std::optional(Snapshot{scene->Number, _progression->CurrentScenePurchasedItemsCount()})
                 : std::nullopt;
}

void SagaFeatureProgressionTracker::OnChanged() {
    const auto now = Take();
    // Replaced even when the position is unknown, so the first known position after a gap only
    // becomes the new starting point. Buying a fifth item on island 3 reports tier 3 to 3 and
    // milestone 4 to 5.
    const auto before = std::exchange(_previous, now);
    if (before && now && before != now) {
        _analytics->SendEvent(FeatureProgressionEventData{.FeatureName = "Saga",
                                                          .TierBefore = before->Tier,
                                                          .TierAfter = now->Tier,
                                                          .MilestoneBefore = before->Milestone,
                                                          .MilestoneAfter = now->Milestone});
    }
}

}  // namespace Kavo::Features::Saga

/*
 * Compares each new state of the quest model with the one before, and sends an analytics event
 * when the order or the first target's points differ. Initialize() starts listening and Dispose()
 * ends it.
 */
#pragma once

#include "Kavo/Core/Analytics/AnalyticsEvents.h"
#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Features/Quest/IQuestModel.h"

namespace Kavo::Features::Quest {

// Reports each step of the player's way through the quests.
class QuestFeatureProgressionTracker final : public Object, public IInitializable {
public:
    QuestFeatureProgressionTracker(Ref<IQuestModel> quests, Ref<IAnalyticsSender> analytics)
        : _quests(std::move(quests)), _analytics(std::move(analytics)) {}

    void Initialize() override {
        _changed = _quests->Changed().Subscribe(this, &QuestFeatureProgressionTracker::OnChanged);
    }
    void Dispose() override { _changed.Reset(); }

private:
    void OnChanged() {
        const auto quest = _quests->ActiveQuest();
        // Remembered even when nothing is sent, so that the next change is compared with the
        // latest state.
        const auto before = std::exchange(_known, quest);
        if (!quest || !before) {
            return;
        }
        // Going from 30 to 45 points in quest 2 sends tiers 2 and 2, and milestones 30 and 45.
        const FeatureProgressionEventData progress{.FeatureName = "Quests",
                                                   .TierBefore = before->Order,
                                                   .TierAfter = quest->Order,
                                                   .MilestoneBefore = before->TargetsProgress.front().CurrentProgress,
                                                   .MilestoneAfter = quest->TargetsProgress.front().CurrentProgress};
        if (progress.TierBefore != progress.TierAfter || progress.MilestoneBefore != progress.MilestoneAfter) {
            _analytics->SendEvent(progress);
        }
    }

    Ref<IQuestModel> _quests;
    Ref<IAnalyticsSender> _analytics;
    // The model replaces its quest object instead of changing it, so this one keeps the old
    // values.
    Ref<const QuestState> _known;
    Subscription _changed;
};

}  // namespace Kavo::Features::Quest

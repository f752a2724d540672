#pragma once

#include "Kavo/Features/Quest/QuestFeature.h"
#include "Kavo/Features/Quest/QuestQueueModel.h"

namespace Kavo::Features::Quest {

// Makes the quests that are played of what the server and the store say.
class QuestLifecycleManager final : public Object {
public:
    QuestLifecycleManager(Ref<IQuestModel> quests, Ref<IQuestQueueModel> queue,
                          Ref<QuestFeatureConfiguration> configuration)
        : _quests(std::move(quests)), _queue(std::move(queue)), _configuration(std::move(configuration)) {}

    // Of the event whose chain is played.
    bool IsEventRunning() const;
    bool HasEventEnded() const;

    // Empty when the event isn't running, or the chain is done, which is noted then.
    std::optional<QuestState> BuildNextQuestState();
    // The one that was played last; the queue goes on after it. Empty if that was completed.
    std::optional<QuestState> RestoreQuest(const QuestStateDto& record);

private:
    QuestState BuildQuestState(const DailyQuestsQuestDataModel& quest) const;

    Ref<IQuestModel> _quests;
    Ref<IQuestQueueModel> _queue;
    Ref<QuestFeatureConfiguration> _configuration;
};

}  // namespace Kavo::Features::Quest

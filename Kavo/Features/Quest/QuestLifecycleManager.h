#pragma once

#include "Kavo/Features/Quest/QuestFeature.h"
#include "Kavo/Features/Quest/QuestQueueModel.h"

namespace Kavo::Features::Quest {

// Builds the running quest from the server's configuration and the saved progress.
class QuestLifecycleManager final : public Object {
public:
    QuestLifecycleManager(Ref<IQuestModel> quests, Ref<IQuestQueueModel> queue,
                          Ref<QuestFeatureConfiguration> configuration)
        : _quests(std::move(quests)), _queue(std::move(queue)), _configuration(std::move(configuration)) {}

    // Whether the event with the player's chain of quests is running, or is over.
    bool IsEventRunning() const;
    bool HasEventEnded() const;

    // Takes the next quest from the queue. Empty when the event isn't running, or when the chain is done, which the
    // model notes then.
    std::optional<QuestState> BuildNextQuestState();
    // Restores the quest that the player worked on last; the queue goes on after it. Empty if that was completed, or
    // has no targets.
    std::optional<QuestState> RestoreQuest(const QuestStateDto& record);

private:
    QuestState BuildQuestState(const DailyQuestsQuestDataModel& quest) const;

    Ref<IQuestModel> _quests;
    Ref<IQuestQueueModel> _queue;
    Ref<QuestFeatureConfiguration> _configuration;
};

}  // namespace Kavo::Features::Quest

#pragma once

#include "Kavo/Features/Quest/IQuestModel.h"

namespace Kavo::Features::Quest {

// Knows what in a round serves which target of the quest. Nothing serves two.
class QuestStrategies final : public Object {
public:
    QuestStrategies(Ref<IEventBus> events, Ref<IQuestModel> quests)
        : _events(std::move(events)), _quests(std::move(quests)) {}

    // With the index of the target, until Stop.
    Event<std::size_t> Matched;

    void Start();
    void Stop() { _subscriptions.clear(); }

private:
    using Condition = std::function<bool(const DailyQuestsTargetDataModel& target)>;
    // Raises Matched for the first target of that kind that isn't reached yet and accepts it.
    void Match(QuestObjectiveType type, const Condition& accepts = {});

    Ref<IEventBus> _events;
    Ref<IQuestModel> _quests;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Quest

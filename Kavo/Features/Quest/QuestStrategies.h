#pragma once

#include "Kavo/Features/Quest/IQuestModel.h"

namespace Kavo::Features::Quest {

// Finds out which target of the quest an event of the round counts for. No event counts for two.
class QuestStrategies final : public Object {
public:
    QuestStrategies(Ref<IEventBus> events, Ref<IQuestModel> quests)
        : _events(std::move(events)), _quests(std::move(quests)) {}

    // Raised with the index of the target, between Start() and Stop().
    Event<std::size_t> Matched;

    void Start();
    void Stop() { _subscriptions.clear(); }

private:
    using Condition = std::function<bool(const DailyQuestsTargetDataModel& target)>;
    // Raises Matched for the quest's first target of this type that isn't reached yet and that `accepts` allows.
    void Match(QuestObjectiveType type, const Condition& accepts = {});

    Ref<IEventBus> _events;
    Ref<IQuestModel> _quests;
    std::vector<Subscription> _subscriptions;
};

}  // namespace Kavo::Features::Quest

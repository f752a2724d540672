#pragma once

#include <deque>

#include "Kavo/Core/FeatureManager/Api/DailyQuestsDataModels.h"

namespace Kavo::Features::Quest {

// The quests of the chain that are still to come, in their order.
class IQuestQueueModel {
public:
    using Quests = std::deque<DailyQuestsQuestDataModel>;

    virtual ~IQuestQueueModel() = default;
    virtual const Quests& Remaining() const = 0;
    bool HasNextQuest() const { return !Remaining().empty(); }
    // Replaces all quests in the queue.
    virtual void LoadQuests(Quests quests) = 0;
    // Takes out the next quest; empty when there is none.
    virtual std::optional<DailyQuestsQuestDataModel> GetNextQuest() = 0;
    // Drops all quests up to the one with this order, which goes, too.
    virtual void AdvanceToOrder(int order) = 0;
    void Clear() { LoadQuests({}); }
};

class QuestQueueModel final : public Object, public IQuestQueueModel {
public:
    const Quests& Remaining() const override { return _quests; }
    void LoadQuests(Quests quests) override { _quests = std::move(quests); }
    std::optional<DailyQuestsQuestDataModel> GetNextQuest() override {
        if (_quests.empty()) {
            return std::nullopt;
        }
        auto next = std::move(_quests.front());
        _quests.pop_front();
        return next;
    }
    void AdvanceToOrder(int order) override {
        while (!_quests.empty() && _quests.front().Order.value_or(order) <= order) {
            _quests.pop_front();
        }
    }

private:
    Quests _quests;
};

}  // namespace Kavo::Features::Quest

/*
 * Holds the event id, the active quest and whether the chain is done, in memory; saving is left to
 * others.
 */
#pragma once

#include "Kavo/Features/Quest/IQuestModel.h"

namespace Kavo::Features::Quest {

class QuestModel final : public ReactiveModel, public IQuestModel {
public:
    const std::string& EventId() const override { return _eventId; }
    // Raises no change, unlike the other setters.
    void SetEventId(std::string eventId) override { _eventId = std::move(eventId); }
    Ref<const QuestState> ActiveQuest() const override { return _activeQuest; }
    void Init(QuestState quest) override;
    void UpdateProgress(std::size_t targetIndex, int delta) override;
    void SetCompleted() override;
    bool AllTargetsCompleted() const override;
    bool AllQuestsCompleted() const override { return _isChainCompleted; }
    void SetAllQuestsCompleted() override;
    void Clear() override;

private:
    std::string _eventId;
    Ref<const QuestState> _activeQuest;
    // Tells a finished chain from having no quest yet, as the quest is null in both cases.
    bool _isChainCompleted = false;
};

}  // namespace Kavo::Features::Quest

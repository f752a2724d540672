/*
 * Keeps the active quest as an immutable object: a change copies it, edits the copy and puts that
 * in its place, so a quest that others hold stays as it was. ModelChanged() comes last, so that
 * listeners see the finished state.
 */
#include "Kavo/Features/Quest/QuestModel.h"

#include "Kavo/Core/SkuSystem/SkuExtensions.h"

namespace Kavo::Features::Quest {

void QuestModel::Init(QuestState quest) {
    _activeQuest = std::make_shared<const QuestState>(std::move(quest));
    // A new quest ends the completed state, as when another chain begins.
    _isChainCompleted = false;
    SetInitialized();
    ModelChanged();
}

void QuestModel::UpdateProgress(std::size_t targetIndex, int delta) {
    if (_activeQuest && targetIndex < _activeQuest->TargetsProgress.size()) {
        auto quest = *_activeQuest;
        auto& progress = quest.TargetsProgress[targetIndex].CurrentProgress;
        progress = SkuExtensions::Sum(progress, delta);
        _activeQuest = std::make_shared<const QuestState>(std::move(quest));
        ModelChanged();
    }
}

void QuestModel::SetCompleted() {
    if (_activeQuest) {
        auto quest = *_activeQuest;
        quest.Status = QuestStatus::Completed;
        _activeQuest = std::make_shared<const QuestState>(std::move(quest));
        ModelChanged();
    }
}

bool QuestModel::AllTargetsCompleted() const {
    // True for a quest without targets, false without a quest.
    return _activeQuest && std::ranges::all_of(_activeQuest->TargetsProgress, &QuestTargetProgress::IsCompleted);
}

void QuestModel::SetAllQuestsCompleted() {
    _activeQuest = nullptr;
    _isChainCompleted = true;
    ModelChanged();
}

void QuestModel::Clear() {
    _eventId.clear();
    _activeQuest = nullptr;
    _isChainCompleted = false;
    SetInitialized(false);
    ModelChanged();
}

}  // namespace Kavo::Features::Quest

/*
 * Writes the model's quest into the feature state's record and saves it. Save() is for the plain
 * case; SaveWith() makes a change and its record one storage transaction, and puts the old record
 * back if that fails. Both go through Store(), where a failed save is logged and the quests go on.
 */
#include "Kavo/Features/Quest/QuestPersistenceManager.h"

#include "Kavo/Core/ErrorHandling/ErrorHandler.h"
#include "Kavo/Features/SkuSystem/IBalanceContext.h"

namespace Kavo::Features::Quest {

static const ClassLogger Log("QuestPersistenceManager");

static QuestStateDto RecordOf(const QuestState& quest) {
    QuestStateDto record{.QuestId = quest.QuestId, .Order = quest.Order, .Status = Enums::Name(quest.Status)};
    auto& targets = record.TargetProgress.emplace();
    for (const auto& target : quest.TargetsProgress) {
        targets.push_back({.TargetIndex = static_cast<int>(targets.size()),
                           .TargetType = Enums::Name(target.TargetType()),
                           .Target = Json::Write(target.Target),
                           .CurrentProgress = target.CurrentProgress});
    }
    return record;
}

void QuestPersistenceManager::Created() {
    Object::Created();
    _changed = _state->Changed().Subscribe(this, &QuestPersistenceManager::OnStateChanged);
}

// Ignores changes during SaveWith(), which restores the record itself if it fails. The store does that only if the
// transaction has changed other partitions, too.
void QuestPersistenceManager::OnStateChanged() {
    if (!_isSaving) {
        _stateChanged.Raise();
    }
}

void QuestPersistenceManager::Store(QuestStateDto record) {
    // Stamped here because RecompletionIndex() reads a record of another event, or of none, as 0.
    record.EventId = _quests->EventId();
    Store(std::make_shared<QuestStateDto>(std::move(record)), _quests->EventId());
}

void QuestPersistenceManager::Store(Ref<QuestStateDto> record, const std::string& eventId) {
    _state->SetData(std::move(record));
    try {
        _state->Save(eventId);
    } catch (...) {
        // The store has reported the reason already. The player can go on.
        Log->Warn("The quests go on without being stored", std::current_exception());
    }
}

void QuestPersistenceManager::Save() {
    const auto quest = _quests->ActiveQuest();
    // With a finished chain there is no quest, but the record must still say so.
    if (!quest && !_quests->AllQuestsCompleted()) {
        ErrorHandler::Report(Errors::Quest::SaveNoActiveQuestWarning, "Save: no active quest; skip save.");
        return;
    }
    auto record = quest ? RecordOf(*quest) : QuestStateDto();
    record.AllQuestsCompleted = _quests->AllQuestsCompleted();
    // The new record replaces the old one, so the count has to be carried over.
    record.RecompletionIndex = _state->RecompletionIndex(_quests->EventId());
    Store(std::move(record));
}

void QuestPersistenceManager::SaveWith(const std::function<void()>& change) {
    const auto before = _state->Data();
    // Declared outside the try, so that the flag is still set when the catch puts the old record
    // back. A nested call leaves it set for the outer one.
    const Subscription end([this, wasSaving = std::exchange(_isSaving, true)] { _isSaving = wasSaving; });
    try {
        auto transaction = _storage->BeginTransaction(SkuSystem::BalanceMovementConsts::ActionMilestoneComplete);
        // The change comes first, as Save() writes what the model holds after it.
        change();
        Save();
        transaction.Commit();
    } catch (...) {
        _state->SetData(before);
        throw;
    }
}

void QuestPersistenceManager::IncrementRecompletionIndex() {
    const auto& eventId = _quests->EventId();
    // When a third chain is done, the index goes from 2 to 3. The quest's fields stay empty, and
    // the signature keeps which chain this was.
    Store({.AllQuestsCompleted = true,
           .RecompletionIndex = _state->RecompletionIndex(eventId) + 1,
           .RecompletionChainSignature = _configuration->GetChainSignature(eventId)});
}

void QuestPersistenceManager::ResetProgress() {
    const auto index = _state->RecompletionIndex(_quests->EventId());
    if (index < 1) {
        Clear();
    } else {
        Store({.RecompletionIndex = index});
    }
}

void QuestPersistenceManager::Clear() {
    // A null record belongs to no event, so it goes under the default id.
    Store(nullptr, FeatureEventIds::Default);
}

}  // namespace Kavo::Features::Quest

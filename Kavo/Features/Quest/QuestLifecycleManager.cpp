/*
 * Turns the configuration and saved records into the state of the running quest. A saved quest
 * comes back through RestoreQuest(), which also moves the queue; the next one comes from that
 * queue through BuildNextQuestState(). Both use the model's event id for lookups and quest ids, so
 * it must be set first.
 */
#include "Kavo/Features/Quest/QuestLifecycleManager.h"

#include "Kavo/Core/ErrorHandling/ErrorHandler.h"

namespace Kavo::Features::Quest {

// Returns null for a target that can't be read, or is of a kind that this version doesn't know.
static Ref<DailyQuestsTargetDataModel> TryReadTarget(const std::optional<std::string>& json) {
    try {
        return json ? Json::FromValue<Ref<DailyQuestsTargetDataModel>>(Json::Parse(*json)) : nullptr;
    } catch (const JsonError& error) {
        ErrorHandler::Report(Errors::Quest::DeserializeTargetError,
                             std::string("Failed to deserialize a saved quest target: ") + error.what());
        return nullptr;
    }
}

bool QuestLifecycleManager::IsEventRunning() const {
    const auto entry = _configuration->GetEntry(_quests->EventId());
    return entry && entry->IsRunning();
}

bool QuestLifecycleManager::HasEventEnded() const {
    const auto entry = _configuration->GetEntry(_quests->EventId());
    return entry && entry->IsExpired();
}

std::optional<QuestState> QuestLifecycleManager::BuildNextQuestState() {
    if (!IsEventRunning()) {
        return std::nullopt;
    }
    if (const auto next = _queue->GetNextQuest()) {
        return BuildQuestState(*next);
    }
    // Reached just while the event runs, so an event that is merely over doesn't count as a chain
    // done.
    _quests->SetAllQuestsCompleted();
    return std::nullopt;
}

QuestState QuestLifecycleManager::BuildQuestState(const DailyQuestsQuestDataModel& quest) const {
    const int order = quest.Order.value_or(0);
    QuestState state{.QuestId = QuestUtils::GetQuestId(_quests->EventId(), order), .Order = order};
    for (const auto& target : quest.Targets) {
        state.TargetsProgress.push_back({*target});
    }
    return state;
}

std::optional<QuestState> QuestLifecycleManager::RestoreQuest(const QuestStateDto& record) {
    // Comes before the first return, so that a completed quest moves the queue on, too.
    _queue->AdvanceToOrder(record.Order);
    // With any other status, the quest isn't paid yet, and goes on.
    if (Enums::Parse<QuestStatus>(record.Status.value_or("")) == QuestStatus::Completed) {
        return std::nullopt;
    }
    const auto* configured =
        _configuration->FindQuest(_quests->EventId(), QuestUtils::GetQuestId(_quests->EventId(), record.Order));
    // A quest that has left the configuration starts without targets and lives on those in the
    // record.
    auto quest = BuildQuestState(configured ? *configured : DailyQuestsQuestDataModel{.Order = record.Order});
    const auto saved = record.TargetProgress.value_or(std::vector<QuestTargetProgressDto>());
    // Saved targets replace the configured ones. If saved targets 0 and 2 can't be read and the
    // configuration has two, target 0 is taken from there with its saved points, and target 2 is
    // dropped.
    if (!saved.empty()) {
        const auto known = std::exchange(quest.TargetsProgress, {});
        for (std::size_t i = 0; i < saved.size(); i++) {
            if (const auto target = TryReadTarget(saved[i].Target)) {
                quest.TargetsProgress.push_back({*target, saved[i].CurrentProgress});
            } else if (i < known.size()) {
                quest.TargetsProgress.push_back({known[i].Target, saved[i].CurrentProgress});
            }
        }
    }
    // Other code reads the first target, so a quest without one isn't returned.
    return quest.TargetsProgress.empty() ? std::nullopt : std::optional(std::move(quest));
}

}  // namespace Kavo::Features::Quest

/*
 * Looks up quests in the configuration by ids built from event and order, and carries the count of
 * done chains through the saved state. That count goes to the server as a request parameter and
 * outlives a reset, while the rest of the record is dropped.
 */
#include "Kavo/Features/Quest/QuestFeature.h"

namespace Kavo::Features::Quest {

// Order 3 of the event "spring" gives "spring_3".
std::string QuestUtils::GetQuestId(std::string_view eventId, int order) {
    return Text::Format("{0}_{1}", eventId, order);
}

std::optional<std::string> QuestFeatureConfiguration::GetChainSignature(const std::string& eventId) const {
    const auto entry = GetEntry(eventId);
    return entry && entry->Data ? std::optional(Json::Write(*entry->Data)) : std::nullopt;
}

const DailyQuestsQuestDataModel* QuestFeatureConfiguration::FindQuest(const std::string& eventId,
                                                                      std::string_view questId) const {
    const auto entry = GetEntry(eventId);
    if (!entry || !entry->Data) {
        return nullptr;
    }
    const auto& quests = entry->Data->Quests;
    const auto quest = std::ranges::find(
        quests, questId, [&](const auto& each) { return QuestUtils::GetQuestId(eventId, each.Order.value_or(0)); });
    // Points into the chain's own list and isn't a copy, so don't keep it past a new
    // configuration.
    return quest == quests.end() ? nullptr : &*quest;
}

bool QuestFeatureConfiguration::IsValid(const DailyQuestsClientConfigurationDataModel& chain) const {
    // Other code takes the first target and dereferences targets without a check, so one
    // incomplete quest rules out the whole chain.
    return !chain.Quests.empty() && std::ranges::all_of(chain.Quests, [](const auto& quest) {
        return quest.Order && quest.Rewards && !quest.Targets.empty() &&
               std::ranges::all_of(quest.Targets, [](const auto& target) { return target != nullptr; });
    });
}

int QuestFeatureState::RecompletionIndex(const std::string& eventId) const {
    const auto record = Data();
    return record && record->EventId == eventId ? record->RecompletionIndex : 0;
}

OrderedMap<std::string, JsonValue> QuestFeatureState::GetEventRequestParameters(const std::string& eventId) const {
    const auto index = RecompletionIndex(eventId);
    return index < 1 ? OrderedMap<std::string, JsonValue>()
                     : OrderedMap<std::string, JsonValue>{{"recompletionIndex", index}};
}

void QuestFeatureState::ResetEvent(const std::string& eventId) {
    const auto record = Data();
    // A record without an event id doesn't count as another event's.
    if (record && !record->EventId.value_or("").empty() && record->EventId != eventId) {
        return;
    }
    const auto index = RecompletionIndex(eventId);
    if (index < 1) {
        FeatureState::ResetEvent(eventId);
        return;
    }
    // A new record with just these two fields; the quest, its progress and the chain signature go.
    SetData(std::make_shared<QuestStateDto>(QuestStateDto{.EventId = eventId, .RecompletionIndex = index}));
    Save(eventId);
    RaiseChanged();
}

}  // namespace Kavo::Features::Quest

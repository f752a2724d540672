/*
 * Turns the steps of events into state changes and counts the stored events from them. Before
 * saving, a single event object is converted to JSON; later steps come as text with one JSON event
 * on each line, along with the user. The tracker subscribes to these changes and keeps a number
 * for each pair of user and type.
 */
#include "Libraries/EventStream/TypedEventStateObserver.h"

#include "Libraries/Annalo/Annalo.h"

namespace EventStream {

static const Annalo::ClassLogger Log("TypedEventStateObserver");

// Gives an empty string if the JSON is no object or has no string under this name, so callers need
// no check of their own.
std::string EventState::EventType() const {
    const auto* members = Event.if_object();
    const auto* type = members ? members->if_contains("event_type") : nullptr;
    return type && type->is_string() ? std::string(type->get_string()) : "";
}

void TypedEventStateObserver::Tell(EventStage stage, const TypedEventBase& event) {
    try {
        _changed.RaiseReporting(EventState{.Stage = stage, .Event = event.ToJson()});
    } catch (...) {
        // ObjectEventStream reports this error when it writes the event, so here it is only a debug message.
        Log->Debug("An event can't be followed: " + event.EventType, std::current_exception());
    }
}

void TypedEventStateObserver::Tell(EventStage stage, std::string_view lines, const std::string& userId,
                                   bool isAuthorized, const std::exception_ptr& exception) {
    // All lines are parsed before the first change is raised, so that a broken line can't leave a
    // step reported for only some of the events.
    std::vector<JsonValue> events;
    try {
        for (auto rest = lines; !rest.empty();) {
            const auto line = rest.substr(0, rest.find('\n'));
            // Removes the line and its newline. The last line may have none, so the length is
            // capped: of "a\nb", two characters go first and then one.
            rest.remove_prefix(std::min(line.size() + 1, rest.size()));
            events.push_back(Json::Parse(line));
        }
    } catch (...) {
        Log->Error("Events can't be followed: " + Text::Utf16Prefix(lines, 64), std::current_exception());
        return;
    }
    for (auto& event : events) {
        _changed.RaiseReporting(EventState{stage, std::move(event), userId, isAuthorized, exception});
    }
}

void TypedEventExistenceTracker::Created() {
    _changed = _states->Changed().Subscribe(this, &TypedEventExistenceTracker::OnChanged);
}

int TypedEventExistenceTracker::Count(const std::string& userId, const std::string& eventType) const {
    const std::lock_guard lock(_mutex);
    const auto count = _counts.find({userId, eventType});
    return count == _counts.end() ? 0 : count->second;
}

void TypedEventExistenceTracker::OnChanged(const EventState& state) {
    const std::lock_guard lock(_mutex);
    // Only these two stages change the count. A failed save or removal leaves it as it was.
    if (state.Stage == EventStage::SavingSuccess) {
        _counts[{state.UserId, state.EventType()}]++;
    } else if (state.Stage == EventStage::RemovingSuccess) {
        const auto count = _counts.find({state.UserId, state.EventType()});
        if (count != _counts.end()) {
            count->second--;
        }
    }
}

}  // namespace EventStream

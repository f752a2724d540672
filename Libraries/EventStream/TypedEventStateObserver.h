#pragma once

#include "Libraries/EventStream/EventsBatch.h"
#include "Libraries/EventStream/TypedEventBase.h"

namespace EventStream {

// The steps of an event on its way to the service.
enum class EventStage : std::uint8_t {
    BeforeProcessing,
    ProcessingSuccess,
    ProcessingFail,  // a filter has dropped the event
    BeforeSaving,
    SavingSuccess,
    SavingFail,  // the event will be saved again
    BeforeSending,
    SendingSuccess,
    SendingFail,
    BeforeRemoving,
    RemovingSuccess,
    RemovingFail,  // the event's file stays until the next start
};
BOOST_DESCRIBE_ENUM(EventStage, BeforeProcessing, ProcessingSuccess, ProcessingFail, BeforeSaving, SavingSuccess,
                    SavingFail, BeforeSending, SendingSuccess, SendingFail, BeforeRemoving, RemovingSuccess,
                    RemovingFail)

struct EventState {
    EventStage Stage;
    // The event as it is sent. Before it is saved, the event as the game gave it.
    JsonValue Event;
    std::string UserId;         // known from saving on
    bool IsAuthorized = false;  // whether an upload used the player's session
    std::exception_ptr Exception;

    std::string EventType() const;
};

// Raises an event for each step of each single event, on the thread that does the step. This costs time, so a stream
// has an observer only if the app wants one.
class TypedEventStateObserver final : public Object {
public:
    Event<EventState>& Changed() { return _changed; }

    // Called by the stream at each step.
    void Tell(EventStage stage, const TypedEventBase& event);
    // Reports the step for several events, one on each line. If one of them can't be read, it reports none.
    void Tell(EventStage stage, std::string_view lines, const std::string& userId, bool isAuthorized = false,
              const std::exception_ptr& exception = nullptr);

private:
    Event<EventState> _changed;
};

// Counts the events on this device that wait to be sent, by user and type. It knows those that were saved since it was
// made.
class TypedEventExistenceTracker final : public Object {
public:
    explicit TypedEventExistenceTracker(Ref<TypedEventStateObserver> states) : _states(std::move(states)) {}
    void Created() override;
    int Count(const std::string& userId, const std::string& eventType) const;

private:
    void OnChanged(const EventState& state);

    const Ref<TypedEventStateObserver> _states;
    Subscription _changed;
    mutable std::mutex _mutex;
    std::map<std::pair<std::string, std::string>, int> _counts;
};

}  // namespace EventStream

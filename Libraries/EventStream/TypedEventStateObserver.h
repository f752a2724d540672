#pragma once

#include "Libraries/EventStream/EventsBatch.h"
#include "Libraries/EventStream/TypedEventBase.h"

namespace EventStream {

// The way of an event to the service.
enum class EventStage : std::uint8_t {
    BeforeProcessing,
    ProcessingSuccess,
    ProcessingFail,  // a filter has dropped it
    BeforeSaving,
    SavingSuccess,
    SavingFail,  // it is tried again
    BeforeSending,
    SendingSuccess,
    SendingFail,
    BeforeRemoving,
    RemovingSuccess,
    RemovingFail,  // its file stays until the next start
};
BOOST_DESCRIBE_ENUM(EventStage, BeforeProcessing, ProcessingSuccess, ProcessingFail, BeforeSaving, SavingSuccess,
                    SavingFail, BeforeSending, SendingSuccess, SendingFail, BeforeRemoving, RemovingSuccess,
                    RemovingFail)

struct EventState {
    EventStage Stage;
    // As it is sent; before it is saved, as it was given.
    JsonValue Event;
    std::string UserId;         // from saving on
    bool IsAuthorized = false;  // of an upload
    std::exception_ptr Exception;

    std::string EventType() const;
};

// Follows each single event. It costs time, so only the streams of hosts that want it have one. Raises on the thread
// that does the step.
class TypedEventStateObserver final : public Object {
public:
    Event<EventState>& Changed() { return _changed; }

    // For the stream.
    void Tell(EventStage stage, const TypedEventBase& event);
    // One event a line. If one can't be read, none of them is told.
    void Tell(EventStage stage, std::string_view lines, const std::string& userId, bool isAuthorized = false,
              const std::exception_ptr& exception = nullptr);

private:
    Event<EventState> _changed;
};

// How many events of a user and a type wait on this device, as far as they were saved since this was made.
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

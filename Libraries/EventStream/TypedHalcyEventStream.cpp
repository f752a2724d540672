/*
 * Builds the stream's parts from the configuration and passes events through them. The three
 * public methods differ only in how they treat a missing user; they meet in Send, which filters
 * the event, sets its time, picks the user and hands it to the queue. What the observer and the
 * rate limiter raise comes back to the handlers at the end, which turn it into reports and write
 * those straight to the queue.
 */
#include "Libraries/EventStream/TypedHalcyEventStream.h"

#include "Libraries/EventStream/BatchSender.h"
#include "Libraries/EventStream/EventStreamApi.h"
#include "Libraries/EventStream/ServiceEvent.h"
#include "Libraries/EventStream/UserEventStorage.h"

namespace EventStream {

// Created uses the observer without a check, so one has to be there from here on. The parts built
// here share this one constant configuration.
static Ref<const EventStreamConfig> Completed(EventStreamConfig config) {
    if (!config.Observer) {
        config.Observer = Make<HalcyEventStreamObserver>();
    }
    return std::make_shared<const EventStreamConfig>(std::move(config));
}

static Ref<IUserEventStorage> StorageOf(const Ref<const EventStreamConfig>& config) {
    return config->EventStorage ? config->EventStorage : Make<UserEventStorage>(config);
}

// The default sender gets the same storage that the queue writes to, so it finds the events stored
// there. A sender from the configuration is used as it is.
static Ref<IBatchSender> SenderOf(const Ref<const EventStreamConfig>& config, Ref<IUserEventStorage> storage) {
    if (config->BatchSender) {
        return config->BatchSender;
    }
    return Make<BatchSender>(std::move(storage),
                             config->EventSender ? config->EventSender : Make<HttpEventSender>(*config), config);
}

// Each initializer uses members set before it. Members are initialized in the order of their
// declaration in the class, so that order must stay: configuration, storage, sender, queue.
TypedHalcyEventStream::TypedHalcyEventStream(EventStreamConfig config)
    : _config(Completed(std::move(config))),
      _storage(StorageOf(_config)),
      _sender(SenderOf(_config, _storage)),
      _queue(Make<ObjectEventStream>(_storage, _sender, _config)),
      _limiter(Make<TypedEventRateLimiter>(_config)) {}

void TypedHalcyEventStream::Created() {
    using This = TypedHalcyEventStream;
    auto& observer = *_config->Observer;
    _subscriptions.push_back(observer.BatchEviction().Subscribe(this, &This::OnBatchEvicted));
    _subscriptions.push_back(observer.BrokenBatch().Subscribe(this, &This::OnBrokenBatch));
    _subscriptions.push_back(observer.EventSizeOverLimit().Subscribe(this, &This::OnEventTooLarge));
    _subscriptions.push_back(_limiter->Opened().Subscribe(this, &This::OnCircuitOpened));
    _subscriptions.push_back(_limiter->Closed().Subscribe(this, &This::OnCircuitClosed));
}

Task<> TypedHalcyEventStream::SendAsync(Ref<TypedEventBase> event) {
    return Send(std::move(event), User::IfAny);
}

Task<> TypedHalcyEventStream::SendAuthorizedAsync(Ref<TypedEventBase> event) {
    return Send(std::move(event), User::Required);
}

Task<> TypedHalcyEventStream::SendUnauthorizedAsync(Ref<TypedEventBase> event) {
    return Send(std::move(event), User::None);
}

// This is no coroutine because it runs on the game's main thread and has to be quick.
Task<> TypedHalcyEventStream::Send(Ref<TypedEventBase> event, User user) {
    // A failure on the way, such as a missing user id, reaches the caller through the task, like a
    // failure to store, and isn't thrown at him.
    try {
        Follow(EventStage::BeforeProcessing, *event);
        if (IsDropped(*event)) {
            Follow(EventStage::ProcessingFail, *event);
            // A dropped event ends like a stored one, so the caller can't tell them apart by the
            // task.
            return ReadyTask();
        }
        Follow(EventStage::ProcessingSuccess, *event);
        // Zero means that the sender gave no time. A time that he set himself is kept.
        if (event->TimestampClient == 0) {
            const auto now = _config->Clock->UtcNow().time_since_epoch();
            event->TimestampClient = std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
        }
        // The user id is read now and not when the event is stored, so a change of user in between
        // doesn't move the event to another folder.
        return _queue->WriteAsync(std::move(event), UserIdFor(user));
    } catch (...) {
        return FailedTask(std::current_exception());
    }
}

std::string TypedHalcyEventStream::UserIdFor(User user) const {
    auto userId = user == User::None ? "" : _config->UserIdSource();
    // An id of nothing but white space counts as none. It fails only if a user is required;
    // otherwise the event goes to the shared folder for events without a user.
    if (userId.find_first_not_of(" \t\r\n") == userId.npos) {
        if (user == User::Required) {
            throw InvalidOperationError("Could not obtain user id.");
        }
        return UserEventStorage::NoUser;
    }
    const auto limit = _config->UserIdMaxLength;
    // The limit counts UTF-16 units. UTF-8 text never has fewer bytes than that, so the cheap byte
    // count spares most ids the conversion. With a limit of 10, ten "é" are 20 bytes but 10 units,
    // and pass.
    if (userId.size() > limit && Text::Utf16Units(userId).size() > limit) {
        throw InvalidOperationError("The user id is longer than " + Text::From(limit) + " characters.");
    }
    return userId;
}

void TypedHalcyEventStream::Follow(EventStage stage, const TypedEventBase& event) const {
    if (_config->States) {
        _config->States->Tell(stage, event);
    }
}

// CanPass counts the event, so it has to be called just once for each. Blacklisted types don't
// reach it, and with a general limit of zero or less it isn't asked at all, which turns off the
// custom limits too.
bool TypedHalcyEventStream::IsDropped(const TypedEventBase& event) {
    return _config->BlackList.contains(event.EventType) ||
           (_config->RateLimitPerSecond > 0 && !_limiter->CanPass(event.EventType));
}

// Goes around Send, so a report isn't counted by the limiter and raises no processing steps. It is
// stored under the current user, if there is one.
void TypedHalcyEventStream::Tell(std::string type, boost::json::object fields) {
    Forget(
        _queue->WriteAsync(std::make_shared<ServiceEvent>(std::move(type), std::move(fields)), UserIdFor(User::IfAny)));
}

void TypedHalcyEventStream::OnBatchEvicted(const BatchFile& batch) {
    Tell("events_batch_eviction", {{"fileName", batch.File.string()}, {"size", batch.Size}});
}

void TypedHalcyEventStream::OnBrokenBatch(const JsonLineEventsBatch& batch, const std::string& reason) {
    const auto text = Text::Format("UserId: {0}, RequestId: {1}, events: {2}, isLast = {3}", batch.UserId,
                                   batch.File.Guid, Text::Utf16Prefix(batch.Events, 64), batch.IsLast);
    Tell("broken_batch", {{"batch", text}, {"reason", reason}});
}

void TypedHalcyEventStream::OnEventTooLarge(const std::string& line) {
    // Only the beginning of the line is sent along. With the whole line, the report would be over
    // the limit as well and cause another report.
    Tell("event_size_over_limit",
         {{"size", line.size()}, {"limit", _config->EventSizeLimitInBytes}, {"first64", Text::Utf16Prefix(line, 64)}});
}

void TypedHalcyEventStream::OnCircuitOpened(const std::string& eventType, double average) {
    Tell("event_type_circuit_open", {{"shortCircuitedEvent", eventType}, {"avgEventCountPerSec", average}});
}

void TypedHalcyEventStream::OnCircuitClosed(const std::string& eventType, double average, TimeSpan duration) {
    // The duration is sent in milliseconds with its fraction, so 2.5 seconds become 2500.
    Tell("event_type_circuit_closed", {{"shortCircuitedEvent", eventType},
                                       {"avgEventCountPerSec", average},
                                       {"circuitOpenDurationMs", ToSeconds(duration) * 1000}});
}

}  // namespace EventStream

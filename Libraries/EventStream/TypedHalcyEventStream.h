#pragma once

#include "Libraries/EventStream/ITypedHalcyEventStream.h"
#include "Libraries/EventStream/ObjectEventStream.h"
#include "Libraries/EventStream/TypedEventRateLimiter.h"

namespace EventStream {

// Brings events to the collecting service. An event is completed, queued for its user, stored in his folder on this
// device, and uploaded from there together with others. Stored events survive the process and arrive only once.
class TypedHalcyEventStream final : public Object, public ITypedHalcyEventStream {
public:
    // Throws an ArgumentError if the configuration has no address.
    explicit TypedHalcyEventStream(EventStreamConfig config);

    void Created() override;
    // Returns at once. What is still queued is stored meanwhile.
    void Dispose() override { _queue->Dispose(); }

    Task<> SendAsync(Ref<TypedEventBase> event) override;
    Task<> SendAuthorizedAsync(Ref<TypedEventBase> event) override;
    Task<> SendUnauthorizedAsync(Ref<TypedEventBase> event) override;
    // Uploads the stored events. True if none is left.
    Task<bool> FlushAsync() override { return _sender->FlushAsync(); }

private:
    enum class User : std::uint8_t { IfAny, Required, None };

    Task<> Send(Ref<TypedEventBase> event, User user);
    std::string UserIdFor(User user) const;
    bool IsDropped(const TypedEventBase& event);
    void Follow(EventStage stage, const TypedEventBase& event) const;

    // Sends a report about the stream itself, which no filter drops.
    void Tell(std::string type, boost::json::object fields);
    void OnBatchEvicted(const BatchFile& batch);
    void OnBrokenBatch(const JsonLineEventsBatch& batch, const std::string& reason);
    void OnEventTooLarge(const std::string& line);
    void OnCircuitOpened(const std::string& eventType, double average);
    void OnCircuitClosed(const std::string& eventType, double average, TimeSpan duration);

    const Ref<const EventStreamConfig> _config;
    const Ref<IUserEventStorage> _storage;
    const Ref<IBatchSender> _sender;
    const Ref<ObjectEventStream> _queue;
    const Ref<TypedEventRateLimiter> _limiter;
    std::vector<Subscription> _subscriptions;
};

}  // namespace EventStream

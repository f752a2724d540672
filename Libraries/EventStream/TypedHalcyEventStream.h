#pragma once

#include "Libraries/EventStream/ITypedHalcyEventStream.h"
#include "Libraries/EventStream/ObjectEventStream.h"
#include "Libraries/EventStream/TypedEventRateLimiter.h"

namespace EventStream {

// Brings events to the collecting service: an event is completed, queued for its user, stored in his folder on this
// device, and uploaded from there with others. What is stored survives the process, and arrives once.
class TypedHalcyEventStream final : public Object, public ITypedHalcyEventStream {
public:
    // Throws an ArgumentError without an address.
    explicit TypedHalcyEventStream(EventStreamConfig config);

    void Created() override;
    // Returns at once, and stores what it holds meanwhile.
    void Dispose() override { _queue->Dispose(); }

    Task<> SendAsync(Ref<TypedEventBase> event) override;
    Task<> SendAuthorizedAsync(Ref<TypedEventBase> event) override;
    Task<> SendUnauthorizedAsync(Ref<TypedEventBase> event) override;
    // Uploads what is stored. True if nothing is left.
    Task<bool> FlushAsync() override { return _sender->FlushAsync(); }

private:
    enum class User : std::uint8_t { IfAny, Required, None };

    Task<> Send(Ref<TypedEventBase> event, User user);
    std::string UserIdFor(User user) const;
    bool IsDropped(const TypedEventBase& event);
    void Follow(EventStage stage, const TypedEventBase& event) const;

    // What the stream tells about itself passes no filter.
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

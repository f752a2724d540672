#pragma once

#include "Libraries/EventStream/HalcyEventStreamObserver.h"

namespace Kavo::Core {

// Logs each upload of events that fails, for developers who miss events. The game doesn't use it by itself.
class EventStreamObserver final : public Object {
public:
    explicit EventStreamObserver(Ref<EventStream::IHalcyEventStreamObserver> observer)
        : _observer(std::move(observer)) {}

    void Start();
    void Dispose() override { _sendFailed.Reset(); }

private:
    void OnSendFailed(const EventStream::HalcyEventStreamSendFailed& failure);

    const Ref<EventStream::IHalcyEventStreamObserver> _observer;
    Subscription _sendFailed;
};

}  // namespace Kavo::Core

#pragma once

#include "Libraries/EventStream/HalcyEventStreamObserver.h"

namespace Kavo::Core {

// Writes each upload that fails to the log, for who wonders where events stay. The game goes without.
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

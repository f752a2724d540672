/*
 * Translates callbacks about a connection into named events for the broker. Callbacks without a
 * transport call SendEvent directly; those with one go through Send, which adds the transport's
 * name and, if there is one, the exception. The callbacks capture by reference, so they rely on
 * the broker running them before SendEvent returns, as CorbelEventBroker does.
 */
#include "Libraries/Corbel.V6/Events/CorbelObserver.h"

namespace Corbel::V6 {

void CorbelObserver::OnConnectCorbelCompleted() {
    _eventBroker->SendEvent("CorbelConnectCompleted");
}

void CorbelObserver::OnConnectCorbelFailed(const std::exception_ptr&) {
    // If a transport has failed, its own event tells the reason.
    _eventBroker->SendEvent("CorbelConnectFailed");
}

void CorbelObserver::OnConnectionInterrupted(const std::exception_ptr& exception) {
    _eventBroker->SendEvent("ConnectionInterrupted", [&](IEventBuilder& event) { event.WithExceptionData(exception); });
}

void CorbelObserver::OnConnectionRecovered() {
    _eventBroker->SendEvent("ConnectionRecovered");
}

void CorbelObserver::OnConnectPreferredTransport(TransportType type) {
    Send("ConnectPreferredTransport", type);
}

void CorbelObserver::OnConnectPreferredTransportFailed(TransportType type, const std::exception_ptr& exception) {
    Send("ConnectPreferredTransportFailed", type, exception);
}

void CorbelObserver::OnConnectFallbackTransport(TransportType type) {
    Send("ConnectFallbackTransport", type);
}

void CorbelObserver::OnConnectFallbackTransportFailed(TransportType type, const std::exception_ptr& exception) {
    Send("ConnectFallbackTransportFailed", type, exception);
}

void CorbelObserver::OnFallbackTransportConnected(TransportType type,
                                                  const std::exception_ptr& preferredTransportError) {
    // The exception tells why the preferred transport was given up, although the event itself
    // reports a success.
    Send("FallbackTransportConnected", type, preferredTransportError);
}

void CorbelObserver::Send(const std::string& name, TransportType type, const std::exception_ptr& exception) {
    _eventBroker->SendEvent(name, [&](IEventBuilder& event) {
        // A null exception is the normal case for events that report no failure; they then carry
        // the transport but no reason.
        if (exception) {
            event.WithExceptionData(exception);
        }
        event.WithMetadata("event_metadata_transport", Enums::Name(type));
    });
}

}  // namespace Corbel::V6

/*
 * Declares the link between connection code, which calls the On methods, and the event broker,
 * which receives a named event for each call. A derived observer sends its additional events
 * through EventBroker(), and their names must be registered with the broker as well.
 */
#pragma once

#include "Libraries/Corbel.V6/Events/ICorbelObserver.h"
#include "Libraries/Corbel.V6/Events/IEventBroker.h"

namespace Corbel::V6 {

using namespace Base;

// Sends a telemetry event for each call. Clients derive their own observers from it.
class CorbelObserver : public Object, public ICorbelObserver {
public:
    explicit CorbelObserver(Ref<IEventBroker> eventBroker) : _eventBroker(std::move(eventBroker)) {}

    void OnConnectCorbelCompleted() override;
    void OnConnectCorbelFailed(const std::exception_ptr& exception) override;
    void OnConnectionInterrupted(const std::exception_ptr& exception) override;
    void OnConnectionRecovered() override;
    void OnConnectPreferredTransport(TransportType type) override;
    void OnConnectPreferredTransportFailed(TransportType type, const std::exception_ptr& exception) override;
    void OnConnectFallbackTransport(TransportType type) override;
    void OnConnectFallbackTransportFailed(TransportType type, const std::exception_ptr& exception) override;
    void OnFallbackTransportConnected(TransportType type, const std::exception_ptr& preferredTransportError) override;

protected:
    IEventBroker& EventBroker() const { return *_eventBroker; }

private:
    // Shared path of the callbacks that know their transport; exception stays null when there is
    // no failure to report.
    void Send(const std::string& name, TransportType type, const std::exception_ptr& exception = nullptr);

    // Dereferenced without a check, so the constructor must get a broker that is not null.
    const Ref<IEventBroker> _eventBroker;
};

}  // namespace Corbel::V6

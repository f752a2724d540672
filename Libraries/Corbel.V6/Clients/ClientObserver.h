#pragma once

#include "Libraries/Corbel.V6/Alerting/Alert.h"
#include "Libraries/Corbel.V6/Clients/ClientState.h"
#include "Libraries/Corbel.V6/CorbelMessage.h"
#include "Libraries/Corbel.V6/Events/CorbelObserver.h"

namespace Corbel::V6 {

// Is told everything that happens to one client. Sends a telemetry event for it, informs the alert engine, and keeps
// the client's state. Each kind of client derives its own observer, for the events that only it has. Called on the
// client's task runner.
class ClientObserver : public CorbelObserver, public IAlertObserver {
public:
    // The names of the client's own events begin with the prefix.
    ClientObserver(Ref<IEventBroker> eventBroker, std::string eventPrefix, Ref<IClientStateObserver> stateObserver)
        : CorbelObserver(std::move(eventBroker)),
          _eventPrefix(std::move(eventPrefix)),
          _stateObserver(std::move(stateObserver)) {}

    // The alert engine comes after the constructor, because it needs this observer in its own.
    void SetAlertEventHandler(const Ref<IAlertEventHandler>& handler) { _alerts = handler; }

    // Any thread may ask.
    ClientState State() const { return _state; }
    void SetState(ClientState state);

    void OnStart();
    void OnStartFailed(const std::exception_ptr& exception);
    // Called before each attempt to find the server and to connect to it.
    void OnConnect();
    void OnConnectFailed(const std::exception_ptr& exception);
    // Called for a message that reaches no subscription.
    void OnMessageSkipped(const CorbelMessage& message);
    void OnMessageDecodeFailed(const CorbelMessage& message, const std::exception_ptr& exception);

    void OnAlert(const Alert& alert) override;
    void OnConnectionInterrupted(const std::exception_ptr& exception) override;
    void OnConnectionRecovered() override;
    void OnConnectPreferredTransport(TransportType type) override;
    void OnConnectPreferredTransportFailed(TransportType type, const std::exception_ptr& exception) override;
    void OnConnectFallbackTransport(TransportType type) override;
    void OnConnectFallbackTransportFailed(TransportType type, const std::exception_ptr& exception) override;

protected:
    void SendEvent(const std::string& name, const std::exception_ptr& exception = nullptr);
    // Sends an event with the message's id and with the exception, or without one, with the payload.
    void SendMessageEvent(const std::string& name, const CorbelMessage& message, const std::string& payloadType,
                          const std::exception_ptr& exception = nullptr);
    void TellAlerts(const std::string& type, std::any data = {});

private:
    const std::string _eventPrefix;
    const Ref<IClientStateObserver> _stateObserver;  // may be empty
    Weak<IAlertEventHandler> _alerts;
    std::atomic<ClientState> _state = ClientState::Created;
};

}  // namespace Corbel::V6

#include "Libraries/Corbel.V6/Clients/ClientObserver.h"

#include "Libraries/Corbel.V6/Clients/ConnectException.h"

namespace Corbel::V6 {

void ClientObserver::SetState(ClientState state) {
    auto previous = _state.exchange(state);
    if (previous == state) {
        return;
    }
    if (state == ClientState::Connected) {
        TellAlerts("Connected");
    }
    if (_stateObserver) {
        RunReporting([&] { _stateObserver->OnStateChanged(previous, state); });
    }
}

void ClientObserver::OnStart() {
    SetState(ClientState::Connecting);
    SendEvent(_eventPrefix + "Start");
}

void ClientObserver::OnStartFailed(const std::exception_ptr& exception) {
    SetState(ClientState::Interrupted);
    SendEvent(_eventPrefix + "StartFailed", exception);
}

void ClientObserver::OnConnect() {
    SetState(ClientState::Connecting);
    SendEvent(_eventPrefix + "Connect");
}

void ClientObserver::OnConnectFailed(const std::exception_ptr& exception) {
    SendEvent(_eventPrefix + "ConnectFailed", std::make_exception_ptr(ConnectException(exception)));
    TellAlerts("Disconnected");
}

void ClientObserver::OnMessageSkipped(const CorbelMessage& message) {
    TellAlerts("MessageSkipped", message.Id);
}

void ClientObserver::OnMessageDecodeFailed(const CorbelMessage& message, const std::exception_ptr& exception) {
    OnMessageSkipped(message);
    SendEvent(_eventPrefix + "MessageDecodeFailed", exception);
}

void ClientObserver::OnAlert(const Alert& alert) {
    EventBroker().SendEvent("Alert", [&](IEventBuilder& event) {
        event.WithEventContent(alert.Attachment).WithMetadata("event_metadata_type", alert.AlertType);
    });
}

void ClientObserver::OnConnectionInterrupted(const std::exception_ptr& exception) {
    CorbelObserver::OnConnectionInterrupted(exception);
    SetState(ClientState::Interrupted);
    TellAlerts("Disconnected");
}

void ClientObserver::OnConnectionRecovered() {
    CorbelObserver::OnConnectionRecovered();
    SetState(ClientState::Connected);
}

void ClientObserver::OnConnectPreferredTransport(TransportType type) {
    CorbelObserver::OnConnectPreferredTransport(type);
    SetState(ClientState::Connecting);
}

void ClientObserver::OnConnectPreferredTransportFailed(TransportType type, const std::exception_ptr& exception) {
    CorbelObserver::OnConnectPreferredTransportFailed(type, exception);
    SetState(ClientState::Interrupted);
}

void ClientObserver::OnConnectFallbackTransport(TransportType type) {
    CorbelObserver::OnConnectFallbackTransport(type);
    SetState(ClientState::Connecting);
}

void ClientObserver::OnConnectFallbackTransportFailed(TransportType type, const std::exception_ptr& exception) {
    CorbelObserver::OnConnectFallbackTransportFailed(type, exception);
    SetState(ClientState::Interrupted);
}

void ClientObserver::SendEvent(const std::string& name, const std::exception_ptr& exception) {
    EventBroker().SendEvent(name, [&](IEventBuilder& event) {
        if (exception) {
            event.WithExceptionData(exception);
        }
    });
}

void ClientObserver::SendMessageEvent(const std::string& name, const CorbelMessage& message,
                                      const std::string& payloadType, const std::exception_ptr& exception) {
    EventBroker().SendEvent(name, [&](IEventBuilder& event) {
        event.WithMetadata("event_metadata_type", payloadType).WithMetadata("event_metadata_message_id", message.Id);
        if (exception) {
            event.WithExceptionData(exception);
        } else {
            event.WithMetadata("event_metadata_payload", message.Payload);
        }
    });
}

void ClientObserver::TellAlerts(const std::string& type, std::any data) {
    if (auto alerts = _alerts.lock()) {
        alerts->HandleEvent(type, std::move(data));
    }
}

}  // namespace Corbel::V6

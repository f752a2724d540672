/*
 * Translates what happens in the client into events for the host, signals for the alerts, log
 * lines and state changes. The names used here must match the table of events and what the alert
 * producers listen for.
 */
#include "Libraries/Messaging.V6/MessagingObserver.h"

namespace Messaging::V6 {

// The level decides what a host hears: one that asks for Error gets "MessagingConnectFailed" but
// not the Info events.
std::vector<EventConfiguration> MessagingEvents() {
    return {
        {"MessagingStart", "telemetry", EventLevel::Info},
        {"MessagingStartFailed", "telemetry", EventLevel::Fatal},
        {"MessagingConnect", "telemetry", EventLevel::Info},
        {"MessagingConnectedCompleted", "telemetry", EventLevel::Info},
        {"MessagingConnectFailed", "telemetry", EventLevel::Error},
        {"UnsubscribedMessage", "telemetry", EventLevel::Warn},
        {"ClientTerminated", "telemetry", EventLevel::Fatal},
        {"MessagingMessageDecodeFailed", "telemetry", EventLevel::Warn},
        {"MessagingMessageReceived", "telemetry", EventLevel::Info},
        {"MessagingMessageHandleFailed", "telemetry", EventLevel::Warn},
        {"Heartbeat", "diagnostics", EventLevel::Diagnostics},
        {"Alert", "telemetry", EventLevel::Info},
        {"MessagingConnectionFailedAggregatedEventLog", "telemetry", EventLevel::Error},
    };
}

void MessagingObserver::OnConnected() {
    SendEvent("MessagingConnectedCompleted");
    SetState(ClientState::Connected);
}

// The alerts learn that the test message came back, and the host gets a low-level "Heartbeat".
void MessagingObserver::OnLoopback() {
    TellAlerts("LoopbackEventReady");
    SendEvent("Heartbeat");
}

void MessagingObserver::OnMessageReceived(const MessagingMessage& message) {
    // Carries the message id, so that the signal can be tied to this message.
    TellAlerts("MessageConsumed", message.Id);
    SendMessageEvent("MessagingMessageReceived", message, message.PayloadType());
}

void MessagingObserver::OnUnsubscribedMessage(const MessagingMessage& message) {
    _log->WarnFormat("Unsubscribed message {0} received", message.PayloadType());
    SendMessageEvent("UnsubscribedMessage", message, message.PayloadType());
}

// Only reports: the failure of one message leaves the client's state as it is.
void MessagingObserver::OnMessageHandlingFailed(const MessagingMessage& message, const std::exception_ptr& exception) {
    SendMessageEvent("MessagingMessageHandleFailed", message, message.PayloadType(), exception);
    _log->Error("Handler exception for payload type " + message.PayloadType(), exception);
}

// Unlike a failed handler, this ends the client, so the state becomes Stopped as well.
void MessagingObserver::OnTerminated(const std::exception_ptr& exception) {
    _log->Error("Unexpected exception received. MessagingClient is corrupted", exception);
    SendEvent("ClientTerminated", exception);
    SetState(ClientState::Stopped);
}

}  // namespace Messaging::V6

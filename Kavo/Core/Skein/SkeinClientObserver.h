#pragma once

#include "Libraries/Skein.V6/SkeinClientSettings.h"

namespace Kavo::Core {

// Tells what becomes of the game session. The client calls this on its own thread; the events come on the main one, in
// the same order.
class SkeinClientObserver final : public Object,
                                  public ::Skein::V6::ISkeinClientListener,
                                  public Corbel::V6::IEventObserver {
public:
    using ClientState = Corbel::V6::ClientState;

    ClientState State() const { return _state; }
    // Raised with the previous state and the current one.
    Event<ClientState, ClientState>& ConnectionStateChanged() { return _connectionStateChanged; }
    Event<>& ConnectionInterrupted() { return _connectionInterrupted; }
    Event<>& ConnectionRestored() { return _connectionRestored; }
    // Raised with the message's type, and the reason.
    Event<std::string, std::exception_ptr>& MessageHandlingFailed() { return _messageHandlingFailed; }
    // The session has ended, though nobody has disconnected.
    Event<std::exception_ptr>& ClientTerminated() { return _clientTerminated; }

    void OnStateChanged(ClientState previous, ClientState current) override;
    void OnEvent(const Corbel::V6::TelemetryEvent& event) override;
    void OnClientTerminated(const std::exception_ptr& reason) override;

private:
    void Post(std::function<void(SkeinClientObserver& self)> tell);

    ClientState _state = ClientState::Created;
    Event<ClientState, ClientState> _connectionStateChanged;
    Event<> _connectionInterrupted;
    Event<> _connectionRestored;
    Event<std::string, std::exception_ptr> _messageHandlingFailed;
    Event<std::exception_ptr> _clientTerminated;
};

}  // namespace Kavo::Core

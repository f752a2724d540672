/*
 * Keeps one messaging client for the logged-in player and turns its states into the events for a
 * lost and a restored connection. Start waits for a login, then creates and starts the client;
 * from then on a listener passes the states from the client's thread to the main thread, where the
 * connection flag is changed. Dispose cancels a connect that is still under way and ends the
 * client if there is one.
 */
#include "Kavo/Core/Messaging/MessagingService.h"

#include "Engine/Host/Window.h"
#include "Kavo/Core/Messaging/ClientHosting.h"

namespace Kavo::Core {

using namespace ::Messaging::V6;

static const ClassLogger Log("MessagingService");

// Tells the main thread of the client's states, in the same order, and reports messages that failed. The client calls
// it on its own thread.
class MessagingService::Listener final : public IClientStateObserver, public IEventObserver {
public:
    explicit Listener(const Ref<MessagingService>& service) : _service(service) {}

    void OnStateChanged(ClientState, ClientState current) override {
        // The weak reference lets a state that arrives after the service is gone be dropped, and
        // keeps the listener from holding its own service alive.
        PostToMain([weak = _service, current] {
            if (auto service = weak.lock()) {
                service->OnStateChanged(current);
            }
        });
    }
    void OnEvent(const TelemetryEvent& event) override {
        const auto reason =
            std::make_exception_ptr(Exception(event.GetMetadataValue("event_metadata_full_reason").value_or("")));
        if (event.Name == "MessagingMessageDecodeFailed") {
            ErrorHandler::Report(Errors::Infrastructure::Messaging::DecodeEventFailedWarning,
                                 "Failed to decode message event", reason);
        } else if (event.Name == "MessagingMessageHandleFailed") {
            ErrorHandler::Report(
                Errors::Infrastructure::Messaging::HandleEventFailedWarning,
                "Failed to handle message event " + event.GetMetadataValue("event_metadata_type").value_or(""), reason);
        }
    }

private:
    const Weak<MessagingService> _service;
};

void MessagingService::Start() {
    Forget(ConnectAsync(_disposing.Token()));
}

Task<> MessagingService::ConnectAsync(CancellationToken token) {
    // Self is passed as a parameter, so that the service lives at least until this coroutine ends.
    auto connecting = [](Ref<MessagingService> self, CancellationToken cancelled) -> Task<> {
        (void)co_await self->_login->WaitForLoginAsync(cancelled);
        // The state itself is asked after the wait, whose result is dropped: if the player isn't
        // logged in by now, the next login is awaited.
        while (!self->_login->IsLoggedIn()) {
            co_await WaitForNext(self->_login->LoggedIn(), nullptr, cancelled);
        }
        // Nothing is awaited between this check and the assignment of _client, so a Dispose on the
        // main thread is either noticed here or finds the client to end.
        cancelled.ThrowIfCancelled();
        // A second Start gets here too, and is reported below as a failed initialization; the
        // first client stays.
        if (self->_client) {
            throw InvalidOperationError("MessagingService is already created");
        }
        auto listener = std::make_shared<Listener>(self);
        self->_client = self->_clients->Create(
            {.ServiceUrl = self->_server->HalcyBaseUrl() + "messaging-corbel",
             .StateObserver = listener,
             .Events = {.Level = EventLevel::Error,
                        .Observer = listener,
                        .AlwaysPostEvents = {"MessagingMessageDecodeFailed", "MessagingMessageHandleFailed"}}},
            self->_subscriptions);
        if (Window::Current().IsPaused()) {
            // The client only notices pauses that begin from now on.
            self->_client->Pause();
        }
        co_await self->_client->Start(cancelled);
    };
    // Settled turns an exception into an outcome, because C++ allows no co_await in a catch block
    // and the switch to the main thread has to come before the reporting.
    auto outcome = co_await Settled(connecting(Self(this), token));
    co_await MainThread();
    if (outcome.IsCompleted()) {
        Log->Info("Messaging service connected");
    } else if (outcome.IsCancelled()) {
        Log->Trace("Messaging service initialization cancelled");
    } else {
        ErrorHandler::Report(Errors::Infrastructure::Messaging::InitializationFailedError,
                             "Failed to initialize messaging service", outcome.Error());
    }
}

void MessagingService::OnStateChanged(ClientState state) {
    // The flag changes before the events are raised, so their handlers already see the new
    // IsConnected. Only changes count: for connected, two other states, connected, the events are
    // restored, lost, none, restored.
    const auto wasConnected = std::exchange(_isConnected, state == ClientState::Connected);
    if (wasConnected && !_isConnected) {
        _connectionLost.RaiseReporting();
    } else if (!wasConnected && _isConnected) {
        _connectionRestored.RaiseReporting();
    }
}

void MessagingService::Dispose() {
    if (_disposing.IsCancelled()) {
        return;
    }
    _disposing.Cancel();
    if (_client) {
        // Ends the client without a farewell, which a silent server would not answer.
        Forget(EndClient(_client));
    }
}

}  // namespace Kavo::Core

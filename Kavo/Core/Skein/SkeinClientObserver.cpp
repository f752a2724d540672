/*
 * Carries the client's callbacks over to the main thread. Each callback packs what it needs into a
 * closure, and Post() runs that against the observer, which then updates _state and raises the
 * event.
 */
#include "Kavo/Core/Skein/SkeinClientObserver.h"

namespace Kavo::Core {

void SkeinClientObserver::Post(std::function<void(SkeinClientObserver& self)> tell) {
    // Holds the observer weakly, so a queued notice doesn't keep it alive. If it is gone when the
    // closure's turn comes, the notice is dropped.
    PostToMain([weak = Weak<SkeinClientObserver>(Self(this)), tell = std::move(tell)] {
        if (const auto self = weak.lock()) {
            tell(*self);
        }
    });
}

void SkeinClientObserver::OnStateChanged(ClientState previous, ClientState current) {
    Post([previous, current](SkeinClientObserver& self) {
        // Set before the event is raised, so a handler that asks State() gets the same state as
        // its argument.
        self._state = current;
        self._connectionStateChanged.Raise(previous, current);
    });
}

void SkeinClientObserver::OnEvent(const Corbel::V6::TelemetryEvent& event) {
    if (event.Name == "ConnectionInterrupted") {
        Post([](SkeinClientObserver& self) { self._connectionInterrupted.Raise(); });
    } else if (event.Name == "ConnectionRecovered") {
        Post([](SkeinClientObserver& self) { self._connectionRestored.Raise(); });
    } else if (event.Name == "SkeinMessageHandlingFailedEvent") {
        // The closure runs after this call has returned, so it gets copies instead of the borrowed
        // event.
        const auto type = event.GetMetadataValue("event_metadata_type").value_or("");
        const auto reason =
            std::make_exception_ptr(Exception(event.GetMetadataValue("event_metadata_full_reason").value_or("")));
        Post([type, reason](SkeinClientObserver& self) { self._messageHandlingFailed.Raise(type, reason); });
    }
}

void SkeinClientObserver::OnClientTerminated(const std::exception_ptr& reason) {
    Post([reason](SkeinClientObserver& self) { self._clientTerminated.Raise(reason); });
}

}  // namespace Kavo::Core

/*
 * Publishes a trace event whenever the window is paused or resumed, from Initialize until Dispose.
 */
#include "Kavo/Core/UserService/AppStateBeatwellMonitor.h"

#include "Engine/Host/Window.h"
#include "Libraries/UserService/TraceEvent.h"

namespace Kavo::Core {

using UserService::TraceEvent;

void AppStateBeatwellMonitor::Initialize() {
    auto& window = Window::Current();
    // Both subscriptions are kept in fields so that Dispose can end them.
    _paused = window.Paused.Subscribe(this, [](auto*) { Publish(TraceEvent("application_paused")); });
    _resumed = window.Resumed.Subscribe(this, [](auto*) { Publish(TraceEvent("application_resumed")); });
}

void AppStateBeatwellMonitor::Dispose() {
    _paused.Reset();
    _resumed.Reset();
}

}  // namespace Kavo::Core

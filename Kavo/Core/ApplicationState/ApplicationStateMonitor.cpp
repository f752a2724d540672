#include "Kavo/Core/ApplicationState/ApplicationStateMonitor.h"

#include "Engine/Host/Window.h"

namespace Kavo::Core {

static const ClassLogger Log("ApplicationStateMonitor");

void ApplicationStateMonitor::Created() {
    auto& window = Window::Current();
    _windowPaused = window.Paused.Subscribe(this, &ApplicationStateMonitor::OnPaused);
    _windowResumed = window.Resumed.Subscribe(this, &ApplicationStateMonitor::OnResumed);
}

void ApplicationStateMonitor::Dispose() {
    _windowPaused.Reset();
    _windowResumed.Reset();
}

// A listener that fails doesn't keep the others from saving.
void ApplicationStateMonitor::OnPaused() {
    Log->Info("Application State Changed. IsPaused: True");
    _paused.RaiseReporting();
    // While HoldSuspend() is held, the window goes on with frames, so that the handlers can finish. After 3 s it stops
    // waiting.
    for (auto& task : _pausedAsync.Raise()) {
        Forget([](Task<> handling, Subscription) -> Task<> { co_await std::move(handling); }(
                                                     std::move(task), Window::Current().HoldSuspend()));
    }
}

void ApplicationStateMonitor::OnResumed() {
    Log->Info("Application State Changed. IsPaused: False");
    _resumed.RaiseReporting();
}

}  // namespace Kavo::Core

#pragma once

#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"

namespace Kavo::Core {

// One for the whole run of the process: it follows the window.
class ApplicationStateMonitor final : public Object, public IAsyncApplicationStateMonitor {
public:
    Event<>& ApplicationPause() override { return _paused; }
    Event<>& ApplicationResume() override { return _resumed; }
    PauseEvent& ApplicationPauseAsync() override { return _pausedAsync; }

    void Created() override;
    void Dispose() override;

private:
    void OnPaused();
    void OnResumed();

    Event<> _paused;
    Event<> _resumed;
    PauseEvent _pausedAsync;
    Subscription _windowPaused;
    Subscription _windowResumed;
};

}  // namespace Kavo::Core

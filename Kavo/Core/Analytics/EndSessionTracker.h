#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"

namespace Kavo::Core {

// Tells that the player leaves, which the app may not survive: going to the background waits for it.
class EndSessionTracker final : public Object, public IInitializable {
public:
    EndSessionTracker(Optional<IAsyncApplicationStateMonitor> monitor, Ref<IAnalyticsSender> sender)
        : _monitor(std::move(monitor)), _sender(std::move(sender)) {}

    void Initialize() override;
    void Dispose() override;

private:
    Task<> OnPausedAsync();
    void OnQuitting();

    // Not in scenes that are shown without the game around them.
    const Optional<IAsyncApplicationStateMonitor> _monitor;
    const Ref<IAnalyticsSender> _sender;
    Subscription _paused;
    Subscription _quitting;
};

}  // namespace Kavo::Core

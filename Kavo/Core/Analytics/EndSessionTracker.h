#pragma once

#include "Kavo/Core/Analytics/IAnalyticsSender.h"
#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"

namespace Kavo::Core {

// Sends an event when the player leaves. The system may end the app in the background, so the pause waits until the
// event is stored.
class EndSessionTracker final : public Object, public IInitializable {
public:
    EndSessionTracker(Optional<IAsyncApplicationStateMonitor> monitor, Ref<IAnalyticsSender> sender)
        : _monitor(std::move(monitor)), _sender(std::move(sender)) {}

    void Initialize() override;
    void Dispose() override;

private:
    Task<> OnPausedAsync();
    void OnQuitting();

    // Null in scenes that are shown without the game around them.
    const Optional<IAsyncApplicationStateMonitor> _monitor;
    const Ref<IAnalyticsSender> _sender;
    Subscription _paused;
    Subscription _quitting;
};

}  // namespace Kavo::Core

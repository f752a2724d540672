#pragma once

#include "Kavo/Core/ApplicationState/IAsyncApplicationStateMonitor.h"

namespace Kavo::Core {

// For testers: sends the app to the background without leaving it.
class IApplicationStateSimulator {
public:
    virtual ~IApplicationStateSimulator() = default;
    virtual bool IsSimulatedBackground() const = 0;
    virtual void SimulatePause() = 0;
    virtual void SimulateResume() = 0;
};

// Tells of the real pauses of `inner` and of simulated ones, in which game time stands still and nothing has to be
// saved. Registered in place of `inner`, and only with the developers' panel.
class SimulatedApplicationStateMonitor final : public Object,
                                               public IAsyncApplicationStateMonitor,
                                               public IApplicationStateSimulator {
public:
    explicit SimulatedApplicationStateMonitor(Ref<IAsyncApplicationStateMonitor> inner) : _inner(std::move(inner)) {}

    Event<>& ApplicationPause() override { return _paused; }
    Event<>& ApplicationResume() override { return _resumed; }
    PauseEvent& ApplicationPauseAsync() override { return _inner->ApplicationPauseAsync(); }

    bool IsSimulatedBackground() const override { return _isSimulatedBackground; }
    void SimulatePause() override;
    void SimulateResume() override;

    void Created() override;
    void Dispose() override;

private:
    void RaisePause() { _paused.RaiseReporting(); }
    void RaiseResume() { _resumed.RaiseReporting(); }

    Ref<IAsyncApplicationStateMonitor> _inner;
    Event<> _paused;
    Event<> _resumed;
    Subscription _innerPaused;
    Subscription _innerResumed;
    bool _isSimulatedBackground = false;
    float _timeScaleBefore = 1;
};

}  // namespace Kavo::Core

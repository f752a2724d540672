/*
 * Passes on the pauses and resumes of the monitor it wraps, and raises the same events on request,
 * stopping the game's time in between. Created() and Dispose() make and end the link to the
 * wrapped monitor.
 */
#include "Kavo/Core/ApplicationState/SimulatedApplicationStateMonitor.h"

#include "Engine/Frames/FrameLoop.h"

namespace Kavo::Core {

void SimulatedApplicationStateMonitor::Created() {
    _innerPaused = _inner->ApplicationPause().Subscribe(this, &SimulatedApplicationStateMonitor::RaisePause);
    _innerResumed = _inner->ApplicationResume().Subscribe(this, &SimulatedApplicationStateMonitor::RaiseResume);
}

void SimulatedApplicationStateMonitor::Dispose() {
    _innerPaused.Reset();
    _innerResumed.Reset();
}

void SimulatedApplicationStateMonitor::SimulatePause() {
    // A repeated pause must not get past this, or it would save the time scale 0 as the one to
    // restore.
    if (!std::exchange(_isSimulatedBackground, true)) {
        auto& loop = FrameLoop::Current();
        _timeScaleBefore = loop.TimeScale();
        loop.SetTimeScale(0);
        RaisePause();
    }
}

void SimulatedApplicationStateMonitor::SimulateResume() {
    if (std::exchange(_isSimulatedBackground, false)) {
        FrameLoop::Current().SetTimeScale(_timeScaleBefore);
        RaiseResume();
    }
}

}  // namespace Kavo::Core

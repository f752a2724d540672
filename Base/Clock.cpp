/*
 * Keeps a pointer to the process's frame clock without owning it; whoever sets it keeps the clock
 * alive.
 */
#include "Base/Clock.h"

namespace Base {

static std::atomic<IFrameClock*> frameClock = nullptr;

IFrameClock& FrameClockOfProcess() {
    auto* clock = frameClock.load();
    if (!clock) {
        throw InvalidOperationError("There is no frame loop to wait for.");
    }
    return *clock;
}

void SetFrameClock(IFrameClock* clock) {
    frameClock = clock;
}

}  // namespace Base

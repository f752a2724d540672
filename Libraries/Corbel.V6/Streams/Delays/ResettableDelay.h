#pragma once

#include <atomic>

#include "Base/Clock.h"

namespace Corbel::V6 {

using namespace Base;

// Waits until nothing has happened for a while: each Reset() makes the waits in progress start over. It costs next to
// nothing, as they look at it only when they end.
class ResettableDelay : public Object {
public:
    // Zero never ends, except by cancellation.
    ResettableDelay(Ref<IDelays> delays, Ref<IClock> clock, TimeSpan duration);

    // From any thread.
    void Reset() { _reset = _clock->Elapsed(); }
    Task<> Delay(CancellationToken token);

private:
    const Ref<IDelays> _delays;
    const Ref<IClock> _clock;
    const TimeSpan _duration;
    std::atomic<TimeSpan> _reset = TimeSpan::min();
};

}  // namespace Corbel::V6

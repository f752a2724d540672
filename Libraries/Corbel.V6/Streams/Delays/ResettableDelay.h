#pragma once

#include <atomic>

#include "Base/Clock.h"

namespace Corbel::V6 {

using namespace Base;

// Waits until nothing has happened for a while: each Reset() makes the current waits start over. A Reset() costs next
// to nothing, because the waits only look at it when their time is up.
class ResettableDelay : public Object {
public:
    // With a duration of zero, Delay() ends only by cancellation.
    ResettableDelay(Ref<IDelays> delays, Ref<IClock> clock, TimeSpan duration);

    // Any thread may call this.
    void Reset() { _reset = _clock->Elapsed(); }
    Task<> Delay(CancellationToken token);

private:
    const Ref<IDelays> _delays;
    const Ref<IClock> _clock;
    const TimeSpan _duration;
    std::atomic<TimeSpan> _reset = TimeSpan::min();
};

}  // namespace Corbel::V6

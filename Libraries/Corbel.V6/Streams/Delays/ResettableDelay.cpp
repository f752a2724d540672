/*
 * Sleeps for the time that is left and, on waking, works out from the clock and the last reset
 * whether to sleep again.
 */
#include "Libraries/Corbel.V6/Streams/Delays/ResettableDelay.h"

namespace Corbel::V6 {

ResettableDelay::ResettableDelay(Ref<IDelays> delays, Ref<IClock> clock, TimeSpan duration)
    : _delays(std::move(delays)), _clock(std::move(clock)), _duration(duration) {
    if (duration < TimeSpan::zero()) {
        throw ArgumentError("duration", "Invalid delay value '" + std::to_string(ToSeconds(duration) * 1000) + "'");
    }
}

Task<> ResettableDelay::Delay(CancellationToken token) {
    if (_duration == TimeSpan::zero()) {
        co_await _delays->Delay(TimeSpan(-1), token);
    }
    auto started = _clock->Elapsed();
    while (true) {
        // A reset from before this wait doesn't shorten it. With a duration of 10 s, a wait begun
        // at 0 and a reset at 4, the wake at 10 finds 4 + 10 - 10 = 4 s left.
        auto left = std::max(started, _reset.load()) + _duration - _clock->Elapsed();
        if (left <= TimeSpan::zero()) {
            co_return;
        }
        co_await _delays->Delay(left, token);
    }
}

}  // namespace Corbel::V6

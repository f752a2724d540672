/*
 * Keeps one circuit for each event type and drops the type's events while it is open. It opens
 * when the moving average exceeds the limit, and closes once the average is back within it and the
 * wait time is over. Both are checked only when an event of the type comes.
 */
#include "Libraries/EventStream/TypedEventRateLimiter.h"

#include <numeric>

namespace EventStream {

bool TypedEventRateLimiter::CanPass(const std::string& eventType) {
    const auto custom = _config->CustomRateLimits.find(eventType);
    const auto limit = custom == _config->CustomRateLimits.end() ? _config->RateLimitPerSecond : custom->second;
    const auto now = _config->Clock->Elapsed();
    std::unique_lock lock(_mutex);
    auto [found, isNew] = _circuits.try_emplace(eventType);
    auto& circuit = found->second;
    if (isNew) {
        circuit.Slots.resize(std::max(_config->RateLimitMovingAvgSecondsCount, 1));
        circuit.LastShift = now;
    }
    const auto average = CountIn(circuit, now);
    if (!circuit.OpenSince && average > limit) {
        circuit.OpenSince = now;
        // The mutex isn't recursive, so a handler that led back here on this thread would deadlock
        // if it were still held.
        lock.unlock();
        _opened.Raise(eventType, average);
        return false;
    }
    if (circuit.OpenSince && average <= limit && now - *circuit.OpenSince >= _config->RateLimitShortCircuitWaitTime) {
        const auto duration = now - *std::exchange(circuit.OpenSince, {});
        lock.unlock();
        _closed.Raise(eventType, average, duration);
        return true;
    }
    return !circuit.OpenSince;
}

double TypedEventRateLimiter::CountIn(Circuit& circuit, TimeSpan now) const {
    const auto count = static_cast<double>(circuit.Slots.size());
    // Clears the slots of the seconds that have passed, at most the whole ring. After 2.5 seconds,
    // 1.5 is rounded up to two shifts; up to one second there is none, and the event joins the
    // current slot.
    const auto shifts = std::ceil(std::min(ToSeconds(now - circuit.LastShift) - 1, count));
    for (int i = 0; i < shifts; i++) {
        circuit.Slot = (circuit.Slot + 1) % circuit.Slots.size();
        circuit.Slots[circuit.Slot] = 0;
        circuit.LastShift = now;
    }
    circuit.Slots[circuit.Slot]++;
    return std::accumulate(circuit.Slots.begin(), circuit.Slots.end(), 0) / count;
}

}  // namespace EventStream

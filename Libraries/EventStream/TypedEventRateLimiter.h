#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"

namespace EventStream {

// Drops the events of a type of which too many come, until it is quiet again for a while. Any thread.
class TypedEventRateLimiter final : public Object {
public:
    explicit TypedEventRateLimiter(Ref<const EventStreamConfig> config) : _config(std::move(config)) {}

    // Counts the event, also one that is dropped.
    bool CanPass(const std::string& eventType);

    // The type and its average in a second, which was too much.
    Event<std::string, double>& Opened() { return _opened; }
    // The type, its average, and how long its events were dropped.
    Event<std::string, double, TimeSpan>& Closed() { return _closed; }

private:
    struct Circuit {
        std::vector<int> Slots;  // events in each of the last seconds
        std::size_t Slot = 0;
        TimeSpan LastShift;
        std::optional<TimeSpan> OpenSince;
    };

    double CountIn(Circuit& circuit, TimeSpan now) const;

    const Ref<const EventStreamConfig> _config;
    Event<std::string, double> _opened;
    Event<std::string, double, TimeSpan> _closed;
    std::mutex _mutex;
    std::map<std::string, Circuit> _circuits;
};

}  // namespace EventStream

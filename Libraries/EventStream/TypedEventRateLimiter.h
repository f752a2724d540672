#pragma once

#include "Libraries/EventStream/EventStreamConfig.h"

namespace EventStream {

// Drops events of a type while too many of them come. Any thread may call it.
class TypedEventRateLimiter final : public Object {
public:
    explicit TypedEventRateLimiter(Ref<const EventStreamConfig> config) : _config(std::move(config)) {}

    // Whether the event may be sent. It counts the event, even if it is dropped.
    bool CanPass(const std::string& eventType);

    // Raised when a type's events begin to be dropped, with their average number in a second.
    Event<std::string, double>& Opened() { return _opened; }
    // Raised when a type's events get through again, with their average number and how long they were dropped.
    Event<std::string, double, TimeSpan>& Closed() { return _closed; }

private:
    struct Circuit {
        std::vector<int> Slots;  // how many events came in each of the last seconds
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

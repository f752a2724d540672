#pragma once

#include <optional>
#include <string>

#include "Base/Collections.h"

namespace Corbel::V6 {

using namespace Base;

// A lower one is more severe.
enum class EventLevel : std::int32_t { Fatal, Error, Warn, Info, Diagnostics };

// An event that a client reports about itself. AddMetadata() puts the project's name before each key.
struct TelemetryEvent {
    std::string Name;
    std::string EventType;  // "telemetry" or "diagnostics"
    EventLevel Level = EventLevel::Info;
    std::string ProjectName;
    OrderedMap<std::string, std::string> Metadata;

    std::string ToMetadataKey(std::string_view key) const;
    // Throws an ArgumentError for a key that is there already.
    void AddMetadata(std::string_view key, std::string value);
    std::optional<std::string> GetMetadataValue(std::string_view key) const;
    // The short code of what went wrong, or an empty text.
    std::string GetReason() const;
};

// Gets a client's events one after the other, on the thread that reports them.
class IEventObserver {
public:
    virtual ~IEventObserver() = default;
    virtual void OnEvent(const TelemetryEvent& event) = 0;
};

}  // namespace Corbel::V6

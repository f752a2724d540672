/*
 * Writes and looks up an event's metadata by bare keys, each turned into the project's name, an
 * underscore and the key on the way.
 */
#include "Libraries/Corbel.V6/Events/TelemetryEvent.h"

namespace Corbel::V6 {

std::string TelemetryEvent::ToMetadataKey(std::string_view key) const {
    // ProjectName is read at each call, so changing it later hides entries stored before.
    return ProjectName + "_" + std::string(key);
}

void TelemetryEvent::AddMetadata(std::string_view key, std::string value) {
    if (!Metadata.emplace(ToMetadataKey(key), std::move(value)).second) {
        throw ArgumentError("key", "The event '" + Name + "' has '" + std::string(key) + "' already.");
    }
}

std::optional<std::string> TelemetryEvent::GetMetadataValue(std::string_view key) const {
    auto found = Metadata.find(ToMetadataKey(key));
    return found != Metadata.end() ? std::optional(found->second) : std::nullopt;
}

std::string TelemetryEvent::GetReason() const {
    return GetMetadataValue("event_metadata_reason").value_or("");
}

}  // namespace Corbel::V6

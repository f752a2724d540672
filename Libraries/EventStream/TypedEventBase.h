#pragma once

namespace EventStream {

using namespace Base;

// The members that every event has. The sender sets the type, and the stream fills in what else is empty. An event
// derives from this, adds its members and writes them all:
//
//     JsonValue ToJson() const override { return Json::ToValue(*this); }
struct TypedEventBase {
    virtual ~TypedEventBase() = default;
    virtual JsonValue ToJson() const = 0;

    std::string EventType;
    std::optional<std::string> DeviceName;
    std::optional<std::string> EventId;
    std::optional<std::string> GameClientName;
    std::optional<std::string> GameClientVersion;
    std::optional<std::string> OsName;
    std::optional<std::string> OsVersion;
    // Milliseconds since 1970.
    std::int64_t TimestampClient = 0;

    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(TypedEventBase, (),
                      (EventType, DeviceName, EventId, GameClientName, GameClientVersion, OsName, OsVersion,
                       TimestampClient))

}  // namespace EventStream

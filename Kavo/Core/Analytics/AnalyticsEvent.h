#pragma once

#include "Libraries/EventStream/TypedEventBase.h"

namespace Kavo::Core {

// The data of an event beside its name. A worker turns it into JSON later.
class AnalyticsEventData {
public:
    virtual ~AnalyticsEventData() = default;
    virtual JsonValue ToJson() const = 0;
};

// Makes a described struct the data of an event. Its members keep their declared names in the JSON. It must hold values
// only, as a worker reads it.
template <class T>
class DescribedEventData final : public AnalyticsEventData {
public:
    explicit DescribedEventData(T data) : _data(std::move(data)) {}
    JsonValue ToJson() const override { return Json::ToValue(_data); }

private:
    const T _data;
};

// What is the same in all events of one start of the app, which share one object.
struct AnalyticsEventContext {
    std::string FunnelId;
    std::int32_t BuildNumber = 0;
    bool IsDevBuild = false;
    std::optional<std::string> GitBranch;
    std::optional<std::string> GitCommit;
    std::string Platform;
    std::string Environment;
    static constexpr auto JsonRules = Json::Stored(Json::SnakeCase);
};
BOOST_DESCRIBE_STRUCT(AnalyticsEventContext, (),
                      (FunnelId, BuildNumber, IsDevBuild, GitBranch, GitCommit, Platform, Environment))

// The envelope of every analytics event.
struct AnalyticsEvent : EventStream::TypedEventBase {
    // Writes the members of Context beside the event's own.
    JsonValue ToJson() const override;

    std::string EventName;
    std::string SessionId;
    // The id under which support finds the log lines of that moment.
    std::optional<std::string> LogId;
    std::int32_t PlayerSeed = 0;
    Ref<AnalyticsEventData> EventData;
    Ref<const AnalyticsEventContext> Context;
};
BOOST_DESCRIBE_STRUCT(AnalyticsEvent, (EventStream::TypedEventBase),
                      (EventName, SessionId, LogId, PlayerSeed, EventData))

}  // namespace Kavo::Core

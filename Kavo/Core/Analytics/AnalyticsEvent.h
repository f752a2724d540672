#pragma once

#include "Libraries/EventStream/TypedEventBase.h"

namespace Kavo::Core {

// What an event tells beside its name. It is written later, on a worker.
class AnalyticsEventData {
public:
    virtual ~AnalyticsEventData() = default;
    virtual JsonValue ToJson() const = 0;
};

// A described struct as the data of an event. Its members keep their declared names; it holds values, nothing alive.
template <class T>
class DescribedEventData final : public AnalyticsEventData {
public:
    explicit DescribedEventData(T data) : _data(std::move(data)) {}
    JsonValue ToJson() const override { return Json::ToValue(_data); }

private:
    const T _data;
};

// What all events of one start of the app tell; they share it.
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

// The one envelope of what the game records.
struct AnalyticsEvent : EventStream::TypedEventBase {
    // With the members of the context among its own.
    JsonValue ToJson() const override;

    std::string EventName;
    std::string SessionId;
    // Under which support finds the log lines of that moment.
    std::optional<std::string> LogId;
    std::int32_t PlayerSeed = 0;
    Ref<AnalyticsEventData> EventData;
    Ref<const AnalyticsEventContext> Context;
};
BOOST_DESCRIBE_STRUCT(AnalyticsEvent, (EventStream::TypedEventBase),
                      (EventName, SessionId, LogId, PlayerSeed, EventData))

}  // namespace Kavo::Core

#pragma once

#include "Base/SoundList.h"

namespace Kavo::Core {

struct AvailabilityContextDataModel {
    // The player's room.
    std::int32_t UserLevel = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(AvailabilityContextDataModel, (), (UserLevel))

// An event that the game knows, with the hashes of what it has: the server leaves out what hasn't changed.
struct EventRequest {
    std::string EventId;
    std::optional<std::string> ConfigHash;
    std::optional<std::string> StateHash;
    // What the feature tells the server.
    std::optional<OrderedMap<std::string, JsonValue>> Parameters;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(EventRequest, (), (EventId, ConfigHash, StateHash, Parameters))

struct FeatureRequest {
    std::string FeatureKey;
    std::optional<std::vector<EventRequest>> Events;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FeatureRequest, (), (FeatureKey, Events))

struct GetFeaturesStateRequest {
    AvailabilityContextDataModel AvailabilityContext;
    std::vector<FeatureRequest> Features;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(GetFeaturesStateRequest, (), (AvailabilityContext, Features))

// An event as it stands at the server. Without a configuration, or a state, the game has the current one.
struct EventResponse {
    std::string EventId;
    std::optional<std::string> RunId;
    // Unix seconds; below 1 there is none.
    std::optional<std::int64_t> StartTimeSec;
    std::optional<std::int64_t> EndTimeSec;
    std::optional<std::string> ConfigHash;
    std::optional<JsonValue> Configuration;
    std::optional<std::vector<std::string>> Triggers;
    std::optional<std::vector<std::string>> Placements;
    std::optional<std::int32_t> Cooldown;
    std::optional<std::string> StateHash;
    std::optional<JsonValue> State;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(EventResponse, (),
                      (EventId, RunId, StartTimeSec, EndTimeSec, ConfigHash, Configuration, Triggers, Placements,
                       Cooldown, StateHash, State))

// The events of one feature. One that was asked for and is missing here has ended, unless something in this answer
// can't be read.
struct FeatureResponse {
    std::string FeatureKey;
    SoundList<EventResponse> Events;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FeatureResponse, (), (FeatureKey, Events))

struct FeatureErrorDataModel {
    std::string FeatureKey;
    // Without one the whole feature failed.
    std::optional<std::string> EventId;
    std::string Code;
    std::string Message;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(FeatureErrorDataModel, (), (FeatureKey, EventId, Code, Message))

struct GetFeaturesStateResponse {
    SoundList<FeatureResponse> Features;
    // Errors also keep events from counting as ended. So if one can't be read, the whole answer is refused.
    std::vector<FeatureErrorDataModel> Errors;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(GetFeaturesStateResponse, (), (Features, Errors))

// Where the events of all features come from.
class IFeatureGatewayServiceClient {
public:
    virtual ~IFeatureGatewayServiceClient() = default;
    // Asks for all events of the features.
    virtual Task<GetFeaturesStateResponse> GetFeatureStateAsync(GetFeaturesStateRequest body,
                                                                CancellationToken token) = 0;
    // Asks only for the events that the request names.
    virtual Task<GetFeaturesStateResponse> GetFeatureEventsStateAsync(GetFeaturesStateRequest body,
                                                                      CancellationToken token) = 0;
};

}  // namespace Kavo::Core

/*
 * Holds analytics events as plain structs, each with its name as a constant beside the data.
 * BOOST_DESCRIBE_STRUCT lists the members so that generic code can walk them, and the keys in the
 * JSON are the member names, as in {"LaunchNumber":1}. A new member has to be added to the list
 * under its struct too, or reflection won't see it. The constants at the top and inside the
 * structs are the texts for members such as Result, Operation and State.
 */
#pragma once

#include "Base/Described.h"

// The events that several areas share; the others stand in the folder of their feature. The back end's reports read the
// names and members: add, but never rename.
namespace Kavo::Core {

namespace AnalyticsResultConsts {
// These texts go out as they stand in Result: the tests expect a canceled login as
// "Result":"canceled", with one l.
inline constexpr auto Success = "success";
inline constexpr auto Failed = "failed";
inline constexpr auto Timeout = "timeout";
inline constexpr auto Canceled = "canceled";
}  // namespace AnalyticsResultConsts

namespace EndSessionReasonConsts {
// EndSessionTracker sends Background when the app is paused and Closed when it quits, so one run
// can send both.
inline constexpr auto Background = "App Background";
inline constexpr auto Closed = "App Closed";
}  // namespace EndSessionReasonConsts

// Events about players, sent through IAnalyticsSender.

struct EndSessionEventData {
    // Static and left out of the described list, so the name travels beside the event's data and
    // not inside it.
    static constexpr auto EventName = "END_SESSION";
    std::string EndReason;
};
// The macro has to stand in the struct's own namespace, because the description is found through
// the struct's type. The empty parentheses mean that there are no base classes.
BOOST_DESCRIBE_STRUCT(EndSessionEventData, (), (EndReason))

// A feature's progress has reached another tier or milestone.
struct FeatureProgressionEventData {
    static constexpr auto EventName = "FEATURE_PROGRESSION";
    std::string FeatureName;
    // FeatureProgressionTracker fills the Before members from the place it remembered and the
    // After members from the new one. When just the milestone moves, both tiers hold the same
    // number.
    std::int32_t TierBefore = 0;
    std::int32_t TierAfter = 0;
    std::int32_t MilestoneBefore = 0;
    std::int32_t MilestoneAfter = 0;
};
BOOST_DESCRIBE_STRUCT(FeatureProgressionEventData, (),
                      (FeatureName, TierBefore, TierAfter, MilestoneBefore, MilestoneAfter))

struct UiActionEventData {
    static constexpr auto EventName = "UI_ACTION";
    // Callers fill the struct by position, as in UiActionEventData{"", "now"}. Both members are
    // strings, so swapping them would still compile and mix up the values.
    std::string ScreenName;
    std::string ButtonName;
};
BOOST_DESCRIBE_STRUCT(UiActionEventData, (), (ScreenName, ButtonName))

struct UiImpressionEventData {
    static constexpr auto EventName = "UI_IMPRESSION";
    std::string ScreenName;
    // An optional without a value keeps its key and is written as null, as the tests show for
    // ErrorType.
    std::optional<std::string> ScreenData;
};
BOOST_DESCRIBE_STRUCT(UiImpressionEventData, (), (ScreenName, ScreenData))

// Events about the game itself, sent through ITechAnalyticsSender.

struct AppLoadStartedEventData {
    static constexpr auto EventName = "APP_LOAD_STARTED";
    // The first launch is 1; 0 means that no launch was recorded before the event was built.
    std::int32_t LaunchNumber = 0;
};
BOOST_DESCRIBE_STRUCT(AppLoadStartedEventData, (), (LaunchNumber))

struct AppLoadFinishedEventData {
    static constexpr auto EventName = "APP_LOAD_FINISHED";
    std::int32_t LaunchNumber = 0;
    // Whole milliseconds, cut and not rounded: 1.2345 seconds give 1234. A 32-bit member would not
    // compile where the reporter fills it in braces from a 64-bit count.
    std::int64_t DurationMs = 0;
};
BOOST_DESCRIBE_STRUCT(AppLoadFinishedEventData, (), (LaunchNumber, DurationMs))

struct ConnectionEventData {
    static constexpr auto EventName = "CONNECTION";
    static constexpr auto LostState = "lost";
    static constexpr auto RestoredState = "restored";
    // Takes LostState or RestoredState.
    std::string State;
    std::int32_t RoomNumber = 0;
};
BOOST_DESCRIBE_STRUCT(ConnectionEventData, (), (State, RoomNumber))

struct FeatureStateEventData {
    static constexpr auto EventName = "FEATURE_STATE";
    static constexpr auto LoadOperation = "load";
    static constexpr auto UpdateOperation = "update";
    static constexpr auto ApplyOperation = "apply";
    std::string Operation;
    std::string FeatureKey;
    std::string Result;
    // Both error members stay null for a success; a failed apply fills them, for example with
    // "JsonException" and "bad".
    std::optional<std::string> ErrorType;
    std::optional<std::string> ErrorMessage;
    std::int32_t RoomNumber = 0;
};
BOOST_DESCRIBE_STRUCT(FeatureStateEventData, (), (Operation, FeatureKey, Result, ErrorType, ErrorMessage, RoomNumber))

struct FeatureStateRequestEventData {
    static constexpr auto EventName = "FEATURE_STATE_REQUEST";
    std::string Result;
    std::int64_t DurationMs = 0;
    std::int32_t RoomNumber = 0;
};
BOOST_DESCRIBE_STRUCT(FeatureStateRequestEventData, (), (Result, DurationMs, RoomNumber))

struct LoginEventData {
    static constexpr auto EventName = "LOGIN";
    std::string Result;
    std::int64_t DurationMs = 0;
    // Null for a success, but set for a canceled login as well as for a failed one, so Result is
    // what tells the two apart.
    std::optional<std::string> ErrorType;
    std::int32_t RoomNumber = 0;
};
BOOST_DESCRIBE_STRUCT(LoginEventData, (), (Result, DurationMs, ErrorType, RoomNumber))

struct LogsSentEventData {
    static constexpr auto EventName = "LOGS_SENT";
    static constexpr auto CardsDestination = "cards";
    std::string Source;
    std::string Destination;
    std::string LogId;
};
BOOST_DESCRIBE_STRUCT(LogsSentEventData, (), (Source, Destination, LogId))

struct ModuleLoadEventData {
    static constexpr auto EventName = "MODULE_LOAD";
    std::string ModuleId;
    std::string Result;
    // Not optional as in LoginEventData: the tests show this event for a load that failed, which
    // has an exception to name, and none for a load that was canceled.
    std::string ErrorType;
    std::int32_t RoomNumber = 0;
};
BOOST_DESCRIBE_STRUCT(ModuleLoadEventData, (), (ModuleId, Result, ErrorType, RoomNumber))

struct RoomCompletedEventData {
    static constexpr auto EventName = "ROOM_COMPLETE";
    std::int32_t RoomNumber = 0;
    std::int32_t RoundsPlayedInRoomCount = 0;
};
BOOST_DESCRIBE_STRUCT(RoomCompletedEventData, (), (RoomNumber, RoundsPlayedInRoomCount))

struct RoomConfigRequestEventData {
    static constexpr auto EventName = "ROOM_CONFIG_REQUEST";
    static constexpr auto LoadLocalOperation = "load_local";
    static constexpr auto LoadRemoteOperation = "load_remote";
    std::string Operation;
    std::int64_t DurationMs = 0;
    std::string Result;
    std::int32_t AttemptCount = 0;
    std::int32_t RoomNumber = 0;
};
BOOST_DESCRIBE_STRUCT(RoomConfigRequestEventData, (), (Operation, DurationMs, Result, AttemptCount, RoomNumber))

struct RoundExitEventData {
    static constexpr auto EventName = "ROUND_EXIT";
    std::string RoundId;
    std::string UserRoundId;
    std::int32_t RoomNumber = 0;
    std::int32_t RoundsPlayedInRoomCount = 0;
    std::string ExitReason;
};
BOOST_DESCRIBE_STRUCT(RoundExitEventData, (), (RoundId, UserRoundId, RoomNumber, RoundsPlayedInRoomCount, ExitReason))

struct RoundRequestEventData {
    static constexpr auto EventName = "ROUND_REQUEST";
    static constexpr auto StartRoundOperation = "start_round";
    static constexpr auto SyncRoundOperation = "sync_round";
    std::string Operation;
    std::int64_t DurationMs = 0;
    std::string Result;
    std::int32_t AttemptCount = 0;
    std::int32_t RoomNumber = 0;
};
BOOST_DESCRIBE_STRUCT(RoundRequestEventData, (), (Operation, DurationMs, Result, AttemptCount, RoomNumber))

}  // namespace Kavo::Core

#pragma once

#include "Backend/Service.h"

namespace Backend {

// The game's call, and one of the events that it asks for.
class EventCall : public Call {
public:
    EventCall(const Call& call, std::int32_t room, JsonValue parameters)
        : Call(call), Room(room), _parameters(std::move(parameters)) {}

    // The player's current room.
    const std::int32_t Room;

    // The event's current run, or its next one if none is on: its number, and its times in seconds since 1970 (UTC). An
    // event without a period never ends; then `Ends` is 0.
    std::int64_t Run = 0;
    std::int64_t Begins = 0;
    std::int64_t Ends = 0;

    // A parameter that the feature sends with its request, see the game's IFeatureEventRequestParametersProvider. The
    // game sends none for events that it doesn't have yet, so `otherwise` has to do, too.
    template <class T>
    T Parameter(std::string_view name, T otherwise = {}) const {
        const auto* parameters = _parameters.if_object();
        const auto* value = parameters ? parameters->if_contains(name) : nullptr;
        try {
            return value ? Json::FromValue<T>(*value) : std::move(otherwise);
        } catch (const JsonError& error) {
            throw Refusal(400, "invalid_request", error.Message());
        }
    }

private:
    const JsonValue _parameters;
};

// What the game gets of an event, as JSON: the same for all, or made for the call that asks. In either, "{server}"
// stands for the server's address, with a "/" at its end, "{player}" for the player's id, and "{begins}" and "{ends}"
// for the times of the run.
class EventData {
public:
    EventData() = default;
    template <class T>
        requires(std::convertible_to<T, std::string> || std::is_invocable_r_v<std::string, T, const EventCall&>)
    EventData(T data) {
        if constexpr (std::convertible_to<T, std::string>) {
            _make = [json = std::string(std::move(data))](const EventCall&) { return json; };
        } else {
            _make = std::move(data);
        }
    }

    explicit operator bool() const { return _make != nullptr; }
    std::string For(const EventCall& call) const;

private:
    std::function<std::string(const EventCall&)> _make;
};

struct FeatureEvent {
    std::string Id = "default";
    // The feature's data. If it isn't set, the game uses the data that it ships. A function that returns an empty text
    // takes the event away from that player.
    EventData Configuration;
    // Players have the event from this room on.
    std::int32_t MinLevel = 1;

    // An event without a period runs for ever. Any other comes again each `Period`, as a new run that lasts `Lasts`.
    // All three are seconds; `Begins` counts from midnight (UTC), so that all players and all restarts get the same
    // runs.
    std::int64_t Period = 0;
    std::int64_t Begins = 0;
    std::int64_t Lasts = 0;

    // Placements, Triggers and Cooldown are copied into the game's configuration entry.
    std::optional<std::vector<std::string>> Placements;
    std::optional<std::vector<std::string>> Triggers;
    std::optional<std::int32_t> Cooldown;

    // The player's state, for features that keep it on the server.
    EventData State;
};

// What the server says of one feature, in a file of its own in Backend/Features; the gateway and the availability
// service both go by it. List only events that shall run: the game has whatever is listed.
//
//     const Feature support("support", {{.Configuration = R"({"url": "{server}support/{player}"})"}});
//
// Data that depends on the player, on what his game tells, or on the run comes from a function. It is called whenever
// the game asks, and the game gets the data if it is other than before: the same question has to give the same answer.
//
//     std::string MakeQuests(const EventCall& call) {
//         // The next chain for who has completed this one.
//         const auto chain = call.Run + call.Parameter("recompletionIndex", 0);
//         return Json::Write(QuestData{.endTimeSec = call.Ends, .quests = QuestsFor(chain, call.Room)});
//     }
//     const Feature quests("daily_quests", {{.Configuration = &MakeQuests, .Period = Day, .Lasts = Day}});
//
// What a service remembers of the player: call.Records.Read<T>("friends-center-service", call.Player).
class Feature {
public:
    Feature(std::string key, std::vector<FeatureEvent> events);
    static const std::vector<Feature>& All();

    const std::string& Key() const { return _key; }
    const std::vector<FeatureEvent>& Events() const { return _events; }

private:
    std::string _key;
    std::vector<FeatureEvent> _events;
};

}  // namespace Backend

#pragma once

#include "Backend/Service.h"

namespace Backend {

// The game's call, and one of the events that it asks for.
class EventCall : public Call {
public:
    EventCall(const Call& call, std::int32_t room, JsonValue parameters)
        : Call(call), Room(room), _parameters(std::move(parameters)) {}

    // The player's.
    const std::int32_t Room;

    // The event's run, or its next one, as the game will have it: times in seconds since 1970 (UTC). An event without a
    // period has no end, which is 0.
    std::int64_t Run = 0;
    std::int64_t Begins = 0;
    std::int64_t Ends = 0;

    // What the feature tells the server with its request, see the game's IFeatureEventRequestParametersProvider. The
    // game tells it only of events that it has: be ready to go without.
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
    // The feature's data. Without any, the game goes by what it ships. A function that gives an empty text takes the
    // event away from that player.
    EventData Configuration;
    // The room from which on players have it.
    std::int32_t MinLevel = 1;

    // Without a period it runs for ever. Else it comes again and again, each time as a new run: counted in seconds from
    // midnight (UTC), so that all players and all restarts see the same.
    std::int64_t Period = 0;
    std::int64_t Begins = 0;
    std::int64_t Lasts = 0;

    // As the game's configuration entries have them.
    std::optional<std::vector<std::string>> Placements;
    std::optional<std::vector<std::string>> Triggers;
    std::optional<std::int32_t> Cooldown;

    // What the server keeps of the player, for features whose state is the server's.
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

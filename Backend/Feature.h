#pragma once

#include "Backend/Service.h"

namespace Backend {

struct FeatureEvent {
    std::string Id = "default";
    // The feature's data, as JSON. Without any, the game goes by what it ships. "{server}" stands for the server's
    // address, with a "/" at its end, and "{player}" for the player's id.
    std::string Configuration;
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
    JsonValue (*State)(const Call& call) = nullptr;
};

// What the server says of one feature, in a file of its own in Backend/Features; the gateway and the availability
// service both go by it. List only events that shall run: the game has whatever is listed.
//
//     const Feature feature("daily_quests", {{.Id = "winter", .Configuration = R"({"quests": []})"}});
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

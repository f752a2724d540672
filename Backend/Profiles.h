#pragma once

#include "Backend/Service.h"

namespace Backend {

// How a player looks to others, as the game reads it everywhere. An "embedded" avatar is the number of a picture in the
// game, a "facebook" one the user's id there.
struct Profile {
    std::string name;
    std::string avatarId = "1";
    std::string avatarType = "embedded";
    std::int32_t roomNumber = 1;
    std::optional<std::string> country;
    bool online = false;
};
BOOST_DESCRIBE_STRUCT(Profile, (), (name, avatarId, avatarType, roomNumber, country, online))

// The profile of a real or made-up player; empty if there is no such player.
std::optional<Profile> ProfileOf(const Call& call, const std::string& player);
// Stores a real player's profile. His room and whether he is online are worked out anew whenever it is read.
void SetProfile(const Call& call, const std::string& player, const Profile& profile);

// The ids of made-up players, whom a lonely developer can befriend. They are easy to type.
const std::vector<std::string>& MadeUpPlayers();

}  // namespace Backend

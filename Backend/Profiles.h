#pragma once

#include "Backend/Service.h"

namespace Backend {

// How a player looks to others, as the game reads it wherever somebody is shown. Avatars are numbers, or of the type
// "facebook" the user's id there.
struct Profile {
    std::string name;
    std::string avatarId = "1";
    std::string avatarType = "embedded";
    std::int32_t roomNumber = 1;
    std::optional<std::string> country;
    bool online = false;
};
BOOST_DESCRIBE_STRUCT(Profile, (), (name, avatarId, avatarType, roomNumber, country, online))

// Of everybody: who plays, and who is made up. Empty if there is no such player.
std::optional<Profile> ProfileOf(const Call& call, const std::string& player);
// Of who plays. Room and presence are the server's own.
void SetProfile(const Call& call, const std::string& player, const Profile& profile);

// Who is there when nobody else plays, by ids that are easily typed.
const std::vector<std::string>& MadeUpPlayers();

}  // namespace Backend

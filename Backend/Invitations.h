#pragma once

#include "Backend/Feature.h"

namespace Backend {

// Who has come through each player's link, and a few who are made up.
namespace Invitations {

// From there on the player knows the game that he shall show to others.
constexpr std::int32_t FirstRoom = 5;

// The page that follows the offset, for the event "invite_friends".
std::string TellJoined(const EventCall& call);

}  // namespace Invitations

}  // namespace Backend

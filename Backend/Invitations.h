#pragma once

#include "Backend/Feature.h"

namespace Backend {

// The players who came through a player's invitation link, and a few made-up ones.
namespace Invitations {

// Players can invite others from this room on, when they know the game.
constexpr std::int32_t FirstRoom = 5;

// The next page of players who have joined, after the offset that the game sends, as the state of "invite_friends".
std::string TellJoined(const EventCall& call);

}  // namespace Invitations

}  // namespace Backend

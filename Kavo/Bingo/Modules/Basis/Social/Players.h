#pragma once

// What players of a room may be called, look like and come from.
namespace Kavo::Bingo::Social {

const std::vector<std::string>& Nicknames();
const std::vector<std::string>& AvatarIds();
// The game's own flag comes first.
const std::vector<std::string>& Countries();

}  // namespace Kavo::Bingo::Social

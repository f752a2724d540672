#pragma once

// The names of simulated players.
namespace Kavo::Bingo::Social {

const std::vector<std::string>& Nicknames();

}  // namespace Kavo::Bingo::Social

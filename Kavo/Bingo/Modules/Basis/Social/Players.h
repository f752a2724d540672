#pragma once

// What players of a room may be called.
namespace Kavo::Bingo::Social {

const std::vector<std::string>& Nicknames();

}  // namespace Kavo::Bingo::Social

#pragma once

#include <cstdint>

namespace App {

// What developers see of a game besides the game; a root scope without an instance has none of it.
enum class DeveloperTools : std::uint8_t {
    None,
    Panel,          // opened with the key C
    PanelAndBuild,  // and a line that tells which build it is, and keys that try out flights
};

}  // namespace App

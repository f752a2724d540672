#pragma once

#include <cstdint>

namespace App {

// The tools that developers get in a game. If a root scope has no instance of this, there are none.
enum class DeveloperTools : std::uint8_t {
    None,
    Panel,          // opened with the key C
    PanelAndBuild,  // and a line that tells which build it is, and keys that try out flights
};

}  // namespace App

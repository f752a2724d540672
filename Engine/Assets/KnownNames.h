#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

// What an author could have meant, for the end of an error: all names if they are few, else the nearest ones.
//     "Known are: text, size."
std::string KnownNames(std::string_view wanted, std::vector<std::string> names);

}  // namespace Engine

#pragma once

namespace Kavo::Features::Dev::JsonDataFiles {

// All JSON files below the app's data folder, by their paths in it, sorted.
std::vector<std::string> List();
// Empty if there is no such JSON file, or if it can't be read.
std::optional<std::string> TryRead(const std::string& relativePath);

}  // namespace Kavo::Features::Dev::JsonDataFiles

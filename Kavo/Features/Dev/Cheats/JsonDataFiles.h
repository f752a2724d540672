#pragma once

namespace Kavo::Features::Dev::JsonDataFiles {

// All below the app's data folder, by their paths in it, sorted.
std::vector<std::string> List();
// Empty for what is no such file.
std::optional<std::string> TryRead(const std::string& relativePath);

}  // namespace Kavo::Features::Dev::JsonDataFiles

/*
 * Finds and reads the JSON files in the app's data folder. List() returns sorted paths relative to
 * that folder, and TryRead() takes such a path. A path that is refused or can't be read gives
 * nullopt instead of an exception.
 */
#include "Kavo/Features/Dev/Cheats/JsonDataFiles.h"

#include "Base/Files.h"
#include "Engine/Host/Device.h"

namespace Kavo::Features::Dev::JsonDataFiles {

std::vector<std::string> List() {
    std::vector<std::string> paths;
    const auto root = Device().DataFolder();
    // The game may create and delete files meanwhile, so errors only end the search.
    std::error_code error;
    std::filesystem::recursive_directory_iterator files(
        root, std::filesystem::directory_options::skip_permission_denied, error);
    while (!error && files != std::filesystem::recursive_directory_iterator()) {
        // Has its own error, so a file that has just vanished is skipped without ending the
        // search.
        std::error_code gone;
        if (files->path().extension() == ".json" && files->is_regular_file(gone)) {
            paths.push_back(files->path().lexically_relative(root).generic_string());
        }
        files.increment(error);
    }
    // The directory iterator promises no order.
    std::ranges::sort(paths);
    return paths;
}

std::optional<std::string> TryRead(const std::string& relativePath) {
    // Checked before the disk is touched, so other kinds of files aren't read at all. Unlike in
    // List(), case doesn't matter here.
    if (!Text::EqualsIgnoreCase(std::filesystem::path(relativePath).extension().string(), ".json")) {
        return std::nullopt;
    }
    try {
        return Files::Read(Files::Inside(Device().DataFolder(), relativePath));
    } catch (const ArgumentError&) {
        return std::nullopt;
    } catch (const IoError&) {
        return std::nullopt;
    }
}

}  // namespace Kavo::Features::Dev::JsonDataFiles

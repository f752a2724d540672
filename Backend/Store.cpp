#include "Backend/Store.h"

#include <fstream>

namespace Backend {

// Moves the finished file into its place, so no record is ever half written. It doesn't wait for the disk as
// Files::Write does, because a login writes a dozen records.
void Store::WriteText(const Files::Path& path, const std::string& text) {
    Files::CreateFolder(path.parent_path());
    auto unfinished = path;
    unfinished += ".new";
    std::ofstream file(unfinished, std::ios::binary);
    file << text;
    file.close();
    if (!file) {
        throw IoError("Can't write " + path.string());
    }
    std::filesystem::rename(unfinished, path);
}

}  // namespace Backend

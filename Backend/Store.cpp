#include "Backend/Store.h"

#include <fstream>

namespace Backend {

// Never half a record, but without waiting for the disk as Files::Write does: a login writes a dozen of them.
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

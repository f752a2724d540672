#pragma once

#include "Base/Files.h"

// For small private files whose loss would matter for good: without them a player would be somebody else, or pay other
// prices. Each file has a copy with a checksum beside it, so that one of the two may be damaged or lost without harm.
// The copy is never older than the file, because it could hold another account. If you edit a file by hand, delete its
// copy.
namespace Base::DoubledFile {

// Returns nothing if there is neither the file nor a copy. Reports damage, and keeps the damaged file aside. If there
// is no copy, as with files of earlier versions, `isWhole` judges the content.
std::optional<std::string> Read(const Files::Path& path, const std::function<bool(const std::string&)>& isWhole);
void Write(const Files::Path& path, std::string_view content);

}  // namespace Base::DoubledFile

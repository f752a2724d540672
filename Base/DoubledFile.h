#pragma once

#include "Base/Files.h"

// Small private files whose damage would stay: without them a player would be somebody else, or pay other prices. Each
// has a copy with a checksum beside it: one of the two may be damaged or lost, and nobody notices. The copy is never
// older than the file, as it could hold another account. Who edits the file by hand deletes the copy.
namespace Base::DoubledFile {

// Empty if there is none. Damage is reported, and the damaged file kept aside. Without a copy, as earlier versions left
// it, `isWhole` judges the content.
std::optional<std::string> Read(const Files::Path& path, const std::function<bool(const std::string&)>& isWhole);
void Write(const Files::Path& path, std::string_view content);

}  // namespace Base::DoubledFile

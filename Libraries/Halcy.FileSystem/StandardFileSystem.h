#pragma once

#include "Libraries/Halcy.FileSystem/IFileSystem.h"

namespace Halcy::FileSystem {

// Files on the device. Only the current user of the system can read those that it creates.
class StandardFileSystem : public Object, public IFileSystem {
public:
    std::string ReadAllBytes(const Path& path) override;
    Task<std::string> ReadAllBytesAsync(Path path, CancellationToken token = {}) override;
    Task<> WriteAllBytesAsync(Path path, std::string data, FileWriteMode mode = FileWriteMode::Create,
                              CancellationToken token = {}) override;
    bool FileExists(const Path& path) override;
    bool DirectoryExists(const Path& path) override;
    std::uint64_t FileSize(const Path& path) override;
    std::vector<Path> EnumerateFiles(const Path& folder, std::string_view pattern = "*",
                                     bool isRecursive = false) override;
    std::vector<Path> EnumerateDirectories(const Path& folder, bool isRecursive = false) override;
    Task<> CreateDirectoryAsync(Path path) override;
    Task<> DeleteFileAsync(Path path) override;
    Task<> MoveFileAsync(Path from, Path to) override;
    Task<> TruncateFileAsync(Path path, std::uint64_t size) override;
};

}  // namespace Halcy::FileSystem

#pragma once

#include "Base/Files.h"

namespace Halcy::FileSystem {

using namespace Base;
using Files::Path;

enum class FileWriteMode : std::uint8_t {
    Create,        // replaces the whole file, or leaves the old one
    Append,        // creates a missing file
    CreateNew,     // fails if it exists
    Open,          // over the start of an existing file; its rest stays
    OpenOrCreate,  // the same, or a new file
    Truncate,      // Create, but only what exists
};

// The files of the service libraries: their host decides where changes go beside the device. What fails is an IoError
// that names the path. Any thread may call; what is asynchronous goes on upon a worker. No folder is created on the
// way.
class IFileSystem {
public:
    virtual ~IFileSystem() = default;

    virtual std::string ReadAllBytes(const Path& path) = 0;
    virtual Task<std::string> ReadAllBytesAsync(Path path, CancellationToken token = {}) = 0;
    // Cancelled, it has either not begun or finishes.
    virtual Task<> WriteAllBytesAsync(Path path, std::string data, FileWriteMode mode = FileWriteMode::Create,
                                      CancellationToken token = {}) = 0;

    virtual bool FileExists(const Path& path) = 0;
    virtual bool DirectoryExists(const Path& path) = 0;
    virtual std::uint64_t FileSize(const Path& path) = 0;
    // Sorted; none for a missing folder. The pattern is matched against names, with "*" and "?".
    virtual std::vector<Path> EnumerateFiles(const Path& folder, std::string_view pattern = "*",
                                             bool isRecursive = false) = 0;
    virtual std::vector<Path> EnumerateDirectories(const Path& folder, bool isRecursive = false) = 0;

    // With all folders above it; one that exists is no error.
    virtual Task<> CreateDirectoryAsync(Path path) = 0;
    // A missing file is no error.
    virtual Task<> DeleteFileAsync(Path path) = 0;
    // Never over an existing file.
    virtual Task<> MoveFileAsync(Path from, Path to) = 0;
    // Cuts off what lies behind `size`, in place: it needs no room on the disk.
    virtual Task<> TruncateFileAsync(Path path, std::uint64_t size) = 0;
};

}  // namespace Halcy::FileSystem

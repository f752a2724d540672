#pragma once

#include "Base/Files.h"

namespace Halcy::FileSystem {

using namespace Base;
using Files::Path;

enum class FileWriteMode : std::uint8_t {
    Create,        // replaces the whole file; if that fails, the old one stays
    Append,        // adds to the file, which is created if it is missing
    CreateNew,     // fails if the file exists
    Open,          // overwrites the start of an existing file, and leaves its rest
    OpenOrCreate,  // like Open, but creates a missing file
    Truncate,      // like Create, but fails if the file is missing
};

// The files of the service libraries. The app can replace it to keep changes somewhere else, too. Failures are IoErrors
// that name the path. Any thread may call it, and asynchronous calls go on upon a worker. Missing folders aren't
// created, except by CreateDirectoryAsync().
class IFileSystem {
public:
    virtual ~IFileSystem() = default;

    virtual std::string ReadAllBytes(const Path& path) = 0;
    virtual Task<std::string> ReadAllBytesAsync(Path path, CancellationToken token = {}) = 0;
    // If it is cancelled, the write either hasn't begun or still finishes.
    virtual Task<> WriteAllBytesAsync(Path path, std::string data, FileWriteMode mode = FileWriteMode::Create,
                                      CancellationToken token = {}) = 0;

    virtual bool FileExists(const Path& path) = 0;
    virtual bool DirectoryExists(const Path& path) = 0;
    virtual std::uint64_t FileSize(const Path& path) = 0;
    // The folder's files, sorted; none if the folder is missing. The pattern applies to names and may have "*" and "?".
    virtual std::vector<Path> EnumerateFiles(const Path& folder, std::string_view pattern = "*",
                                             bool isRecursive = false) = 0;
    virtual std::vector<Path> EnumerateDirectories(const Path& folder, bool isRecursive = false) = 0;

    // Creates the folder and all above it. It may exist already.
    virtual Task<> CreateDirectoryAsync(Path path) = 0;
    // Deletes the file. It may be missing already.
    virtual Task<> DeleteFileAsync(Path path) = 0;
    // Moves the file. It fails if there is a file at the new path.
    virtual Task<> MoveFileAsync(Path from, Path to) = 0;
    // Cuts the file off after `size` bytes. This happens in place, so it works on a full disk.
    virtual Task<> TruncateFileAsync(Path path, std::uint64_t size) = 0;
};

}  // namespace Halcy::FileSystem

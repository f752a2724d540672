#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "Base/Threads.h"
#include "Base/Time.h"

// Files by their whole content. What fails throws an IoError that names the path. Each function blocks and has an
// …Async form that runs on the workers: await MainThread() after it where the game goes on.
namespace Base::Files {

using Path = std::filesystem::path;

enum Access {
    Shared,
    Private,  // for this user only: sessions, stored settings
};

std::string Read(const Path& path);
// Replaces the whole file or leaves the old one. Creates no folders.
void Write(const Path& path, std::string_view content, Access access = Shared);
void Append(const Path& path, std::string_view content);
// Never replaces an existing file.
void Move(const Path& from, const Path& to);
// For damaged content, which its owner reports and begins anew: keeps it beside the file, as "….corrupt-" and the time
// in 14 digits. Gives that path. A full or busy disk is no damage.
Path MoveAside(const Path& path);
// A missing file is no error.
void Delete(const Path& path);
bool Exists(const Path& path);
std::uint64_t Size(const Path& path);
UtcTime LastWrite(const Path& path);
// With all folders above it; one that exists is no error.
void CreateFolder(const Path& path);
// With all that is in it; a missing one is no error.
void DeleteFolder(const Path& path);
// The files of a folder whose names match a pattern with "*" and "?", sorted by name; none for a missing folder.
std::vector<Path> List(const Path& folder, std::string_view pattern = "*");

// Joins a name that came from data: an absolute one or one with ".." throws an ArgumentError.
Path Inside(const Path& root, std::string_view name);

Task<std::string> ReadAsync(Path path, CancellationToken token = {});
// A write that has not begun can be cancelled; one that has begun finishes.
Task<> WriteAsync(Path path, std::string content, Access access = Shared, CancellationToken token = {});
Task<> AppendAsync(Path path, std::string content, CancellationToken token = {});
Task<> MoveAsync(Path from, Path to, CancellationToken token = {});
Task<> DeleteAsync(Path path, CancellationToken token = {});
Task<bool> ExistsAsync(Path path, CancellationToken token = {});
Task<std::uint64_t> SizeAsync(Path path, CancellationToken token = {});
Task<UtcTime> LastWriteAsync(Path path, CancellationToken token = {});
Task<> CreateFolderAsync(Path path, CancellationToken token = {});
Task<std::vector<Path>> ListAsync(Path folder, std::string pattern = "*", CancellationToken token = {});

}  // namespace Base::Files

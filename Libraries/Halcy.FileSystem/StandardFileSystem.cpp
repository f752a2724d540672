#include "Libraries/Halcy.FileSystem/StandardFileSystem.h"

#include <fcntl.h>
#include <unistd.h>

namespace Halcy::FileSystem {

namespace {

void WriteInPlace(const Path& path, std::string_view data, int flags) {
    const int file = ::open(path.c_str(), O_WRONLY | O_CLOEXEC | flags, 0600);
    bool isWritten = file >= 0;
    while (isWritten && !data.empty()) {
        const auto count = ::write(file, data.data(), data.size());
        data.remove_prefix(std::max<ssize_t>(count, 0));
        isWritten = count >= 0 || errno == EINTR;
    }
    int error = isWritten ? 0 : errno;
    if (file >= 0 && ::close(file) != 0 && !error) {
        error = errno;
    }
    if (error) {
        throw IoError("Can't write '" + path.string() + "': " + std::generic_category().message(error));
    }
}

void Write(const Path& path, std::string_view data, FileWriteMode mode) {
    switch (mode) {
        case FileWriteMode::Append:
            return WriteInPlace(path, data, O_CREAT | O_APPEND);
        case FileWriteMode::CreateNew:
            return WriteInPlace(path, data, O_CREAT | O_EXCL);
        case FileWriteMode::Open:
            return WriteInPlace(path, data, 0);
        case FileWriteMode::OpenOrCreate:
            return WriteInPlace(path, data, O_CREAT);
        case FileWriteMode::Truncate:
            WriteInPlace(path, {}, 0);  // fails if the file is missing
            break;
        case FileWriteMode::Create:
            break;
    }
    Files::Write(path, data, Files::Private);
}

void AddDirectories(const Path& folder, bool isRecursive, std::vector<Path>& found) {
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.is_directory()) {
            found.push_back(entry.path());
            if (isRecursive && !entry.is_symlink()) {
                AddDirectories(entry.path(), true, found);
            }
        }
    }
}

}  // namespace

std::string StandardFileSystem::ReadAllBytes(const Path& path) {
    return Files::Read(path);
}

Task<std::string> StandardFileSystem::ReadAllBytesAsync(Path path, CancellationToken token) {
    return Files::ReadAsync(std::move(path), std::move(token));
}

Task<> StandardFileSystem::WriteAllBytesAsync(Path path, std::string data, FileWriteMode mode,
                                              CancellationToken token) {
    return Workers::Run([path = std::move(path), data = std::move(data), mode] { Write(path, data, mode); },
                        std::move(token));
}

bool StandardFileSystem::FileExists(const Path& path) {
    std::error_code ignored;
    return std::filesystem::is_regular_file(path, ignored);
}

bool StandardFileSystem::DirectoryExists(const Path& path) {
    std::error_code ignored;
    return std::filesystem::is_directory(path, ignored);
}

std::uint64_t StandardFileSystem::FileSize(const Path& path) {
    return Files::Size(path);
}

std::vector<Path> StandardFileSystem::EnumerateFiles(const Path& folder, std::string_view pattern, bool isRecursive) {
    auto files = Files::List(folder, pattern);
    if (isRecursive) {
        for (const auto& below : EnumerateDirectories(folder, true)) {
            std::ranges::copy(Files::List(below, pattern), std::back_inserter(files));
        }
        std::ranges::sort(files);
    }
    return files;
}

std::vector<Path> StandardFileSystem::EnumerateDirectories(const Path& folder, bool isRecursive) {
    std::vector<Path> found;
    if (DirectoryExists(folder)) {
        try {
            AddDirectories(folder, isRecursive, found);
        } catch (const std::filesystem::filesystem_error& error) {
            throw IoError(error.what());
        }
        std::ranges::sort(found);
    }
    return found;
}

Task<> StandardFileSystem::CreateDirectoryAsync(Path path) {
    return Files::CreateFolderAsync(std::move(path));
}

Task<> StandardFileSystem::DeleteFileAsync(Path path) {
    return Files::DeleteAsync(std::move(path));
}

Task<> StandardFileSystem::MoveFileAsync(Path from, Path to) {
    return Files::MoveAsync(std::move(from), std::move(to));
}

Task<> StandardFileSystem::TruncateFileAsync(Path path, std::uint64_t size) {
    return Workers::Run([path = std::move(path), size] {
        if (::truncate(path.c_str(), static_cast<off_t>(size)) != 0) {
            throw IoError("Can't cut '" + path.string() + "': " + std::generic_category().message(errno));
        }
    });
}

}  // namespace Halcy::FileSystem

#include "Libraries/Halcy.FileSystem/WebFileSystem.h"

namespace Halcy::FileSystem {

Task<> WebFileSystem::WriteAllBytesAsync(Path path, std::string data, FileWriteMode mode, CancellationToken token) {
    return KeepAsync(StandardFileSystem::WriteAllBytesAsync(std::move(path), std::move(data), mode, std::move(token)));
}

Task<> WebFileSystem::CreateDirectoryAsync(Path path) {
    return KeepAsync(StandardFileSystem::CreateDirectoryAsync(std::move(path)));
}

Task<> WebFileSystem::DeleteFileAsync(Path path) {
    return KeepAsync(StandardFileSystem::DeleteFileAsync(std::move(path)));
}

Task<> WebFileSystem::MoveFileAsync(Path from, Path to) {
    return KeepAsync(StandardFileSystem::MoveFileAsync(std::move(from), std::move(to)));
}

Task<> WebFileSystem::TruncateFileAsync(Path path, std::uint64_t size) {
    return KeepAsync(StandardFileSystem::TruncateFileAsync(std::move(path), size));
}

Task<> WebFileSystem::KeepAsync(Task<> change) {
    co_await change;
    CancellationSource limit;
    limit.CancelAfter(_syncLimit, *_delays);
    if (!co_await Quietly(Attached(_database->SyncAsync(), limit.Token()))) {
        throw TimeoutError("The browser has not kept the files in time.");
    }
}

}  // namespace Halcy::FileSystem

#pragma once

#include "Libraries/Halcy.FileSystem/StandardFileSystem.h"

namespace Halcy::FileSystem {

// The browser's storage. Without it, the files of a web page are gone when the page is closed.
class IIndexedDb {
public:
    virtual ~IIndexedDb() = default;
    // Ends when the browser has stored the files as they are now.
    virtual Task<> SyncAsync() = 0;
};

// Used where there is no browser, as files need no such storage there.
class StubIndexedDb : public IIndexedDb {
public:
    Task<> SyncAsync() override { return ReadyTask(); }
};

// Files of a web page. A change ends when the browser has stored it. If that fails or takes too long, the change fails
// too, but can be seen until the page is closed.
class WebFileSystem : public StandardFileSystem {
public:
    explicit WebFileSystem(Ref<IDelays> delays, Ref<IIndexedDb> database = std::make_shared<StubIndexedDb>(),
                           TimeSpan syncLimit = Seconds(3))
        : _delays(std::move(delays)), _database(std::move(database)), _syncLimit(syncLimit) {}

    Task<> WriteAllBytesAsync(Path path, std::string data, FileWriteMode mode = FileWriteMode::Create,
                              CancellationToken token = {}) override;
    Task<> CreateDirectoryAsync(Path path) override;
    Task<> DeleteFileAsync(Path path) override;
    Task<> MoveFileAsync(Path from, Path to) override;
    Task<> TruncateFileAsync(Path path, std::uint64_t size) override;

private:
    Task<> KeepAsync(Task<> change);

    Ref<IDelays> _delays;
    Ref<IIndexedDb> _database;
    TimeSpan _syncLimit;
};

}  // namespace Halcy::FileSystem

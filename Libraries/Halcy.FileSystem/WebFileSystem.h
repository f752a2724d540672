#pragma once

#include "Libraries/Halcy.FileSystem/StandardFileSystem.h"

namespace Halcy::FileSystem {

// Where a browser keeps the files of a page, which otherwise end with it.
class IIndexedDb {
public:
    virtual ~IIndexedDb() = default;
    // Ends when the files as they are now will last.
    virtual Task<> SyncAsync() = 0;
};

// Without a browser the files last by themselves.
class StubIndexedDb : public IIndexedDb {
public:
    Task<> SyncAsync() override { return ReadyTask(); }
};

// The files of a page in a browser. A change ends when the browser has kept it. If that fails or takes too long, the
// change fails too, but stays made for as long as the page lives.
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

#pragma once

#include "Libraries/Halcy.FileSystem/IFileSystem.h"
#include "Libraries/Halcy.PersistentStorage/IPersistentStorage.h"

namespace Halcy::PersistentStorage {

// Keeps each record in a file named like its key, in an existing folder. A key may have a "/"; then the folder below
// has to exist, too. Other code deletes such files by their names, so the names must not change.
class PersistentStorage : public Object, public IPersistentStorage {
public:
    PersistentStorage(FileSystem::Path folder, Ref<FileSystem::IFileSystem> files)
        : _folder(std::move(folder)), _files(std::move(files)) {}

    Task<bool> RemoveDataAsync(std::string key) override;

protected:
    Task<> WriteAsync(std::string key, std::string text, CancellationToken token) override;
    std::optional<std::string> Read(const std::string& key) override;

private:
    FileSystem::Path _folder;
    Ref<FileSystem::IFileSystem> _files;
};

}  // namespace Halcy::PersistentStorage

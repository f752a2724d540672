#pragma once

#include "Libraries/Halcy.FileSystem/IFileSystem.h"
#include "Libraries/Halcy.PersistentStorage/IPersistentStorage.h"

namespace Halcy::PersistentStorage {

// A file a key, named like it, in one folder that exists. A key with "/" lies in a folder below, which has to exist
// too. Others delete such files by name, so the naming stays.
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

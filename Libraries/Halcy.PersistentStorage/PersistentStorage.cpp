/*
 * Maps each key to a path in the folder and leaves the reading and writing to the file system.
 * Each method goes through Files::Inside first, which throws an ArgumentError for a key that leads
 * outside.
 */
#include "Libraries/Halcy.PersistentStorage/PersistentStorage.h"

namespace Halcy::PersistentStorage {

Task<bool> PersistentStorage::RemoveDataAsync(std::string key) {
    const auto path = Files::Inside(_folder, key);
    // Asked before the deletion, because the result tells whether there was a record.
    const bool exists = _files->FileExists(path);
    if (exists) {
        co_await _files->DeleteFileAsync(path);
    }
    co_return exists;
}

Task<> PersistentStorage::WriteAsync(std::string key, std::string text, CancellationToken token) {
    co_await _files->WriteAllBytesAsync(Files::Inside(_folder, key), std::move(text), FileSystem::FileWriteMode::Create,
                                        std::move(token));
}

std::optional<std::string> PersistentStorage::Read(const std::string& key) {
    const auto path = Files::Inside(_folder, key);
    // An empty file gives an empty text, not nullopt, so RestoreData reports it as damaged instead
    // of absent.
    return _files->FileExists(path) ? std::optional(_files->ReadAllBytes(path)) : std::nullopt;
}

}  // namespace Halcy::PersistentStorage

#pragma once

#include "Kavo/Core/Storage/IKeyValueStorage.h"

namespace Kavo::Core {

class IDatabase;

// Brings the state files of earlier versions of the game into the store, once. A file that can't be read is reported
// and tried again at the next start; by then the game has gone on, so no key that the store holds is overwritten.
class JsonStateMigrator {
public:
    JsonStateMigrator(IDatabase& database, IKeyValueStorage& storage) : _database(database), _storage(storage) {}

    void Migrate(const std::filesystem::path& folder);

private:
    void Record(const std::vector<std::string>& names);
    bool TryImportFile(const std::filesystem::path& file);
    void Import(std::string_view key, const JsonValue& value);

    IDatabase& _database;
    IKeyValueStorage& _storage;
};

}  // namespace Kavo::Core

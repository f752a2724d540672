#pragma once

#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Storage/StorageLock.h"

namespace Kavo::Core {

// The database of the store in one SQLite file, with its log and index beside it. A damaged file is moved aside as
// "….corrupt-" and the time, and a new one begins.
class SqliteDatabase : public Object, public IDatabase {
public:
    explicit SqliteDatabase(std::filesystem::path path);
    ~SqliteDatabase() override;

    bool IsOpen() const override;
    void Open() override;
    void Close() override;
    void Recover(const std::exception_ptr& damage) override;
    TextMap ReadAll() override;
    std::optional<std::string> GetMeta(std::string_view name) override;
    TextMap ReadMetaByPrefix(std::string_view prefix) override;
    std::unique_ptr<IDatabaseTransaction> BeginTransaction() override;
    void Dispose() override { Close(); }

private:
    class Transaction;
    struct Connection;

    Connection& Opened() const;

    mutable std::recursive_mutex _mutex;
    std::filesystem::path _path;
    std::unique_ptr<Connection> _connection;
    Transaction* _openTransaction = nullptr;
};

}  // namespace Kavo::Core

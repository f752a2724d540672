#pragma once

#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Storage/StorageLock.h"

namespace Kavo::Core {

// The database of the store in a browser. A transaction's changes wait in memory and are seen when it commits. A
// browser keeps no damaged database aside: it is reset.
class IndexDbDatabase : public Object, public IDatabase {
public:
    explicit IndexDbDatabase(std::string name) : _name(std::move(name)) {}

    bool IsOpen() const override;
    void Open() override;
    void Close() override;
    void Recover(const std::exception_ptr& damage) override;
    TextMap ReadAll() override;
    std::optional<std::string> GetMeta(std::string_view name) override;
    TextMap ReadMetaByPrefix(std::string_view prefix) override;
    // The transaction's first change fails while another object writes to the same database.
    std::unique_ptr<IDatabaseTransaction> BeginTransaction() override;
    void Dispose() override { Close(); }

private:
    class Transaction;

    void Connect();
    // Returns the database's name; throws when the database is closed.
    const std::string& Opened() const;

    mutable std::recursive_mutex _mutex;
    std::string _name;
    Transaction* _openTransaction = nullptr;
    bool _isOpen = false;
};

}  // namespace Kavo::Core

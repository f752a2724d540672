/*
 * Implements the store's database on top of IndexDbNative. A transaction gathers its changes in
 * memory and passes them on in one call when it commits; until then, ReadAll() and GetMeta() don't
 * show them. _mutex guards _isOpen and _openTransaction, and a transaction holds it for its whole
 * life. Methods that hold it call others that take it again, so it has to let the same thread in
 * repeatedly. Open() has to come first, or Opened() throws.
 */
#include "Kavo/Core/Storage/IndexDB/IndexDbDatabase.h"

#include "Kavo/Core/Storage/IndexDB/IndexDbNative.h"

namespace Kavo::Core {

static constexpr std::string_view SchemaVersionName = "schema_version";

static void ReportOpenFailed() {
    StorageLock::Report(Errors::Infrastructure::StateStore::OpenFailedError, "IndexedDB database cannot be opened",
                        std::current_exception());
}

class IndexDbDatabase::Transaction : public IDatabaseTransaction {
public:
    explicit Transaction(Ref<IndexDbDatabase> database) : _database(std::move(database)), _lock(_database->_mutex) {
        // The lock above holds back other threads, but not a second transaction on this one. The
        // throw leaves the open transaction as it was, since the destructor doesn't run for an
        // object whose constructor failed.
        if (_database->_openTransaction) {
            throw InvalidOperationError("An IndexedDB transaction is already open");
        }
        _database->Opened();
        _database->_openTransaction = this;
    }
    ~Transaction() override { End(); }

    void Set(std::string_view key, std::string_view value) override { Change(_entries, key, std::string(value)); }
    void Delete(std::string_view key) override { Change(_entries, key, std::nullopt); }
    void DeleteByPrefix(std::string_view prefix) override {
        // Takes two passes: this one marks the stored keys, the next one those that were set in
        // this transaction and aren't stored yet. With "a/x" stored and "a/y" just set, the prefix
        // "a/" needs both.
        for (const auto& [key, value] : _database->ReadAll()) {
            if (key.starts_with(prefix)) {
                Delete(key);
            }
        }
        for (auto& [key, value] : _entries) {
            if (key.starts_with(prefix)) {
                value = std::nullopt;
            }
        }
    }
    void SetMeta(std::string_view name, std::string_view value) override { Change(_meta, name, std::string(value)); }

    void Commit() override {
        // Does nothing after a first commit, or once Close() has cut the transaction off.
        if (IsOpen()) {
            // If this throws, End() is left to the destructor, which releases the write lock.
            IndexDbNative::Commit(_database->_name, _database.get(), _entries, _meta);
            End();
        }
    }

private:
    // False once the transaction has ended, or the database was closed meanwhile.
    bool IsOpen() const { return _database->_openTransaction == this; }

    void Change(IndexDbNative::Changes& changes, std::string_view name, std::optional<std::string> text) {
        // Asked for with a change, not at the start, so a transaction that changes nothing doesn't
        // take the write lock. Opened() throws first if the database was closed meanwhile.
        IndexDbNative::AcquireWriteLock(_database->Opened(), _database.get());
        // The last change to a name wins, and an empty optional stands for a deletion.
        changes.insert_or_assign(std::string(name), std::move(text));
    }

    void End() {
        if (IsOpen()) {
            _database->_openTransaction = nullptr;
            IndexDbNative::ReleaseWriteLock(_database->_name, _database.get());
        }
    }

    // Declared before _lock, which holds a mutex inside the database: members are destroyed in
    // reverse order, so the lock is released while the database is still there.
    Ref<IndexDbDatabase> _database;
    StorageLock _lock;
    IndexDbNative::Changes _entries;
    IndexDbNative::Changes _meta;
};

const std::string& IndexDbDatabase::Opened() const {
    if (!_isOpen) {
        throw InvalidOperationError("The IndexedDB database is not open");
    }
    return _name;
}

bool IndexDbDatabase::IsOpen() const {
    const StorageLock lock(_mutex);
    return _isOpen;
}

void IndexDbDatabase::Connect() {
    IndexDbNative::Open(_name);
    if (!IndexDbNative::ReadMeta(_name).contains(SchemaVersionName)) {
        IndexDbNative::Commit(_name, this, {}, {{std::string(SchemaVersionName), "1"}});
    }
    // Set last, so a failure above leaves the database closed.
    _isOpen = true;
}

void IndexDbDatabase::Open() {
    const StorageLock lock(_mutex);
    if (_isOpen) {
        return;
    }
    try {
        Connect();
    } catch (const IndexDbException& error) {
        if (!error.IsCorrupt()) {
            ReportOpenFailed();
            throw;
        }
        Recover(std::current_exception());
    }
}

void IndexDbDatabase::Recover(const std::exception_ptr& damage) {
    const StorageLock lock(_mutex);
    // Also cuts off a transaction that is open, whose Commit() then writes nothing into the new
    // database.
    Close();
    IndexDbNative::Delete(_name);
    // Reported before the new attempt, so the damage is known even if Connect() fails as well.
    StorageLock::Report(Errors::Infrastructure::StateStore::CorruptDatabaseError,
                        "IndexedDB database '" + _name + "' is corrupt and was reset", damage);
    try {
        Connect();
    } catch (const IndexDbException&) {
        ReportOpenFailed();
        throw;
    }
}

void IndexDbDatabase::Close() {
    const StorageLock lock(_mutex);
    _openTransaction = nullptr;
    _isOpen = false;
    IndexDbNative::ReleaseWriteLock(_name, this);
}

TextMap IndexDbDatabase::ReadAll() {
    const StorageLock lock(_mutex);
    return IndexDbNative::ReadEntries(Opened());
}

std::optional<std::string> IndexDbDatabase::GetMeta(std::string_view name) {
    const StorageLock lock(_mutex);
    const auto meta = IndexDbNative::ReadMeta(Opened());
    const auto found = meta.find(name);
    return found == meta.end() ? std::nullopt : std::optional(found->second);
}

TextMap IndexDbDatabase::ReadMetaByPrefix(std::string_view prefix) {
    const StorageLock lock(_mutex);
    auto meta = IndexDbNative::ReadMeta(Opened());
    std::erase_if(meta, [&](const auto& record) { return !record.first.starts_with(prefix); });
    return meta;
}

// Waits in the constructor while another thread's transaction exists. The transaction holds a
// reference that keeps the database alive.
std::unique_ptr<IDatabaseTransaction> IndexDbDatabase::BeginTransaction() {
    return std::make_unique<Transaction>(Self(this));
}

}  // namespace Kavo::Core

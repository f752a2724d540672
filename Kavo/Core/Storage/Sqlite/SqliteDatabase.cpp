#include "Kavo/Core/Storage/Sqlite/SqliteDatabase.h"

#include <sqlite3.h>

#include <unistd.h>

#include "Base/Files.h"
#include "Kavo/Core/Storage/Sqlite/SqliteConnection.h"

namespace Kavo::Core {

namespace {

constexpr std::string_view SchemaVersionName = "schema_version";

// Alone, SQLite keeps the index of its log in memory, and needs no file for that.
enum class Sharing { WithOthers, Alone };

// A connection to a file that has the tables.
struct Schema : SqliteConnection {
    Schema(const std::filesystem::path& path, Sharing sharing) : SqliteConnection(path) {
        if (sharing == Sharing::Alone) {
            Execute("PRAGMA locking_mode=EXCLUSIVE");
        }
        Execute(
            "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; PRAGMA foreign_keys=OFF; PRAGMA temp_store=MEMORY");
        Execute("CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value BLOB NOT NULL) WITHOUT ROWID");
        Execute("CREATE TABLE IF NOT EXISTS meta (name TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID");
        // One wrong byte can mark the file as read-only: SQLite reads on, and never writes again.
        if (sqlite3_db_readonly(Handle(), "main") == 1 && ::access(path.c_str(), W_OK) == 0) {
            throw SqliteException(SQLITE_CORRUPT, "the file claims to be read-only");
        }
    }
};

// Reads rows of a name and a text, which come sorted: their table is its own index. SQLite reads on over some damage,
// but if they are out of order, it no longer finds a row by its name, and would keep a second one beside it.
TextMap ReadRows(SqliteStatement& select) {
    TextMap rows;
    select.ForEachRow([&] {
        const auto name = select.Column(0);
        if (!rows.empty() && name <= rows.rbegin()->first) {
            throw SqliteException(SQLITE_CORRUPT, "the rows are out of order");
        }
        rows.emplace_hint(rows.end(), name, select.Column(1));
    });
    return rows;
}

std::filesystem::path WithSuffix(std::filesystem::path path, std::string_view suffix) {
    path += suffix;
    return path;
}

}  // namespace

// Whether a folder, or a file that we may not touch, stands in the place of one of the database's files. It would stay
// there.
static bool IsBlocked(const std::filesystem::path& path) {
    return std::ranges::any_of(std::array{"", "-wal", "-shm"}, [&](const char* suffix) {
        const auto file = WithSuffix(path, suffix);
        return Files::Exists(file) &&
               (std::filesystem::is_directory(file) || (::access(file.c_str(), R_OK | W_OK) != 0 && errno == EACCES));
    });
}

static void ReportOpenFailed() {
    StorageLock::Report(Errors::Infrastructure::StateStore::OpenFailedError, "SQLite database cannot be opened",
                        std::current_exception());
}

struct SqliteDatabase::Connection {
    explicit Connection(const std::filesystem::path& path, Sharing sharing = Sharing::WithOthers)
        : Database(path, sharing) {
        if (!Meta(SchemaVersionName)) {
            UpsertMeta.BindText(1, SchemaVersionName).BindText(2, "1").Run();
        }
    }

    std::optional<std::string> Meta(std::string_view name) {
        std::optional<std::string> value;
        SelectMeta.BindText(1, name).ForEachRow([&] { value.emplace(SelectMeta.Column(0)); });
        return value;
    }

    Schema Database;
    SqliteStatement UpsertEntry{Database,
                                "INSERT INTO entries(key, value) VALUES(?1, ?2) "
                                "ON CONFLICT(key) DO UPDATE SET value = excluded.value"};
    SqliteStatement DeleteEntry{Database, "DELETE FROM entries WHERE key = ?1"};
    SqliteStatement DeleteEntriesByPrefix{Database, "DELETE FROM entries WHERE substr(key, 1, length(?1)) = ?1"};
    SqliteStatement UpsertMeta{Database,
                               "INSERT INTO meta(name, value) VALUES(?1, ?2) "
                               "ON CONFLICT(name) DO UPDATE SET value = excluded.value"};
    SqliteStatement SelectMeta{Database, "SELECT value FROM meta WHERE name = ?1"};
    SqliteStatement Begin{Database, "BEGIN"};
    SqliteStatement Commit{Database, "COMMIT"};
};

class SqliteDatabase::Transaction : public IDatabaseTransaction {
public:
    explicit Transaction(Ref<SqliteDatabase> database) : _database(std::move(database)), _lock(_database->_mutex) {
        if (_database->_openTransaction) {
            throw InvalidOperationError("A SQLite transaction is already open");
        }
        _database->Opened().Begin.Run();
        _database->_openTransaction = this;
    }
    ~Transaction() override {
        RunReporting([this] { RollBack(); });
    }

    void Set(std::string_view key, std::string_view value) override {
        _database->Opened().UpsertEntry.BindText(1, key).BindBlob(2, value).Run();
    }
    void Delete(std::string_view key) override { _database->Opened().DeleteEntry.BindText(1, key).Run(); }
    void DeleteByPrefix(std::string_view prefix) override {
        _database->Opened().DeleteEntriesByPrefix.BindText(1, prefix).Run();
    }
    void SetMeta(std::string_view name, std::string_view value) override {
        _database->Opened().UpsertMeta.BindText(1, name).BindText(2, value).Run();
    }

    void Commit() override {
        if (!IsOpen()) {
            return;
        }
        try {
            _database->Opened().Commit.Run();
            _database->_openTransaction = nullptr;
        } catch (...) {
            RollBack();
            throw;
        }
    }

private:
    // False once the transaction has ended, or the database was closed meanwhile.
    bool IsOpen() const { return _database->_openTransaction == this; }

    void RollBack() {
        if (!IsOpen()) {
            return;
        }
        _database->_openTransaction = nullptr;
        auto& database = _database->Opened().Database;
        // Some errors have rolled the transaction back already.
        if (database.IsInTransaction()) {
            database.Execute("ROLLBACK");
        }
    }

    Ref<SqliteDatabase> _database;
    StorageLock _lock;
};

SqliteDatabase::SqliteDatabase(std::filesystem::path path) : _path(std::move(path)) {}

SqliteDatabase::~SqliteDatabase() = default;

SqliteDatabase::Connection& SqliteDatabase::Opened() const {
    if (!_connection) {
        throw InvalidOperationError("The SQLite database is not open");
    }
    return *_connection;
}

bool SqliteDatabase::IsOpen() const {
    const StorageLock lock(_mutex);
    return _connection != nullptr;
}

void SqliteDatabase::Open() {
    const StorageLock lock(_mutex);
    if (_connection) {
        return;
    }
    Files::CreateFolder(_path.parent_path());
    if (IsBlocked(_path)) {
        Recover(std::make_exception_ptr(SqliteException(SQLITE_CANTOPEN, "something else stands in its place")));
        return;
    }
    try {
        try {
            _connection = std::make_unique<Connection>(_path);
        } catch (const SqliteException& error) {
            if (!error.IsOfDisk()) {
                throw;
            }
            // A full disk has no room for the index, but what is stored can still be read.
            _connection = std::make_unique<Connection>(_path, Sharing::Alone);
        }
    } catch (const SqliteException& error) {
        if (!error.IsCorrupt()) {
            ReportOpenFailed();
            throw;
        }
        Recover(std::current_exception());
    }
}

void SqliteDatabase::Recover(const std::exception_ptr& damage) {
    const StorageLock lock(_mutex);
    Close();
    const auto aside = Files::MoveAside(_path);
    // The newest changes may stand only in the log; under this name it stays a part of the copy.
    if (const auto log = WithSuffix(_path, "-wal"); Files::Exists(log)) {
        Files::Move(log, WithSuffix(aside, "-wal"));
    }
    Files::DeleteFolder(WithSuffix(_path, "-shm"));  // deletes a file, too
    StorageLock::Report(Errors::Infrastructure::StateStore::CorruptDatabaseError,
                        "SQLite database is corrupt and was moved to " + aside.string(), damage);
    try {
        _connection = std::make_unique<Connection>(_path);
    } catch (const SqliteException&) {
        ReportOpenFailed();
        throw;
    }
}

void SqliteDatabase::Close() {
    const StorageLock lock(_mutex);
    _openTransaction = nullptr;
    _connection = nullptr;
}

TextMap SqliteDatabase::ReadAll() {
    const StorageLock lock(_mutex);
    SqliteStatement select(Opened().Database, "SELECT key, value FROM entries");
    return ReadRows(select);
}

std::optional<std::string> SqliteDatabase::GetMeta(std::string_view name) {
    const StorageLock lock(_mutex);
    return Opened().Meta(name);
}

TextMap SqliteDatabase::ReadMetaByPrefix(std::string_view prefix) {
    const StorageLock lock(_mutex);
    SqliteStatement select(Opened().Database, "SELECT name, value FROM meta WHERE substr(name, 1, length(?1)) = ?1");
    return ReadRows(select.BindText(1, prefix));
}

std::unique_ptr<IDatabaseTransaction> SqliteDatabase::BeginTransaction() {
    return std::make_unique<Transaction>(Self(this));
}

}  // namespace Kavo::Core

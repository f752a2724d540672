/*
 * Times two jobs, committing ten keys and loading a filled database, once through KeyValueStorage
 * and once through plain SQLite calls on tables with the same kind of rows. The distance between
 * the two results is what the store adds. Each commit benchmark works in a folder of its own and
 * makes every pass write new values, while the loading benchmarks get a freshly filled file from
 * their fixture and open and close it in each pass. Everything that uses a file has to be closed
 * before its Folder goes, so the Folder is declared first.
 */
#include <benchmark/benchmark.h>
#include <sqlite3.h>

#include "Base/Random.h"
#include "Base/SystemClock.h"
#include "Kavo/Core/Storage/KeyValueStorage.h"
#include "Kavo/Core/Storage/Sqlite/SqliteDatabase.h"

// The store beside the same rows written and read with SQLite itself.
namespace Kavo::Core {
namespace {

// The name holds the process id, so two processes don't meet in one folder. Within a process there
// must be one Folder at a time: a second would get the same path, and the first to end would
// delete the files of both.
class Folder {
public:
    Folder() : Path(std::filesystem::temp_directory_path() / ("kavo-" + std::to_string(::getpid()))) {
        std::filesystem::create_directory(Path);
    }
    ~Folder() { std::filesystem::remove_all(Path); }
    const std::filesystem::path Path;
};

// SQLite as it is used without any of our code.
class Direct {
public:
    explicit Direct(const std::filesystem::path& file) {
        sqlite3_open_v2(file.c_str(), &_database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
        // With a write-ahead log and synchronous=NORMAL a commit appends to the log without
        // waiting for the disk each time, so the loops measure the work on the rows more than the
        // flushes.
        sqlite3_exec(_database,
                     "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL; PRAGMA foreign_keys=OFF; "
                     "PRAGMA temp_store=MEMORY; "
                     "CREATE TABLE IF NOT EXISTS entries (key TEXT PRIMARY KEY, value BLOB NOT NULL) WITHOUT ROWID; "
                     "CREATE TABLE IF NOT EXISTS meta (name TEXT PRIMARY KEY, value TEXT NOT NULL) WITHOUT ROWID",
                     nullptr, nullptr, nullptr);
    }
    ~Direct() {
        // Statements go before the connection, as sqlite3_close_v2 leaves a connection open while
        // any of its statements exists.
        for (auto* statement : _statements) {
            sqlite3_finalize(statement);
        }
        sqlite3_close_v2(_database);
    }

    sqlite3_stmt* Prepare(const char* sql) {
        // The new slot starts as null and SQLite writes the handle right into it. Callers get a
        // copy of the handle, so growth of the vector doesn't disturb them, but it is valid no
        // longer than this object.
        sqlite3_prepare_v2(_database, sql, -1, &_statements.emplace_back(), nullptr);
        return _statements.back();
    }
    // Without a name nothing is bound, which is how BEGIN and COMMIT are run. SQLITE_STATIC means
    // that SQLite doesn't copy the bytes, so they must live until the step is done. Temporaries
    // such as `partition + key` do, as they last until the end of the calling expression.
    static void Run(sqlite3_stmt* statement, std::string_view name = {}, std::string_view value = {}) {
        if (!name.empty()) {
            sqlite3_bind_text(statement, 1, name.data(), static_cast<int>(name.size()), SQLITE_STATIC);
            sqlite3_bind_blob(statement, 2, value.data(), static_cast<int>(value.size()), SQLITE_STATIC);
        }
        sqlite3_step(statement);
        // The reset makes the statement ready for its next run. Old bindings stay, and the next
        // call replaces both.
        sqlite3_reset(statement);
    }

private:
    sqlite3* _database = nullptr;
    std::vector<sqlite3_stmt*> _statements;
};

// The number makes each pass store another text: 7 gives {"level":7,"isClaimed":false, and so on.
std::string ValueOf(std::int64_t number) {
    return "{\"level\":" + std::to_string(number) + ",\"isClaimed\":false,\"name\":\"A value of common length\"}";
}

Ref<KeyValueStorage> Open(const std::filesystem::path& file) {
    return Make<KeyValueStorage>(Make<SqliteDatabase>(file), Make<SystemClock>());
}

// The keys begin with a slash, so a partition can be put right before them: "local" gives
// "local/events/some-event/0".
const std::vector<std::string> TenKeys = [] {
    std::vector<std::string> keys;
    for (int i = 0; i < 10; i++) {
        keys.push_back("/events/some-event/" + std::to_string(i));
    }
    return keys;
}();

void CommitTenKeys(benchmark::State& state, const std::string& partition) {
    const Folder folder;
    const auto storage = Open(folder.Path / "state.db");
    std::int64_t number = 0;
    for (auto _ : state) {
        // A new number for each transaction, so that no value equals the one already stored.
        number++;
        auto transaction = storage->BeginTransaction();
        for (const auto& key : TenKeys) {
            storage->SetJson(partition + key, ValueOf(number));
        }
        transaction.Commit();
    }
    storage->Close();
}

// With isVersioned each transaction also writes two rows to meta, one short and one of 7,300
// bytes.
void CommitTenKeysDirectly(benchmark::State& state, const std::string& partition, bool isVersioned) {
    const Folder folder;
    Direct database(folder.Path / "state.db");
    auto* const begin = database.Prepare("BEGIN");
    auto* const commit = database.Prepare("COMMIT");
    auto* const upsertEntry = database.Prepare(
        "INSERT INTO entries(key, value) VALUES(?1, ?2) ON CONFLICT(key) DO UPDATE SET value = excluded.value");
    auto* const upsertMeta = database.Prepare(
        "INSERT INTO meta(name, value) VALUES(?1, ?2) ON CONFLICT(name) DO UPDATE SET value = excluded.value");
    // A log of a hundred transactions, one more of them each time: SQLite does not write pages that stay the same.
    constexpr std::size_t entryLength = 73;
    std::string logs;
    // Filled before the timed loop, one letter at a time, up to exactly 73,000 bytes.
    for (Random random; logs.size() < 1000 * entryLength;) {
        logs += static_cast<char>('a' + random.Next(26));
    }
    std::int64_t number = 0;
    for (auto _ : state) {
        number++;
        Direct::Run(begin);
        for (const auto& key : TenKeys) {
            Direct::Run(upsertEntry, partition + key, ValueOf(number));
        }
        if (isVersioned) {
            Direct::Run(upsertMeta, "version/" + partition, "1767600000000:" + std::to_string(number) + ":0:0");
            // The window moves on by one entry of 73 bytes per pass and starts again at 0 when
            // number reaches 900. The last start is 899 * 73 = 65,627, and 7,300 bytes from there
            // end at 72,927, inside the text. The view saves a copy of the window.
            Direct::Run(upsertMeta, "transactions/" + partition,
                        std::string_view(logs).substr(number % 900 * entryLength, 100 * entryLength));
        }
        Direct::Run(commit);
    }
}

// Each direct run stands before the run of the store that it is compared with. The direct code
// must be told to write the meta rows, while the store gets nothing but the name of the partition.
BENCHMARK_CAPTURE(CommitTenKeysDirectly, local, "local", false);
BENCHMARK_CAPTURE(CommitTenKeys, local, "local");
BENCHMARK_CAPTURE(CommitTenKeysDirectly, versioned, "saga", true);
BENCHMARK_CAPTURE(CommitTenKeys, versioned, "saga");

// 10,000 keys in 20 partitions.
class Loading : public benchmark::Fixture {
public:
    void SetUp(benchmark::State&) override {
        // The library calls this outside the timed loop, and again for each run of a benchmark, so
        // every run starts with a new folder and file.
        _folder.emplace();
        const auto storage = Open(File());
        for (int partition = 0; partition < 20; partition++) {
            auto transaction = storage->BeginTransaction();
            for (int i = 0; i < 500; i++) {
                storage->SetJson("partition-" + std::to_string(partition) + "/event/" + std::to_string(i), ValueOf(i));
            }
            transaction.Commit();
        }
        // Closed here, so that each timed pass does the opening itself.
        storage->Close();
    }
    void TearDown(benchmark::State&) override { _folder.reset(); }

protected:
    // Valid between SetUp and TearDown, when the folder exists.
    std::filesystem::path File() const { return _folder->Path / "state.db"; }

private:
    std::optional<Folder> _folder;
};

BENCHMARK_F(Loading, Directly)(benchmark::State& state) {
    for (auto _ : state) {
        Direct database(File());
        std::vector<std::pair<std::string, std::string>> rows;
        for (const auto* sql : {"SELECT key, value FROM entries", "SELECT name, value FROM meta"}) {
            auto* const select = database.Prepare(sql);
            // Copies the column into a string, as SQLite's pointer ends with the next step. The
            // length is asked for after the blob, so it belongs to the form the bytes were fetched
            // in.
            const auto column = [select](int index) {
                const auto* bytes = static_cast<const char*>(sqlite3_column_blob(select, index));
                return std::string(bytes, sqlite3_column_bytes(select, index));
            };
            while (sqlite3_step(select) == SQLITE_ROW) {
                rows.emplace_back(column(0), column(1));
            }
        }
        benchmark::DoNotOptimize(rows);
    }
}

BENCHMARK_F(Loading, ByTheStore)(benchmark::State& state) {
    for (auto _ : state) {
        const auto storage = Open(File());
        // The store opens its database at the first use, so one key is read to make the loading
        // happen within the timed pass.
        benchmark::DoNotOptimize(storage->TryGetJson("partition-7/event/7"));
        storage->Close();
    }
}

}  // namespace
}  // namespace Kavo::Core

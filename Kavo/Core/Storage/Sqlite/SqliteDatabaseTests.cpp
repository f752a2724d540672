/*
 * Runs the SQLite database on real files: what it keeps over closing and opening, how transactions
 * exclude each other, and how Open copes with files that are damaged, blocked or on a full disk.
 * The fixture leaves the database closed, so each test opens it when its files are prepared. The
 * captured log tells whether the database began anew, since each recovery reports one error.
 */
#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>

#include "Base/Files.h"
#include "Kavo/Core/Storage/Sqlite/SqliteConnection.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;
using testing::SizeIs;
using testing::StartsWith;

// No file of this process can grow while this object lives.
class FullDisk {
public:
    // Lowers only the soft limit: without privileges, a process can't raise its hard limit again.
    FullDisk() {
        ::getrlimit(RLIMIT_FSIZE, &_before);
        const rlimit none{0, _before.rlim_max};
        ::setrlimit(RLIMIT_FSIZE, &none);
    }
    // The limit goes first. In the other order, a write between the two calls could still end the
    // process.
    ~FullDisk() {
        ::setrlimit(RLIMIT_FSIZE, &_before);
        ::signal(SIGXFSZ, _handler);
    }
    FullDisk(const FullDisk&) = delete;

private:
    rlimit _before{};
    // By default this signal ends the process; ignored, it lets the write fail with an error
    // instead. As a member's initializer, this runs before the constructor lowers the limit.
    const sighandler_t _handler = ::signal(SIGXFSZ, SIG_IGN);
};

class SqliteDatabaseTests : public testing::Test {
protected:
    void Write(const std::function<void(IDatabaseTransaction&)>& write) {
        const auto transaction = _database->BeginTransaction();
        write(*transaction);
        transaction->Commit();
    }

    Annalo::CapturedLog _log;
    const TestFolder _folder;
    const std::filesystem::path _file = _folder.Path / "Data" / "state.db";
    const Ref<SqliteDatabase> _database = Make<SqliteDatabase>(_file);
};

TEST_F(SqliteDatabaseTests, KeepsWhatWasCommitted) {
    EXPECT_THROW(_database->ReadAll(), InvalidOperationError);
    _database->Open();
    _database->Open();
    Write([](IDatabaseTransaction& transaction) {
        transaction.Set("b", "");
        transaction.Set("a", "old");
        // The prefix "ä/" has two characters but three bytes. It has to match this key and spare
        // "ä2".
        transaction.Set("ä/1", "1");
        transaction.Set("ä2", "2");
        transaction.SetMeta("version/ä", "1:1:0:0");
        transaction.SetMeta("versions", "");
    });
    Write([](IDatabaseTransaction& transaction) {
        transaction.Set("a", std::string("a\0b", 3));
        transaction.DeleteByPrefix("ä/");
        transaction.Delete("nothing");
    });
    // The temporary object dies at the end of this statement, and its destructor rolls back.
    _database->BeginTransaction()->Delete("a");  // not committed

    _database->Close();
    _database->Close();
    EXPECT_FALSE(_database->IsOpen());
    _database->Open();
    EXPECT_THAT(_database->ReadAll(), ElementsAre(Pair("a", std::string("a\0b", 3)), Pair("b", ""), Pair("ä2", "2")));
    EXPECT_THAT(_database->ReadMetaByPrefix("version/"), ElementsAre(Pair("version/ä", "1:1:0:0")));
    EXPECT_EQ(_database->GetMeta("schema_version"), "1");
    EXPECT_EQ(_database->GetMeta("version/"), std::nullopt);
}

TEST_F(SqliteDatabaseTests, HasOneTransactionAtATime) {
    _database->Open();
    auto transaction = _database->BeginTransaction();
    // The mutex is recursive and lets this thread in again, so it is the check for an open
    // transaction that throws.
    EXPECT_THROW(_database->BeginTransaction(), InvalidOperationError);
    transaction->Set("a", "1");
    std::thread other([this] { Write([](IDatabaseTransaction& second) { second.Set("b", "2"); }); });
    transaction->Commit();
    transaction->Commit();
    // Committing doesn't release the lock, only the destructor does. Without this, the other
    // thread would wait forever, and so would join.
    transaction = nullptr;
    other.join();
    EXPECT_THAT(_database->ReadAll(), SizeIs(2));

    transaction = _database->BeginTransaction();
    transaction->Delete("a");
    _database->Close();
    EXPECT_THROW(transaction->Delete("b"), InvalidOperationError);
    // Closing has ended the transaction, so this does nothing, and "a" is still there afterwards.
    transaction->Commit();
    _database->Open();
    EXPECT_THAT(_database->ReadAll(), SizeIs(2));
}

TEST_F(SqliteDatabaseTests, WaitsForAnotherProcess) {
    _database->Open();
    SqliteConnection other(_file);
    // Takes the write lock at once, where a plain BEGIN would wait for the first write. The 30 ms
    // are well within the connection's busy timeout of 1000 ms.
    other.Execute("BEGIN IMMEDIATE");
    std::thread ending([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
        other.Execute("ROLLBACK");
    });
    EXPECT_NO_THROW(Write([](IDatabaseTransaction& transaction) { transaction.Set("a", "1"); }));
    ending.join();
}

TEST_F(SqliteDatabaseTests, MovesADamagedFileAside) {
    Files::CreateFolder(_file.parent_path());
    for (const char* content : {"This was never a database, whatever its name says.", "Nor was this."}) {
        _database->Close();
        Files::Delete(_file);
        Files::Write(_file, content);
        // An index left beside the damaged file must not be taken for the new one's.
        Files::Write(_file.string() + "-shm", "index");
        _database->Open();
        EXPECT_THAT(_database->ReadAll(), IsEmpty());
        EXPECT_THAT(_log.Lines().back(), StartsWith("ERROR|ErrorHandler|SQLite database is corrupt and was moved to " +
                                                    _file.string() + ".corrupt-20"));
        EXPECT_THAT(_log.Lines().back(), HasSubstr("SqliteException : SQLite error 26: "));
    }
    const auto copies = Files::List(_file.parent_path(), "state.db.corrupt-??????????????");
    ASSERT_THAT(copies, SizeIs(2));
    EXPECT_EQ(Files::Read(copies[1]), "Nor was this.");
}

TEST_F(SqliteDatabaseTests, NoWrongByteShutsItForGood) {
    _database->Open();
    Write([](IDatabaseTransaction& transaction) { transaction.Set("a", "1"); });
    _database->Close();
    const auto sound = Files::Read(_file);
    // The marks of the format, of its version for writing and for its tables, and the name of a column.
    for (const std::size_t position : {std::size_t(0), std::size_t(18), std::size_t(47), sound.find("key TEXT")}) {
        SCOPED_TRACE(position);
        auto damaged = sound;
        // Flips one bit. In "key TEXT" the k becomes a c, so the prepared statements find no
        // column "key" and fail with an SQL logic error, which IsCorrupt counts as damage.
        damaged[position] ^= 8;
        Files::Write(_file, damaged);
        _database->Open();
        Write([](IDatabaseTransaction& transaction) { transaction.Set("b", "2"); });
        EXPECT_THAT(_database->ReadAll(), ElementsAre(Pair("b", "2")));
        _database->Close();
    }
    EXPECT_THAT(_log.Lines(), SizeIs(4));
}

TEST_F(SqliteDatabaseTests, CanBeReadWhileTheDiskIsFull) {
    _database->Open();
    Write([](IDatabaseTransaction& transaction) { transaction.Set("a", "1"); });
    _database->Close();
    {
        const FullDisk disk;
        // The index file can't grow, so Open tries again with the index in memory.
        _database->Open();
        EXPECT_THAT(_database->ReadAll(), ElementsAre(Pair("a", "1")));
        EXPECT_THROW(Write([](IDatabaseTransaction& transaction) { transaction.Set("b", "2"); }), SqliteException);
    }
    Write([](IDatabaseTransaction& transaction) { transaction.Set("b", "2"); });
    EXPECT_THAT(_database->ReadAll(), SizeIs(2));
    // A full disk is no damage: nothing was reported or moved aside.
    EXPECT_THAT(_log.Lines(), IsEmpty());
}

TEST_F(SqliteDatabaseTests, NothingInThePlaceOfItsFilesShutsItForGood) {
    for (const char* suffix : {"", "-wal", "-shm"}) {
        SCOPED_TRACE(suffix);
        Files::Delete(_file.string() + suffix);
        // Also makes the parent folder, which is still missing in the first round.
        std::filesystem::create_directories(_file.string() + suffix);
        _database->Open();
        Write([](IDatabaseTransaction& transaction) { transaction.Set("a", "1"); });
        EXPECT_THAT(_database->ReadAll(), ElementsAre(Pair("a", "1")));
        _database->Close();
    }
    EXPECT_THAT(_log.Lines(), SizeIs(3));
}

TEST_F(SqliteDatabaseTests, ReportsThatItCantOpen) {
    Files::CreateFolder(_file.parent_path());
    // The link leads into a missing folder, so SQLite can't create the file. That doesn't count as
    // corrupt, so Open reports it and throws instead of starting anew.
    std::filesystem::create_symlink("nowhere/state.db", _file);
    EXPECT_THROW(_database->Open(), SqliteException);
    EXPECT_FALSE(_database->IsOpen());
    EXPECT_THAT(_log.Lines(), ElementsAre("ERROR|ErrorHandler|SQLite database cannot be opened --> SqliteException : "
                                          "SQLite error 14: cannot open " +
                                          _file.string()));
    // An extended code holds the primary one in its low byte: 11 + 768 is 779, and 779 & 0xff is
    // 11 again.
    EXPECT_TRUE(SqliteException(11 | 3 << 8, "extended").IsCorrupt());
}

}  // namespace Kavo::Core

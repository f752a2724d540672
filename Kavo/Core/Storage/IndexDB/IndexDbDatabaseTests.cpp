/*
 * Runs two database objects on one name, so that what one commits can be read back through the
 * other. The cases cover commit and rollback, the single writer, a key-value store on top, and
 * errors at opening. The databases outlive each test within the process, so the fixture has to
 * delete "state" before a test begins.
 */
#include "Kavo/Core/Storage/IndexDB/IndexDbDatabase.h"

#include <gmock/gmock.h>

#include "Base/SystemClock.h"
#include "Kavo/Core/Storage/IndexDB/IndexDbNative.h"
#include "Kavo/Core/Storage/KeyValueStorage.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

class IndexDbDatabaseTests : public testing::Test {
protected:
    // Without this, a test would find the entries, or the open error, that the one before it left
    // behind.
    IndexDbDatabaseTests() { IndexDbNative::Delete("state"); }

    Annalo::CapturedLog _log;
    const Ref<IndexDbDatabase> _database = Make<IndexDbDatabase>("state");
    const Ref<IndexDbDatabase> _other = Make<IndexDbDatabase>("state");
};

TEST_F(IndexDbDatabaseTests, KeepsWhatWasCommitted) {
    EXPECT_THROW(_database->ReadAll(), InvalidOperationError);
    _database->Open();
    auto transaction = _database->BeginTransaction();
    EXPECT_THROW(_database->BeginTransaction(), InvalidOperationError);
    transaction->Set("room/1", "1");
    transaction->Set("wallet/coins", "5");
    transaction->SetMeta("version/wallet", "1:1:0:0");
    // Reading shows committed entries only, even to the object whose transaction is open.
    EXPECT_THAT(_database->ReadAll(), IsEmpty());
    transaction->Commit();
    transaction->Commit();
    transaction = nullptr;

    transaction = _database->BeginTransaction();
    transaction->Set("room/2", "2");
    // The prefix covers the stored room/1 and the pending room/2. room/3 is set afterwards, so it
    // survives.
    transaction->DeleteByPrefix("room/");
    transaction->Set("room/3", "3");
    transaction->Commit();
    transaction = nullptr;
    // The temporary transaction ends with this statement, so wallet/coins is still 5 below.
    _database->BeginTransaction()->Delete("wallet/coins");  // not committed
    _database->Close();

    _other->Open();
    EXPECT_THAT(_other->ReadAll(), ElementsAre(Pair("room/3", "3"), Pair("wallet/coins", "5")));
    EXPECT_THAT(_other->ReadMetaByPrefix("version/"), ElementsAre(Pair("version/wallet", "1:1:0:0")));
    EXPECT_EQ(_other->GetMeta("schema_version"), "1");
    EXPECT_EQ(_other->GetMeta("restore"), std::nullopt);
}

TEST_F(IndexDbDatabaseTests, OneObjectWritesAtATime) {
    _database->Open();
    _other->Open();
    auto writing = _database->BeginTransaction();
    writing->Set("a", "1");
    // Beginning doesn't take the write lock yet; the first change does, which is why only Set
    // throws.
    const auto waiting = _other->BeginTransaction();
    EXPECT_THROW(waiting->Set("b", "2"), IndexDbException);
    // Ending the transaction drops its change to "a" and frees the lock for the other object.
    writing = nullptr;
    waiting->Set("b", "2");
    waiting->Commit();
    EXPECT_THAT(_database->ReadAll(), ElementsAre(Pair("b", "2")));

    writing = _database->BeginTransaction();
    writing->Set("a", "1");
    _database->Close();
    // After Close, a commit is silent and stores nothing, while a new change throws.
    writing->Commit();
    EXPECT_THROW(writing->Set("a", "1"), InvalidOperationError);
    EXPECT_THAT(_other->ReadAll(), ElementsAre(Pair("b", "2")));
}

TEST_F(IndexDbDatabaseTests, CarriesTheStore) {
    const auto clock = Make<SystemClock>();
    Make<KeyValueStorage>(_database, clock)->Set("wallet/coins", 5);
    const auto next = Make<KeyValueStorage>(_other, clock);
    EXPECT_EQ(next->TryGet<int>("wallet/coins"), 5);
    // One Set outside a transaction makes one log entry, and that is read back too.
    EXPECT_EQ(next->GetTransactions("wallet").size(), 1u);
}

TEST_F(IndexDbDatabaseTests, ResetsADamagedDatabase) {
    _database->Open();
    auto transaction = _database->BeginTransaction();
    transaction->Set("a", "1");
    transaction->Commit();
    transaction = nullptr;
    // This error isn't marked corrupt, so opening fails and the data stays. The next one is, so
    // opening succeeds with an empty database.
    IndexDbNative::Break("state", IndexDbException("the quota is used up"));
    EXPECT_THROW(_other->Open(), IndexDbException);
    IndexDbNative::Break("state", IndexDbException("a page is missing", true));
    _other->Open();
    EXPECT_THAT(_other->ReadAll(), IsEmpty());
    EXPECT_THAT(_log.Lines(), ElementsAre("ERROR|ErrorHandler|IndexedDB database cannot be opened --> "
                                          "IndexDbException : IndexedDB error: the quota is used up",
                                          "ERROR|ErrorHandler|IndexedDB database 'state' is corrupt and was reset "
                                          "--> IndexDbException : IndexedDB error: a page is missing"));
}

}  // namespace Kavo::Core

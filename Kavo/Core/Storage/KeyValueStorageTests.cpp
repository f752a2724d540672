/*
 * Checks a key-value store by what its callers can see: the values it returns, the events it
 * raises, the log lines it causes and what is still there after a restart. Told turns events into
 * lines of text, so one list shows the order of events and of the actions that run after a commit.
 * Failures come from outside the store: a transaction that occupies the database, changed records
 * or bytes, or a database that throws. A store that has already loaded works from memory, so tests
 * that change its records or file call Restart() before they look at the result.
 */
#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Kavo/Core/Storage/RestoreMarker.h"
#include "Kavo/Core/Storage/Sqlite/SqliteConnection.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;
using testing::SizeIs;
using testing::StartsWith;

namespace {

using Keys = std::vector<std::string>;

// Writes down the store's events, a line each.
struct Told {
    // The handlers capture this, so a Told must stay at its address while it is subscribed.
    explicit Told(IKeyValueStorage& storage) {
        _subscriptions.push_back(storage.Changed().Subscribe([this](const Keys& keys) { Add("changed", keys); }));
        _subscriptions.push_back(storage.Discarded().Subscribe([this](const Keys& keys) { Add("discarded", keys); }));
        _subscriptions.push_back(
            storage.Replaced().Subscribe([this](const std::string& name) { Add("replaced", {name}); }));
    }
    // Without keys the line stands as given, which is how tests note that an action ran:
    // Add("action", {}) gives "action", while two keys give a line such as "changed a/1 a/0".
    void Add(std::string line, const Keys& keys) {
        for (const auto& key : keys) {
            line += " " + key;
        }
        _lines.push_back(std::move(line));
    }
    // Empties the list as it returns it, so a call shows only what came since the one before. Some
    // tests call it just to drop lines.
    Keys Take() { return std::exchange(_lines, {}); }

private:
    Keys _lines;
    std::vector<Subscription> _subscriptions;
};

class Handler : public IErrorHandler {
public:
    explicit Handler(std::function<void()> handle) : _handle(std::move(handle)) {}
    void Handle(const ReportableError& report) override {
        // Recorded before the callback runs, so a second report caused by the callback would show
        // up as a further code.
        Codes.push_back(report.ErrorCode);
        _handle();
    }
    std::vector<std::int32_t> Codes;

private:
    std::function<void()> _handle;
};

}  // namespace

// Store() reads _game.Storage at each call, so a test goes on with whatever store stands there
// after Restart(). _log is declared before _game and therefore outlives it, which lets it take in
// what the game logs while it is torn down.
class KeyValueStorageTests : public testing::Test {
protected:
    IKeyValueStorage& Store() { return *_game.Storage; }
    Keys Log() {
        Keys lines;
        for (const auto& line : _log.Lines()) {
            // A line without the arrow stays whole: find() then gives npos, and substr() takes
            // everything.
            lines.push_back(line.substr(0, line.find(" --> ")));
        }
        return lines;
    }

    Annalo::CapturedLog _log;
    TestStorage _game;
};

TEST_F(KeyValueStorageTests, StoresOnlyWhatChanges) {
    Told told(Store());
    Store().Set("wallet/coins", 5);
    // Set() has already stored the text 5, so this is no change: it raises no event, and the
    // sequence number checked below stays at 1. Deleting the missing wallet/gems is no change
    // either.
    Store().SetJson("wallet/coins", "5");
    Store().Delete("wallet/gems");
    Store().Set("local/name", "Ann");
    // An empty optional is stored as the JSON null. The key then exists and is listed, though
    // TryGet<int>() returns nothing, just as for a missing key; only TryGetJson() tells the two
    // apart.
    Store().Set("local/name2", std::optional<int>());
    EXPECT_THAT(told.Take(), ElementsAre("changed wallet/coins", "changed local/name", "changed local/name2"));
    EXPECT_EQ(Store().GetVersion("wallet").SeqNum, 1);

    _game.Restart();
    EXPECT_EQ(Store().TryGet<int>("wallet/coins"), 5);
    EXPECT_EQ(Store().TryGet<std::string>("local/name"), "Ann");
    EXPECT_EQ(Store().TryGetJson("local/name2"), "null");
    EXPECT_EQ(Store().TryGet<int>("local/name2"), std::nullopt);
    // A value of the wrong type throws, so that it can't be mistaken for a missing one.
    EXPECT_THROW(Store().TryGet<int>("local/name"), JsonError);
    EXPECT_THAT(Store().GetKeysByPrefix("local/name"), ElementsAre("local/name", "local/name2"));
    Store().DeleteByPrefix("local/");
    EXPECT_THAT(Store().GetKeysByPrefix(""), ElementsAre("wallet/coins"));
}

TEST_F(KeyValueStorageTests, ATransactionShowsItsWritesAndCommitsThemTogether) {
    Store().Set("a/1", 1);
    Store().Set("a/2", 2);
    Told told(Store());
    {
        auto outer = Store().BeginTransaction();
        Store().Delete("a/1");
        Store().Set("a/0", 0);
        Store().RunAfterCommit([&] { told.Add("first action", {}); });
        {
            auto inner = Store().BeginTransaction();
            Store().Set("a/2", 3);
            // Only ends the inner scope. Its write joins the outer transaction, and nothing is
            // told until that commits.
            inner.Commit();
        }
        EXPECT_TRUE(Store().IsInTransaction());
        EXPECT_EQ(Store().TryGetJson("a/1"), std::nullopt);
        // The order is not alphabetical: a/2 was stored before, while a/0 is new in this
        // transaction and comes after it. The deleted a/1 is already hidden.
        EXPECT_THAT(Store().GetKeysByPrefix("a/"), ElementsAre("a/2", "a/0"));
        EXPECT_THAT(told.Take(), IsEmpty());
        outer.Commit();
        // A second commit has no effect; otherwise the event and the action would appear twice
        // below.
        outer.Commit();
    }
    EXPECT_FALSE(Store().IsInTransaction());
    // The keys stand in the order in which the transaction first wrote them, and the event
    // precedes the action. The three writes make one step of the version: two single writes gave 1
    // and 2, the transaction gives 3.
    EXPECT_THAT(told.Take(), ElementsAre("changed a/1 a/0 a/2", "first action"));
    EXPECT_EQ(Store().GetVersion("a").SeqNum, 3);

    auto nothing = Store().BeginTransaction();
    // Changes nothing, so no event follows, but the action still runs at the commit. Outside a
    // transaction, as with the third action, it runs at once.
    Store().Delete("a/9");
    Store().RunAfterCommit([&] { told.Add("second action", {}); });
    nothing.Commit();
    Store().RunAfterCommit([&] { told.Add("third action", {}); });
    EXPECT_THAT(told.Take(), ElementsAre("second action", "third action"));
}

TEST_F(KeyValueStorageTests, AScopeWithoutCommitDiscardsTheWholeTransaction) {
    Store().Set("a/1", 1);
    Told told(Store());
    {
        auto outer = Store().BeginTransaction();
        Store().Set("a/1", 2);
        Store().RunAfterCommit([&] { told.Add("action", {}); });
        {
            auto inner = Store().BeginTransaction();
            Store().Delete("a/2");
        }
        // The inner scope has already doomed the transaction, so this commit stores nothing and
        // doesn't throw. The action is dropped too.
        outer.Commit();
    }
    // Names the keys that were written, whether or not they would have changed: a/2 never existed,
    // and its deletion is still listed.
    EXPECT_THAT(told.Take(), ElementsAre("discarded a/1 a/2"));
    EXPECT_THAT(Log(), ElementsAre("WARN |ErrorHandler|A nested transaction ended without commit; the transaction "
                                   "scope was discarded"));
    {
        auto outer = Store().BeginTransaction();
        Store().Set("a/1", 3);
    }
    EXPECT_THAT(told.Take(), ElementsAre("discarded a/1"));
    // Still only the warning from above: an outermost scope that ends without commit is an
    // ordinary way to discard and is not logged.
    EXPECT_THAT(Log(), SizeIs(1));
    EXPECT_EQ(Store().TryGetJson("a/1"), "1");
}

TEST_F(KeyValueStorageTests, TellsChangesOneAfterTheOtherAndToAll) {
    Told told(Store());
    const auto writing = Store().Changed().Subscribe([&](const Keys& keys) {
        // Without this condition the handler would also answer its own change of a/2, and so run
        // the action and throw a second time.
        if (keys[0] == "a/1") {
            auto transaction = Store().BeginTransaction();
            Store().Set("a/2", 2);
            Store().RunAfterCommit([&] { told.Add("action", {}); });
            transaction.Commit();
            throw IoError("No more.");
        }
    });
    const auto cancelled = Store().Changed().Subscribe([](const Keys&) { throw OperationCanceled(); });
    const auto last = Store().Changed().Subscribe([&](const Keys& keys) { told.Add("last", keys); });
    Store().Set("a/1", 1);
    // The change of a/2 is committed while a/1 is still being told, so its event waits until the
    // last handler has heard of a/1. The action doesn't wait for that event. Neither exception
    // keeps the later handlers from being called, and only the IoError is logged, not the
    // cancellation.
    EXPECT_THAT(told.Take(), ElementsAre("changed a/1", "action", "last a/1", "changed a/2", "last a/2"));
    EXPECT_THAT(Log(), ElementsAre("ERROR|ErrorHandler|Key-value storage change handler failed"));
}

TEST_F(KeyValueStorageTests, VersionsWhatGoesToTheBackEnd) {
    const auto now = 1'767'600'000'000;
    {
        auto transaction = Store().BeginTransaction("Buy Item", TransactionReference{"payments", "17"});
        // The first origin counts, and the second call doesn't displace it: room carries the cause
        // given to BeginTransaction(), and wallet names room's transaction as its own cause.
        Store().SetTransactionOrigin("room", "event-1");
        Store().SetTransactionOrigin("wallet");
        Store().Set("local/seen", true);
        Store().Set("wallet/coins", 100);
        Store().Set("wallet/gems", 7);
        // Neither this key nor the plain "wallet" below has a name within the partition, so
        // neither appears in the transaction's data. The text "5" and the object in room/state are
        // left out as well, since they are not numbers.
        Store().Set("wallet/", 8);
        Store().Set("wallet", 9);
        Store().Set("wallet/name", "5");
        Store().Set("room/state", std::map<std::string, int>{{"level", 3}});
        transaction.Commit();
    }
    EXPECT_THAT(Store().GetPartitions(), ElementsAre("room", "wallet"));
    EXPECT_EQ(Store().GetVersion("wallet"), (PartitionVersion{now, 1}));
    // The local entries are stored but have no version, and local is missing from the partitions.
    EXPECT_EQ(Store().GetVersion("local"), PartitionVersion());
    const auto room = Store().GetTransactions("room").at(0);
    const auto wallet = Store().GetTransactions("wallet").at(0);
    EXPECT_THAT(room.Id, SizeIs(32));
    EXPECT_EQ(Json::Write(room), "{\"id\":\"" + room.Id +
                                     "\",\"seqNum\":1,\"type\":\"Buy Item\",\"subPartition\":\"event-1\","
                                     "\"causedBy\":{\"fId\":\"payments\",\"trxId\":\"17\"}}");
    EXPECT_EQ(wallet.CausedBy, (TransactionReference{"room", room.Id, "event-1"}));
    EXPECT_THAT(wallet.Data, ElementsAre(Pair("coins", 100), Pair("gems", 7)));

    auto transaction = Store().BeginTransaction();
    Store().Set("wallet/coins", 40);
    // Not a whole number, so the data has no difference for gems, although the value is stored.
    Store().Set("wallet/gems", 7.5);
    Store().Set("wallet/level", std::numeric_limits<std::int64_t>::min());
    transaction.Commit();
    Store().Delete("wallet/coins");
    Store().Set("wallet/level", 1);  // a difference that no number holds
    _game.Restart();
    const auto log = Store().GetTransactions("wallet");
    ASSERT_THAT(log, SizeIs(4));
    EXPECT_EQ(log[1].Type, "update");
    EXPECT_EQ(log[1].CausedBy, std::nullopt);
    // The data holds differences, not values: coins went from 100 to 40, which is -60. A key that
    // is new counts from 0, and a deleted one goes back to 0, hence the -40 in the next
    // transaction.
    EXPECT_THAT(log[1].Data, ElementsAre(Pair("coins", -60), Pair("level", std::numeric_limits<std::int64_t>::min())));
    EXPECT_THAT(log[2].Data, ElementsAre(Pair("coins", -40)));
    // From the smallest 64-bit number to 1 is 2^63 + 1, more than the type can hold. The
    // difference is left out, but the transaction is still logged.
    EXPECT_THAT(log[3].Data, IsEmpty());

    for (int i = 0; i < 100; i++) {
        Store().Set("wallet/coins", i);
    }
    EXPECT_THAT(Store().GetTransactions("wallet"), SizeIs(100));
    // Four transactions came before the loop, which adds 100, as each value differs from the last.
    // Of these 104 the log keeps the newest 100, so it begins with number 5.
    EXPECT_EQ(Store().GetTransactions("wallet").front().SeqNum, 5);
}

TEST_F(KeyValueStorageTests, TakesTheBackEndsWord) {
    for (int i = 1; i <= 3; i++) {
        Store().Set("wallet/coins", i);
    }
    Store().Confirm("wallet", {50, 2});
    // Older than what is already confirmed, so it is ignored; confirming an unknown partition has
    // no effect either. The first call dropped transactions 1 and 2 from the log and left number
    // 3.
    Store().Confirm("wallet", {40, 1});
    Store().Confirm("unknown", {40, 1});
    EXPECT_EQ(Store().GetConfirmedVersion("wallet"), (PartitionVersion{50, 2}));
    EXPECT_EQ(Store().GetVersion("wallet").SeqNum, 3);
    EXPECT_THAT(Store().GetTransactions("wallet"), SizeIs(1));

    Told told(Store());
    // Shares its first letters with wallet but is not part of it, so it must survive the
    // replacement.
    Store().Set("wallets", 1);
    told.Take();
    Store().Set("wallet/gems", 1);
    Store().ReplacePartition("wallet", {{"coins", "3"}, {"hats", "2"}}, {60, 9});
    // The same entries with a newer version: no key changes, yet the replacement is told again and
    // the version is stored. In the first call coins was already 3, so only gems, which goes, and
    // hats, which comes, are told as changed.
    Store().ReplacePartition("wallet", {{"coins", "3"}, {"hats", "2"}}, {60, 10});
    EXPECT_THAT(told.Take(), ElementsAre("changed wallet/gems", "changed wallet/gems wallet/hats", "replaced wallet",
                                         "replaced wallet"));
    _game.Restart();
    EXPECT_THAT(Store().GetKeysByPrefix("wallet"), ElementsAre("wallet/coins", "wallet/hats", "wallets"));
    EXPECT_EQ(Store().GetVersion("wallet"), (PartitionVersion{60, 10}));
    EXPECT_EQ(Store().GetConfirmedVersion("wallet"), (PartitionVersion{60, 10}));
    EXPECT_THAT(Store().GetTransactions("wallet"), IsEmpty());

    auto transaction = Store().BeginTransaction();
    // Refused while a transaction is open.
    EXPECT_THROW(Store().ReplacePartition("wallet", {}, {}), InvalidOperationError);
}

TEST_F(KeyValueStorageTests, AFailedWriteChangesNothing) {
    Store().Set("wallet/coins", 1);
    Told told(Store());
    {
        // Occupies the database, so the store can't begin a transaction of its own there.
        const auto blocking = _game.Database->BeginTransaction();
        auto transaction = Store().BeginTransaction();
        Store().Set("wallet/coins", 2);
        Store().RunAfterCommit([&] { told.Add("action", {}); });
        EXPECT_THROW(transaction.Commit(), InvalidOperationError);
        // Reaches the database, as the second log line shows. The failed commit has therefore
        // ended the store's transaction, or the call would have been refused before that.
        EXPECT_THROW(Store().ReplacePartition("wallet", {}, {}), InvalidOperationError);
    }
    EXPECT_THAT(Log(),
                ElementsAre("ERROR|ErrorHandler|Database write failed", "ERROR|ErrorHandler|Database write failed"));
    EXPECT_THAT(told.Take(), IsEmpty());
    EXPECT_EQ(Store().TryGetJson("wallet/coins"), "1");
    Store().Set("wallet/coins", 3);
    // The failed write used up no number: the version goes from 1 to 2.
    EXPECT_EQ(Store().GetVersion("wallet").SeqNum, 2);
    told.Take();

    // When a change of two partitions can't be stored, services hear of it: one that kept its half in memory would
    // store that later, without the other half.
    {
        const auto blocking = _game.Database->BeginTransaction();
        auto transaction = Store().BeginTransaction();
        Store().Set("wallet/coins", 4);
        Store().Set("room/state", 2);
        EXPECT_THROW(transaction.Commit(), InvalidOperationError);
    }
    EXPECT_THAT(told.Take(), ElementsAre("discarded wallet/coins room/state"));
}

// A handler would load the store again, which would fail again.
TEST_F(KeyValueStorageTests, AFailedLoadDiscardsNothing) {
    int discarded = 0;
    const auto reading = Store().Discarded().Subscribe([&](const Keys&) {
        discarded++;
        Store().TryGetJson("a/1");
    });
    _game.OnLoaded = [](IKeyValueStorage& storage) {
        auto transaction = storage.BeginTransaction();
        storage.Set("a/1", 1);
        // The exception destroys the transaction without a commit, which at other times would
        // raise the discarded event.
        throw IoError("Not yet.");
    };
    EXPECT_THROW(Store().TryGetJson("a/1"), IoError);
    EXPECT_EQ(discarded, 0);
}

TEST_F(KeyValueStorageTests, ClosesForGood) {
    auto transaction = Store().BeginTransaction();
    Store().Set("a/1", 1);
    Store().Close();
    // Must neither throw nor store anything, though the transaction began before the store was
    // closed. The restart below shows that a/1 was not written.
    transaction.Commit();
    EXPECT_TRUE(Store().IsInTransaction());
    EXPECT_THROW(Store().TryGetJson("a/1"), InvalidOperationError);
    EXPECT_THROW(Store().Set("a/1", 1), InvalidOperationError);
    _game.Restart();
    EXPECT_EQ(Store().TryGetJson("a/1"), std::nullopt);
}

TEST_F(KeyValueStorageTests, TellsOtherThreadsChangesOnTheMainThread) {
    MainQueue::Begin();
    Told told(Store());
    std::thread([this] { Store().Set("a/1", 1); }).join();
    // join() has waited for the write to finish, so the empty list means that the event was posted
    // to the main queue, not that the write is still to come.
    EXPECT_THAT(told.Take(), IsEmpty());
    MainQueue::RunPosted();
    EXPECT_THAT(told.Take(), ElementsAre("changed a/1"));
    MainQueue::End();
}

// The error handler may need the store, on any thread: it must neither wait for ever nor report for ever.
TEST_F(KeyValueStorageTests, ReportsAreMadeWithoutItsLocks) {
    Files::CreateFolder(_game.File.parent_path());
    // The link leads into a folder that doesn't exist, so the database can neither be opened nor
    // created.
    std::filesystem::create_symlink("nowhere/state.db", _game.File);
    const auto handler = std::make_shared<Handler>([this] {
        // Asks from another thread because the store's mutex is recursive and would let the
        // reporting thread in again. If a lock were held during the report, join() would never
        // return.
        std::thread([this] { EXPECT_FALSE(Store().IsInTransaction() || _game.Database->IsOpen()); }).join();
        // Loads again and fails again, but within a report: the single code checked below shows
        // that this failure is not reported in turn.
        EXPECT_THROW(Store().TryGetJson("local/seed"), SqliteException);
    });
    ErrorHandler::SetHandler(handler);
    EXPECT_THROW(Store().TryGetJson("a/1"), SqliteException);
    // The handler captures this test, so it must not stay set after it.
    ErrorHandler::SetHandler(nullptr);
    EXPECT_THAT(handler->Codes, ElementsAre(10002301));

    std::filesystem::remove(_game.File);
    EXPECT_EQ(Store().TryGetJson("a/1"), std::nullopt);
}

TEST_F(KeyValueStorageTests, RecoversFromDamageThatShowsWhileLoading) {
    int loads = 0;
    // The damage begins behind the first pages, which hold the head of the file and of its tables. The second case only
    // changes a key, which SQLite itself does not notice.
    for (const auto& [lost, damage] : {std::pair(std::string(), std::string(10 * 4096, '\xff')), {"a/500", "a/100"}}) {
        {
            auto transaction = Store().BeginTransaction();
            for (int i = 0; i < 1000; i++) {
                // The values alone take 100,000 bytes, so the damage, which ends at 15 * 4096 =
                // 61,440, lies well inside the file.
                Store().Set("a/" + std::to_string(i), std::string(100, 'x'));
            }
            transaction.Commit();
        }
        Store().Close();
        auto content = Files::Read(_game.File);
        // The second case puts five bytes in place of five, so nothing else in the file moves.
        content.replace(lost.empty() ? 5 * 4096 : content.find(lost), damage.size(), damage);
        Files::Write(_game.File, content);
        loads = 0;
        _game.OnLoaded = [&](IKeyValueStorage&) { loads++; };
        _game.Restart();
        EXPECT_THAT(Store().GetKeysByPrefix(""), IsEmpty());
        Store().Set("a/1", 1);
        // The store began anew within the same load: what prepares it ran once, and the write
        // above didn't load again.
        EXPECT_EQ(loads, 1);
    }
    EXPECT_THAT(Log(), SizeIs(2));
    EXPECT_THAT(Log(), Each(StartsWith("ERROR|ErrorHandler|SQLite database is corrupt and was moved to ")));
    EXPECT_THAT(Files::List(_game.File.parent_path(), "state.db.corrupt-*"), SizeIs(2));
}

// After damage, the store still has in memory all that the file held, and stores it with the next write that succeeds.
TEST_F(KeyValueStorageTests, LosesNothingWhenDamageShowsWhileWriting) {
    struct Failing : SqliteDatabase {
        using SqliteDatabase::SqliteDatabase;
        // Each call takes one error from the front, and with none left the real transaction
        // begins. So {corrupt} fails the first attempt and lets the repeated one succeed, while
        // {corrupt, full} fails both.
        std::unique_ptr<IDatabaseTransaction> BeginTransaction() override {
            if (!Errors.empty()) {
                const auto error = Errors.front();
                Errors.pop_front();
                throw SqliteException(error, "");
            }
            return SqliteDatabase::BeginTransaction();
        }
        std::deque<int> Errors;
    };
    constexpr int corrupt = 11;
    constexpr int full = 13;
    // Uses the same file as _game, whose own store loads at its first use and is therefore left
    // alone until this one is closed.
    const auto database = Make<Failing>(_game.File);
    const auto storage = Make<KeyValueStorage>(database, _game.Clock);
    storage->Set("wallet/coins", 1);
    storage->Set("local/name", "Ann");
    RestoreMarker::Initialize(*database, *storage);
    database->Errors = {corrupt};
    storage->Set("wallet/coins", 2);
    database->Errors = {corrupt, full};
    // The damaged file is moved away and the new one can't be written, so memory keeps coins at 2.
    // The write of gems below then stores that along with its own value.
    EXPECT_THROW(storage->Set("wallet/coins", 3), SqliteException);
    database->Close();  // as it is when no new file can be made
    storage->Set("wallet/gems", 4);
    database->Errors = {corrupt, full};
    EXPECT_THROW(storage->Set("wallet/coins", 5), SqliteException);
    // No write succeeds after the last damage, so what the new file holds must come from Close():
    // coins 2 and gems 4, without the failed 5.
    storage->Close();
    EXPECT_THAT(Files::List(_game.File.parent_path(), "state.db.corrupt-*"), SizeIs(3));
    EXPECT_EQ(Store().TryGet<int>("wallet/coins"), 2);
    EXPECT_EQ(Store().TryGet<int>("wallet/gems"), 4);
    EXPECT_EQ(Store().TryGet<std::string>("local/name"), "Ann");
    // Coins 1, coins 2 and gems 4; the two failed writes left no transaction.
    EXPECT_THAT(Store().GetTransactions("wallet"), SizeIs(3));
    EXPECT_EQ(_game.Database->GetMeta("restore"), "done");
}

TEST_F(KeyValueStorageTests, ADamagedRecordCostsOnlyItself) {
    for (const auto* partition : {"a", "b", "c"}) {
        Store().Set(std::string(partition) + "/1", 1);
        Store().Set(std::string(partition) + "/1", 2);
    }
    // Confirms both transactions and so empties the log of c. Unlike a, it then has nothing from
    // which its version could be regained.
    Store().Confirm("c", {1, 2});
    {
        const auto transaction = _game.Database->BeginTransaction();
        transaction->SetMeta("version/a", "1:2:3");
        transaction->SetMeta("transactions/b", "[{\"id\":");
        transaction->SetMeta("version/c", "");
        transaction->Commit();
    }
    _game.Restart();
    EXPECT_THAT(Store().GetPartitions(), ElementsAre("a", "b"));
    // The version record can't be read, but the log is intact and ends with number 2. What was
    // confirmed stands only in the record and is lost.
    EXPECT_EQ(Store().GetVersion("a").SeqNum, 2);
    EXPECT_EQ(Store().GetConfirmedVersion("a"), PartitionVersion());
    EXPECT_EQ(Store().GetVersion("b").SeqNum, 2);
    EXPECT_THAT(Store().GetTransactions("b"), IsEmpty());
    // Though c is no longer among the partitions, its entry is kept.
    EXPECT_EQ(Store().TryGet<int>("c/1"), 2);
    EXPECT_THAT(Log(), SizeIs(3));
}

// SQLite notices none of this damage.
TEST_F(KeyValueStorageTests, ThePartitionsThatAreDamagedAreFetchedAgain) {
    // A record begins with the version and the confirmed version, two numbers each: "1:2:1:9"
    // claims that 9 is confirmed where only 2 exists. "1:2:1:2" has no checksum after them, so
    // there is nothing to compare the entries with, and they are accepted. Local entries belong to
    // no versioned partition, so their change goes unnoticed.
    const struct {
        const char* What;
        std::function<void(IDatabaseTransaction&)> Damage;
        bool IsFetched;
    } cases[] = {
        {"a digit", [](auto& database) { database.Set("wallet/coins", "10000"); }, true},
        {"a lost entry", [](auto& database) { database.Delete("wallet/gems"); }, true},
        {"a version ahead of its time", [](auto& database) { database.SetMeta("version/wallet", "1:2:1:9"); }, true},
        {"of this device alone", [](auto& database) { database.Set("local/seed", "6"); }, false},
        {"by an earlier version of the game", [](auto& database) { database.SetMeta("version/wallet", "1:2:1:2"); },
         false},
    };
    for (const auto& [what, damage, isFetched] : cases) {
        SCOPED_TRACE(what);
        // Puts back what the case before has damaged, and Complete() clears its marker, so that
        // the cases don't affect each other.
        Store().ReplacePartition("wallet", {{"coins", "50000"}, {"gems", "7"}}, {1, 2});
        Store().Set("room/number", 3);
        Store().Set("local/seed", 5);
        RestoreMarker::Complete(*_game.Database);
        {
            const auto transaction = _game.Database->BeginTransaction();
            damage(*transaction);
            transaction->Commit();
        }
        _game.Restart();
        // Without a confirmed version, the partition counts as one that the back end has yet to
        // deliver; the pending marker asks for that.
        EXPECT_EQ(Store().GetConfirmedVersion("wallet"), isFetched ? PartitionVersion() : PartitionVersion({1, 2}));
        EXPECT_EQ(RestoreMarker::IsPending(*_game.Database), isFetched);
        Store().Set("wallet/gems", 8);
        _game.Restart();
        EXPECT_EQ(Store().TryGet<int>("wallet/gems"), 8);
        // A write to the damaged partition must not settle the matter: the marker is still pending
        // after another restart.
        EXPECT_EQ(RestoreMarker::IsPending(*_game.Database), isFetched);
    }
    // One line for each case that is fetched. The restart after the write adds none, so the
    // partition isn't reported again, and room is never named.
    EXPECT_THAT(Log(), SizeIs(3));
    EXPECT_THAT(Log(), Each("ERROR|ErrorHandler|Partition 'wallet' is damaged"));
}

TEST_F(KeyValueStorageTests, LoadsAgainAfterAFailedLoad) {
    int loads = 0;
    _game.OnLoaded = [&](IKeyValueStorage& storage) {
        storage.Set("a/loads", loads);
        // The first load writes 0 and fails. The second use loads again, runs this once more and
        // writes 1, the value expected below.
        if (loads++ == 0) {
            throw IoError("Not yet.");
        }
    };
    EXPECT_THROW(Store().TryGetJson("a/loads"), IoError);
    // A failed load also closes the database, so the next use starts from the beginning.
    EXPECT_FALSE(_game.Database->IsOpen());
    EXPECT_EQ(Store().TryGetJson("a/loads"), "1");
}

}  // namespace Kavo::Core

/*
 * Kills a forked process with SIGKILL while it works on a database file, then opens the file again
 * in the parent and checks that nothing is lost or half done. What a transaction writes follows
 * from its number alone, so the processes share only the file and one counter in shared memory.
 * The parent replays on a model in memory as many transactions as the file says were committed,
 * and compares the two. The second test kills a migration, which the parent then has to finish.
 */
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include "Base/Files.h"
#include "Base/Random.h"
#include "Kavo/Core/Storage/JsonStateMigrator.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"

namespace Kavo::Core {

namespace {

constexpr int TransactionCount = 1000;

using WriteMap = std::map<std::string, std::optional<std::string>>;

// What a transaction writes, the same at each call. A key without a value is deleted.
WriteMap WritesOf(int transaction) {
    // The number is the seed, so the child that writes and the model that checks get the same
    // writes.
    Random random(transaction);
    WriteMap writes{{"local/last", std::to_string(transaction)}};
    for (int i = random.Next(1, 12); i > 0; i--) {
        const auto* partition = std::array{"local/", "wallet/", "room/"}[random.Next(3)];
        // This adds the key even if no value follows, which makes it a deletion. A key drawn twice
        // keeps its earlier value if the second draw sets none.
        auto& json = writes[partition + std::to_string(random.Next(40))];
        if (random.Next(4) > 0) {
            json = std::to_string(transaction) + std::string(random.Next(3000), '0');
        }
    }
    return writes;
}

// What the store has to hold.
struct Expected {
    int Last = 0;
    TextMap Entries;
    std::map<std::string, std::int64_t> SeqNums;

    void Commit(int transaction) {
        std::set<std::string> changed;
        for (auto& [key, json] : WritesOf(transaction)) {
            const auto stored = Entries.find(key);
            // Writing the value that is there already, or deleting a missing key, is no change and
            // must not raise the partition's SeqNum.
            if (json ? stored == Entries.end() || stored->second != *json : stored != Entries.end()) {
                changed.emplace(PartitionsConstants::GetPartition(key));
            }
            if (json) {
                Entries[key] = *json;
            } else {
                Entries.erase(key);
            }
        }
        for (const auto& partition : changed) {
            // One step for the whole transaction, however many keys changed.
            SeqNums[partition] += PartitionsConstants::IsVersionedPartition(partition) ? 1 : 0;
        }
        Last = transaction;
    }
};

// Runs in the process that is killed, and tells what it has committed.
[[noreturn]] void WriteUntilKilled(const std::filesystem::path& file, std::atomic<int>& committed) {
    const auto storage = Make<KeyValueStorage>(Make<SqliteDatabase>(file), Make<SteppedClock>(UtcTime()));
    for (int next = storage->TryGet<int>("local/last").value_or(0) + 1; next <= TransactionCount; next++) {
        auto transaction = storage->BeginTransaction();
        for (const auto& [key, json] : WritesOf(next)) {
            if (json) {
                storage->SetJson(key, *json);
            } else {
                storage->Delete(key);
            }
        }
        transaction.Commit();
        // Set after the commit, so a kill between the two leaves it one behind the file.
        committed = next;
    }
    ::_exit(0);
}

}  // namespace

TEST(KilledStorageTests, HoldsExactlyWhatWasCommitted) {
    // Shared rather than copied by fork, and still readable when the child is dead.
    void* const memory = ::mmap(nullptr, 4096, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(memory, MAP_FAILED);
    auto& committed = *new (memory) std::atomic<int>(0);
    TestStorage game;
    Expected expected;
    Random random;
    int kills = 0;
    for (; expected.Last < TransactionCount && !testing::Test::HasFailure(); kills++) {
        const int least = std::min(expected.Last + random.Next(50), TransactionCount);
        const auto process = ::fork();
        ASSERT_GE(process, 0);
        if (process == 0) {
            WriteUntilKilled(game.File, committed);
        }
        siginfo_t ended{};
        // Also ends if the child exits by itself. WNOWAIT leaves it unreaped, so its process ID
        // can't pass to another process before the kill.
        while (committed < least && ended.si_pid == 0) {
            ::usleep(20);
            ::waitid(P_PID, process, &ended, WEXITED | WNOHANG | WNOWAIT);
        }
        ::usleep(random.Next(500));
        ::kill(process, SIGKILL);
        ::waitpid(process, nullptr, 0);

        game.Restart();
        const int last = game.Storage->TryGet<int>("local/last").value_or(0);
        // Killed between committing 57 and counting it, the child leaves 56 in the counter and 57
        // in the file.
        EXPECT_TRUE(last == committed || last == committed + 1) << last << " instead of " << committed;
        while (expected.Last < last) {
            expected.Commit(expected.Last + 1);
        }
        TextMap entries;
        for (const auto& key : game.Storage->GetKeysByPrefix("")) {
            entries[key] = *game.Storage->TryGetJson(key);
        }
        EXPECT_TRUE(entries == expected.Entries) << "after " << last;
        for (const auto* partition : {"wallet", "room"}) {
            const auto log = game.Storage->GetTransactions(partition);
            EXPECT_EQ(game.Storage->GetVersion(partition).SeqNum, expected.SeqNums[partition]);
            EXPECT_EQ(log.empty() ? 0 : log.back().SeqNum, expected.SeqNums[partition]);
        }
        // A SQLite connection must not be carried over the next fork.
        game.Storage->Close();
    }
    EXPECT_GE(kills, 15);
    ::munmap(memory, 4096);
}

// A file that kept its name would be imported again if the database was ever lost.
TEST(KilledStorageTests, GoesOnRenamingTheFilesOfEarlierVersions) {
    constexpr int fileCount = 200;
    TestStorage game;
    const auto states = game.File.parent_path() / "States";
    Files::CreateFolder(states);
    for (int i = 0; i < fileCount; i++) {
        Files::Write(states / ("state" + std::to_string(i) + ".json"), "{}");
    }
    game.OnLoaded = [&](IKeyValueStorage& storage) { JsonStateMigrator(*game.Database, storage).Migrate(states); };
    const auto process = ::fork();
    ASSERT_GE(process, 0);
    if (process == 0) {
        game.Storage->GetPartitions();
        ::_exit(0);
    }
    siginfo_t ended{};
    // The kill comes once a file has its new name, when others may still be without.
    while (!Files::Exists(states / "state0.json.migrated") && ended.si_pid == 0) {
        ::waitid(P_PID, process, &ended, WEXITED | WNOHANG | WNOWAIT);
    }
    ::kill(process, SIGKILL);
    ::waitpid(process, nullptr, 0);

    EXPECT_THAT(game.Storage->GetPartitions(), testing::SizeIs(fileCount));
    EXPECT_EQ(game.Storage->GetVersion("state7").SeqNum, 1);
    EXPECT_THAT(Files::List(states, "*.json"), testing::IsEmpty());
}

}  // namespace Kavo::Core

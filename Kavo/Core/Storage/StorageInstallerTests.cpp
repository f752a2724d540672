/*
 * Runs the installed store through whole starts of the app, with real files in a test folder. Each
 * test lays out state files, calls Start to build a new container, and checks the entries, the
 * restore marker and the log. What one start leaves in the folder is what the next one finds, so
 * the order of the steps within a test matters.
 */
#include "Kavo/Core/Storage/StorageInstaller.h"

#include <gmock/gmock.h>

#include "Base/Files.h"
#include "Kavo/Core/Storage/IDatabase.h"
#include "Kavo/Core/Storage/RestoreMarker.h"
#include "Kavo/Core/Storage/Testing/TestStorage.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::Each;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using testing::StartsWith;

// The first use of the store after an installation or an update of the game.
class StorageInstallerTests : public testing::Test {
protected:
    // The test folder is a member and so is ready before this body runs.
    StorageInstallerTests() { Files::CreateFolder(AppStorage::StatesDirectory()); }
    // Needs a scope, so every test has to call Start.
    ~StorageInstallerTests() override { _scope->Dispose(); }

    static std::filesystem::path FileOf(const std::string& state) {
        return AppStorage::StatesDirectory() / (state + ".json");
    }
    // Starts the app, and returns what the store then holds, a line each.
    std::vector<std::string> Start() {
        // The old scope lets go of the database before the new one opens the same file.
        if (_scope) {
            _scope->Dispose();
        }
        ContainerBuilder builder;
        builder.Install<StorageInstaller>();
        _scope = builder.Build();
        std::vector<std::string> entries;
        // The empty prefix matches every key. This is also the first use of the new store, so the
        // import has run by the time the keys come back.
        for (const auto& key : Store().GetKeysByPrefix("")) {
            entries.push_back(key + " " + *Store().TryGetJson(key));
        }
        return entries;
    }
    IKeyValueStorage& Store() { return *_scope->Resolve<IKeyValueStorage>(); }
    IDatabase& Database() { return *_scope->Resolve<IDatabase>(); }

    Annalo::CapturedLog _log;
    const TestDataFolder _folder;
    Ref<Resolver> _scope;
};

TEST_F(StorageInstallerTests, AnInstallationWaitsForTheBackEndsCopy) {
    // Without the folder there is nothing to import, as on a new device.
    Files::DeleteFolder(AppStorage::DataDirectory());
    EXPECT_THAT(Start(), IsEmpty());
    EXPECT_EQ(Database().GetMeta("migrated_from_json"), "1");
    EXPECT_TRUE(RestoreMarker::IsPending(Database()));
    // A value of the player's own must not end the wait: the marker is still there after the next
    // start.
    Store().Set("wallet/coins", 1);
    Start();
    EXPECT_TRUE(RestoreMarker::IsPending(Database()));
    RestoreMarker::Complete(Database());
    EXPECT_FALSE(RestoreMarker::IsPending(Database()));
    // Asked again after closing, so the answer has to come from what was saved.
    Database().Close();
    EXPECT_FALSE(RestoreMarker::IsPending(Database()));
}

TEST_F(StorageInstallerTests, ImportsTheFilesOfEarlierVersionsOnce) {
    // The names cover the ways a file is mapped: most become a partition with a key per member,
    // some under another name, as "quests_skus" becomes "daily_quests". "user_profile" and "saga"
    // are kept whole under the key "state", and "FacebookAccount" goes below "local/". Numbers
    // keep their spelling, so 2.0 stays 2.0.
    for (const auto* state : {"wallet", "quests_skus", "puzzles_skus", "user_profile", "saga", "FacebookAccount"}) {
        Files::Write(FileOf(state), "{ \"a\": [1, 2.0], \"b\": null }");
    }
    const auto entries = Start();
    EXPECT_THAT(entries, ElementsAre("daily_quests/a [1,2.0]", "daily_quests/b null", "local/FacebookAccount/a [1,2.0]",
                                     "local/FacebookAccount/b null", "profile/state {\"a\":[1,2.0],\"b\":null}",
                                     "puzzles/a [1,2.0]", "puzzles/b null", "saga/state {\"a\":[1,2.0],\"b\":null}",
                                     "wallet/a [1,2.0]", "wallet/b null"));
    EXPECT_FALSE(RestoreMarker::IsPending(Database()));
    EXPECT_EQ(Store().GetVersion("wallet").SeqNum, 1);
    EXPECT_THAT(Files::List(AppStorage::StatesDirectory(), "*.json"), IsEmpty());
    EXPECT_TRUE(Files::Exists(FileOf("saga").string() + ".migrated"));

    Files::Write(FileOf("late"), "{}");
    EXPECT_EQ(Start(), entries);
    EXPECT_THAT(_log.Lines(), IsEmpty());
}

TEST_F(StorageInstallerTests, AFileThatFailsOverwritesNothingLater) {
    Files::Write(FileOf("wallet"), "{ \"coins\": 1 }");
    Files::CreateFolder(FileOf("wallet").string() + ".migrated");  // so it can't be renamed
    // An array has no members to make keys of, so this file fails as well.
    Files::Write(FileOf("ftue"), "[]");
    std::filesystem::create_symlink("/proc/self/mem", FileOf("bingo"));  // a file that nobody can read
    Start();
    EXPECT_EQ(Store().TryGet<int>("wallet/coins"), 1);
    // One warning for each file: wallet can't be renamed, ftue isn't an object, bingo can't be
    // read.
    EXPECT_THAT(_log.Lines(), SizeIs(3));
    EXPECT_THAT(_log.Lines(), Each(StartsWith("WARN |ErrorHandler|State file '")));

    // The player goes on.
    Store().Set("wallet/coins", 2);
    Store().Delete("wallet/gems");
    Store().Set("ftue/step", 7);
    Files::Write(FileOf("ftue"), "{ \"step\": 1, \"name\": \"Ann\" }");
    // The link is removed first, so that a plain file takes its place.
    Files::Delete(FileOf("bingo"));
    Files::Write(FileOf("bingo"), "{ \"rounds\": 1 }");
    // The second try adds what is missing and leaves what exists. Coins stay 2 though wallet.json
    // says 1, and step stays 7 though ftue.json says 1, while name and rounds are new and come in.
    EXPECT_THAT(Start(), ElementsAre("bingo/rounds 1", "ftue/name \"Ann\"", "ftue/step 7", "wallet/coins 2"));
    EXPECT_EQ(Database().GetMeta("migrated_from_json"), "1");
}

}  // namespace Kavo::Core

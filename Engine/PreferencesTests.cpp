/*
 * Runs preferences against real files: what survives a save, use from several threads, and
 * recovery from damaged content. Each test makes its own Preferences objects instead of using
 * Current(), so no values pass between tests. Saved results are checked after another Open(),
 * which shows what reached the disk.
 */
#include "Engine/Preferences.h"

#include <gmock/gmock.h>

#include <thread>

#include "Base/Files.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {

class PreferencesTests : public testing::Test {
protected:
    const TestFolder _folder;
    // Built from _folder, so it must be declared after it.
    const std::filesystem::path _file = _folder.Path / "preferences.json";
};

TEST_F(PreferencesTests, RemembersWhatWasSaved) {
    Preferences written;
    written.Open(_file);
    written.Save();
    EXPECT_FALSE(Files::Exists(_file));  // nothing to save
    written.Set("name", "Ann");
    // Needs more than 32 bits, so a narrowing on the way to the file or back would show.
    written.Set("coins", std::int64_t{1} << 60);
    written.Set("old", 1);
    written.Save();
    // The key is already in the file by now, so the second Save() must treat a deletion as a
    // change.
    written.Delete("old");
    written.Save();
    written.Set("unsaved", 1);

    Preferences read;
    read.Open(_file);
    EXPECT_EQ(read.Text("name"), "Ann");
    EXPECT_EQ(read.Int("coins"), std::int64_t{1} << 60);
    // "name" holds text, so Int() answers with the fallback 5; the next line tries the opposite
    // case.
    EXPECT_EQ(read.Int("name", 5), 5);
    EXPECT_EQ(read.Text("coins", "none"), "none");
    EXPECT_FALSE(read.Has("old"));
    EXPECT_FALSE(read.Has("unsaved"));
    // The octal mask 077 keeps the rights of group and others: mode 0600 leaves nothing, 0640
    // would leave 040.
    auto others = std::filesystem::status(_file).permissions() & std::filesystem::perms(077);
    EXPECT_EQ(others, std::filesystem::perms::none);
}

TEST_F(PreferencesTests, ServesSeveralThreads) {
    Preferences preferences;
    preferences.Open(_file);
    std::vector<std::thread> threads;
    for (int thread = 0; thread < 3; thread++) {
        threads.emplace_back([&preferences, key = std::to_string(thread)] {
            for (int i = 0; i < 1000; i++) {
                // Each thread writes only keys with its own prefix, so its first key must read
                // back unchanged while the others grow the same map.
                preferences.Set(key + "." + std::to_string(i), key);
                EXPECT_EQ(preferences.Text(key + ".0"), key);
            }
            // May overlap with the other threads' changes. Each thread saves after its own last
            // Set(), so once all are joined every key is in the file.
            preferences.Save();
        });
    }
    for (auto& thread : threads) {
        thread.join();
    }
    Preferences read;
    read.Open(_file);
    EXPECT_TRUE(read.Has("0.999") && read.Has("1.999") && read.Has("2.999"));
}

TEST_F(PreferencesTests, ADamagedFileIsKeptAside) {
    const TestGame game;
    // Cut off in the middle of a value, and there is no second copy to fall back on.
    Files::Write(_file, "{ \"name\": ");
    Preferences preferences;
    preferences.Open(_file);
    const auto copies = Files::List(_folder.Path, "preferences.json.corrupt-??????????????");
    ASSERT_EQ(copies.size(), 1u);
    EXPECT_EQ(Files::Read(copies[0]), "{ \"name\": ");
    // Exactly one error is expected, and it must name the file set aside.
    EXPECT_THAT(TestGame::TakeErrors(), testing::ElementsAre(testing::HasSubstr(copies[0].string())));
    EXPECT_FALSE(preferences.Has("name"));
    preferences.Set("name", "Ben");
    preferences.Save();
    // Opening again replaces the values in memory, so "Ben" can only come from the rewritten file.
    preferences.Open(_file);
    EXPECT_EQ(preferences.Text("name"), "Ben");
}

}  // namespace Engine

/*
 * Damages the file, its copy or both and checks what Read returns, repairs and reports. The
 * fixture counts reports in a static member, since its handler captures nothing, and puts the
 * previous handler back when a test ends.
 */
#include "Base/DoubledFile.h"

#include <gmock/gmock.h>

#include "Base/Testing/TestFolder.h"

namespace Base {

using testing::IsEmpty;
using testing::SizeIs;

class DoubledFileTests : public testing::Test {
protected:
    DoubledFileTests() {
        reported = 0;
        _handler = SetUnhandledErrorHandler([](const std::exception_ptr&) { reported++; });
    }
    ~DoubledFileTests() override { SetUnhandledErrorHandler(_handler); }

    // Stands for a caller's check: it takes "{}" and refuses "{", but can't see a changed letter
    // in between.
    static bool IsWhole(const std::string& text) { return text.ends_with("}"); }

    static inline int reported = 0;
    UnhandledErrorHandler _handler;
};

TEST_F(DoubledFileTests, OneOfTheTwoMayBeDamaged) {
    const TestFolder folder;
    const auto file = folder.Path / "player.json";
    const auto copy = folder.Path / "player.json.copy";
    const std::string content = R"({"token":"anna"})";
    const std::function<void(const Files::Path&)> damages[] = {
        [](const auto& path) { Files::Delete(path); },
        [](const auto& path) { Files::Write(path, ""); },
        [](const auto& path) { Files::Write(path, Files::Read(path).substr(1)); },
        [](const auto& path) {
            auto text = Files::Read(path);
            text.pop_back();
            Files::Write(path, text);
        },
        [](const auto& path) {
            auto text = Files::Read(path);
            // Turns the second "n" of "anna" into "o". The file still ends with a brace, so only
            // the comparison with the copy gives it away.
            text[text.size() - 4] ^= 1;
            Files::Write(path, text);
        },
    };
    for (const auto& damage : damages) {
        // Older content goes first, so that a copy left over from it would show up in the results.
        DoubledFile::Write(file, R"({"token":"old"})");
        DoubledFile::Write(file, content);
        for (const auto& path : {file, copy}) {
            reported = 0;
            damage(path);
            EXPECT_EQ(DoubledFile::Read(file, IsWhole), content);
            // Damage to the file is reported; a bad copy is replaced silently.
            EXPECT_EQ(reported, path == file ? 1 : 0);
            EXPECT_EQ(Files::Read(file), content);
            EXPECT_TRUE(Files::Read(copy).ends_with(content));
        }
        damage(file);
        damage(copy);
        // With both damaged, Read may return nothing or, for the changed letter, content that
        // IsWhole accepts. What it must not bring back is the older content.
        EXPECT_NE(DoubledFile::Read(file, IsWhole), R"({"token":"old"})");
    }
    DoubledFile::Write(file, content);
    for (const auto& path : {file, copy}) {
        Files::Delete(path);
        // A folder of that name, and not an empty one, has to make way for the file or the copy.
        Files::CreateFolder(path / "in its place");
        EXPECT_EQ(DoubledFile::Read(file, IsWhole), content);
        EXPECT_TRUE(Files::Read(path).ends_with(content));
    }
}

TEST_F(DoubledFileTests, TakesOverWhatEarlierVersionsWrote) {
    const TestFolder folder;
    const auto file = folder.Path / "player.json";
    EXPECT_EQ(DoubledFile::Read(file, IsWhole), std::nullopt);
    // Reading a file that doesn't exist must not create anything.
    EXPECT_THAT(Files::List(folder.Path), IsEmpty());
    Files::Write(file, "{}");
    EXPECT_EQ(DoubledFile::Read(file, IsWhole), "{}");
    Files::Delete(file);
    // The first Read made the copy from which this one restores the deleted file.
    EXPECT_EQ(DoubledFile::Read(file, IsWhole), "{}");

    const auto other = folder.Path / "other.json";
    Files::Write(other, "{");
    EXPECT_EQ(DoubledFile::Read(other, IsWhole), std::nullopt);
    EXPECT_THAT(Files::List(folder.Path, "other.json*"), SizeIs(1)) << "It is kept aside.";
    // One report is for the deleted player.json, the other for the broken other.json.
    EXPECT_EQ(reported, 2);
}

}  // namespace Base

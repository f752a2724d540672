#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Base/Testing/Settle.h"
#include "Base/Testing/TestFolder.h"
#include "Libraries/Halcy.FileSystem/WebFileSystem.h"

namespace Halcy::FileSystem {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct SlowBrowser : IIndexedDb {
    Task<> SyncAsync() override { return Kept.Task(); }
    CompletionSource<> Kept;
};

}  // namespace

class FileSystemTests : public testing::Test {
protected:
    const TestFolder _test;
    const Path& _folder = _test.Path;
    const Ref<StandardFileSystem> _files = Make<StandardFileSystem>();
};

TEST_F(FileSystemTests, EachModeWritesWhatItMay) {
    struct Case {
        FileWriteMode Mode;
        std::optional<std::string> OverOld;
        std::optional<std::string> Anew;
    };
    const Case cases[] = {
        {FileWriteMode::Create, "new", "new"},
        {FileWriteMode::Append, "old textnew", "new"},
        {FileWriteMode::CreateNew, {}, "new"},
        {FileWriteMode::Open, "new text", {}},
        {FileWriteMode::OpenOrCreate, "new text", "new"},
        {FileWriteMode::Truncate, "new", {}},
    };
    for (const auto& [mode, overOld, anew] : cases) {
        SCOPED_TRACE(static_cast<int>(mode));
        const auto old = _folder / "old";
        const auto missing = _folder / "missing";
        Files::Write(old, "old text");
        Files::Delete(missing);
        EXPECT_EQ(Settle(_files->WriteAllBytesAsync(old, "new", mode)).IsCompleted(), overOld.has_value());
        EXPECT_EQ(_files->ReadAllBytes(old), overOld.value_or("old text"));
        EXPECT_EQ(Settle(_files->WriteAllBytesAsync(missing, "new", mode)).IsCompleted(), anew.has_value());
        ASSERT_EQ(_files->FileExists(missing), anew.has_value());
        if (anew) {
            EXPECT_EQ(_files->ReadAllBytes(missing), *anew);
            const auto others = std::filesystem::status(missing).permissions() & std::filesystem::perms(077);
            EXPECT_EQ(others, std::filesystem::perms::none);
        }
        EXPECT_THROW(Settle(_files->WriteAllBytesAsync(_folder / "no folder" / "file", "new", mode)).Rethrow(),
                     IoError);
    }
}

TEST_F(FileSystemTests, ListsFilesAndFolders) {
    Settle(_files->CreateDirectoryAsync(_folder / "b" / "c")).Rethrow();
    for (const char* name : {"batch_2", "batch_1", "current", "b/batch_3", "b/c/batch_4"}) {
        Files::Write(_folder / name, "12345");
    }
    EXPECT_THAT(_files->EnumerateFiles(_folder, "batch_*"), ElementsAre(_folder / "batch_1", _folder / "batch_2"));
    EXPECT_THAT(_files->EnumerateFiles(_folder, "batch_*", true),
                ElementsAre(_folder / "b/batch_3", _folder / "b/c/batch_4", _folder / "batch_1", _folder / "batch_2"));
    EXPECT_THAT(_files->EnumerateDirectories(_folder), ElementsAre(_folder / "b"));
    EXPECT_THAT(_files->EnumerateDirectories(_folder, true), ElementsAre(_folder / "b", _folder / "b/c"));
    EXPECT_THAT(_files->EnumerateFiles(_folder / "missing", "*", true), IsEmpty());
    EXPECT_THAT(_files->EnumerateDirectories(_folder / "current"), IsEmpty());
    EXPECT_FALSE(_files->FileExists(_folder / "b"));
    EXPECT_FALSE(_files->DirectoryExists(_folder / "current"));
    EXPECT_EQ(_files->FileSize(_folder / "current"), 5);
    Settle(_files->TruncateFileAsync(_folder / "current", 3)).Rethrow();
    EXPECT_EQ(_files->ReadAllBytes(_folder / "current"), "123");
    EXPECT_THROW(Settle(_files->TruncateFileAsync(_folder / "missing", 3)).Rethrow(), IoError);
}

TEST_F(FileSystemTests, InABrowserAChangeEndsWhenItIsKept) {
    const auto clock = Make<SteppedClock>(UtcTime());
    const auto browser = std::make_shared<SlowBrowser>();
    const auto files = Make<WebFileSystem>(clock, browser);
    auto written = files->WriteAllBytesAsync(_folder / "a", "1");
    clock->Advance(Seconds(2.9));
    EXPECT_FALSE(written.IsFinished());
    EXPECT_EQ(files->ReadAllBytes(_folder / "a"), "1");
    browser->Kept.TryComplete();
    Settle(written).Rethrow();

    browser->Kept = {};
    auto deleted = files->DeleteFileAsync(_folder / "a");
    clock->Advance(Seconds(3));
    EXPECT_THROW(Settle(deleted).Rethrow(), TimeoutError);
    EXPECT_FALSE(files->FileExists(_folder / "a"));

    browser->Kept = {};
    auto created = files->CreateDirectoryAsync(_folder / "b");
    Workers::WaitUntilQuiet();
    browser->Kept.TryFail(std::make_exception_ptr(IoError("The quota is used up.")));
    EXPECT_THROW(Settle(created).Rethrow(), IoError);
}

}  // namespace Halcy::FileSystem

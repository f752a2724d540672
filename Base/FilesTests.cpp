/*
 * Checks the file functions on a real folder that the fixture provides. Where it can, a test looks
 * at the result through the system itself, with stat, mkfifo or a directory iterator, so that not
 * all rests on the functions under test. Threads stand in for several users of one file.
 */
#include "Base/Files.h"

#include <gmock/gmock.h>

#include <sys/stat.h>
#include <thread>

#include "Base/Testing/TestFolder.h"

namespace Base {

using testing::ElementsAre;
using testing::HasSubstr;

class FilesTests : public testing::Test {
protected:
    std::vector<std::string> Names(std::string_view pattern = "*") {
        std::vector<std::string> names;
        for (const auto& path : Files::List(_folder, pattern)) {
            names.push_back(path.filename().string());
        }
        return names;
    }

    const TestFolder _test;
    // This refers into _test, so _test must stay declared before it.
    const Files::Path& _folder = _test.Path;
};

TEST_F(FilesTests, WriteReplacesTheWholeFileOrNothing) {
    auto file = _folder / "state.json";
    std::string large(100'000, 'x');
    Files::Write(file, large);
    EXPECT_EQ(Files::Read(file), large);
    // The shorter second text shows that nothing of the 100,000 bytes is left behind, and its zero
    // byte that the length counts and not a terminator.
    Files::Write(file, std::string_view("a\0b", 3), Files::Private);
    EXPECT_EQ(Files::Read(file), std::string_view("a\0b", 3));
    struct stat status{};
    ::stat(file.c_str(), &status);
    EXPECT_EQ(status.st_mode & 0777, 0600);
    Files::Append(file, "c");
    EXPECT_EQ(Files::Size(file), 4);
    EXPECT_LT(std::chrono::system_clock::now() - Files::LastWrite(file), std::chrono::minutes(1));

    // What can't be replaced stays as it is, and no unfinished file is left.
    Files::CreateFolder(_folder / "taken" / "deep");
    EXPECT_THROW(Files::Write(_folder / "taken", "x"), IoError);
    EXPECT_THROW(Files::Write(_folder / "missing" / "file", "x"), IoError);
    // Counts state.json and the folder taken; a leftover from one of the failed writes would make
    // it three.
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(_folder), {}), 2);
}

TEST_F(FilesTests, ADeviceIsWrittenToAndNotReplaced) {
    const auto pipe = _folder / "pipe";
    ASSERT_EQ(::mkfifo(pipe.c_str(), 0600), 0);
    std::string read;
    // Opening a pipe blocks until its other end is opened too, so the reader needs a thread of its
    // own. Read() returns once Write() has closed its end.
    std::thread reader([&] { read = Files::Read(pipe); });
    Files::Write(pipe, "picture");
    reader.join();
    EXPECT_EQ(read, "picture");
    EXPECT_TRUE(std::filesystem::is_fifo(pipe));
}

TEST_F(FilesTests, WhatAKilledWriterLeftIsClearedAway) {
    auto old = _folder / "state.0.unfinished";
    auto young = _folder / "state.1.unfinished";
    Files::Append(old, "ha");
    Files::Append(young, "ha");
    // Two hours back is old enough for the next write of state to clear the file away.
    std::filesystem::last_write_time(old, std::filesystem::file_time_type::clock::now() - std::chrono::hours(2));
    Files::Write(_folder / "state", "whole");
    EXPECT_EQ(Files::Read(_folder / "state"), "whole");
    EXPECT_FALSE(Files::Exists(old));
    EXPECT_TRUE(Files::Exists(young));  // another process may still be writing it
}

TEST_F(FilesTests, WritersAtTheSameTimeNeverMixTheirTexts) {
    auto file = _folder / "state";
    std::vector<std::thread> writers;
    for (char letter : {'a', 'b', 'c'}) {
        writers.emplace_back([&, letter] {
            for (int i = 1; i < 50; i++) {
                Files::Write(file, std::string(i * 100, letter));
                auto text = Files::Read(file);
                // Each text is one letter repeated 100 to 4,900 times, so a second letter would
                // mean that two writes were mixed. A writer may read another's text, but never an
                // empty one, which front() needs.
                EXPECT_EQ(text.find_first_not_of(text.front()), std::string::npos);
            }
        });
    }
    for (auto& writer : writers) {
        writer.join();
    }
}

TEST_F(FilesTests, MovingAndDeleting) {
    Files::Write(_folder / "a", "1");
    Files::Write(_folder / "b", "2");
    EXPECT_THROW(Files::Move(_folder / "a", _folder / "b"), IoError);
    EXPECT_EQ(Files::Read(_folder / "b"), "2");
    Files::Move(_folder / "a", _folder / "c");
    EXPECT_FALSE(Files::Exists(_folder / "a"));
    Files::Delete(_folder / "c");
    Files::Delete(_folder / "c");
    EXPECT_FALSE(Files::Exists(_folder / "c"));
    Files::DeleteFolder(_folder);
    Files::DeleteFolder(_folder);
    EXPECT_FALSE(Files::Exists(_folder));
    try {
        Files::Read(_folder / "c");
        FAIL();
    } catch (const IoError& error) {
        EXPECT_THAT(error.Message(), HasSubstr((_folder / "c").string()));
    }
}

TEST_F(FilesTests, ListsByPattern) {
    for (const auto* name : {"round-10.json", "round-2.json", "round-2.json.bak", "notes.txt", "x.0.unfinished"}) {
        Files::Write(_folder / name, "");
    }
    Files::CreateFolder(_folder / "round-3.json");
    // Sorted as text, "10" comes before "2". The folder round-3.json matches the pattern, too, but
    // is no file.
    EXPECT_THAT(Names("round-*.json"), ElementsAre("round-10.json", "round-2.json"));
    EXPECT_THAT(Names("round-?.json*"), ElementsAre("round-2.json", "round-2.json.bak"));
    EXPECT_THAT(Names("*o*s*"), ElementsAre("notes.txt", "round-10.json", "round-2.json", "round-2.json.bak"));
    EXPECT_THAT(Names("*.jso"), ElementsAre());
    // Five files were written; x.0.unfinished is left out of the list, as is the folder.
    EXPECT_EQ(Names().size(), 4u);
    EXPECT_TRUE(Files::List(_folder / "missing").empty());
}

TEST_F(FilesTests, NamesFromDataStayInside) {
    EXPECT_EQ(Files::Inside("/data", "rounds/1.json"), "/data/rounds/1.json");
    // Two dots inside a name are allowed; what is refused is ".." as a whole part of the path.
    EXPECT_EQ(Files::Inside("/data", "a..b"), "/data/a..b");
    for (std::string_view name :
         {std::string_view(""), std::string_view("/etc/passwd"), std::string_view("../a"),
          std::string_view("a/../../b"), std::string_view("a/.."), std::string_view("a\0b", 3)}) {
        EXPECT_THROW(Files::Inside("/data", name), ArgumentError) << name;
    }
}

TEST_F(FilesTests, AsyncFormsRunOnTheWorkers) {
    auto file = _folder / "state";
    auto flow = [](Files::Path path) -> Task<std::string> {
        co_await Files::WriteAsync(path, "text");
        co_return co_await Files::ReadAsync(path);
    };
    auto read = flow(file);
    auto missing = Files::ReadAsync(_folder / "missing");
    CancellationSource source;
    source.Cancel();
    // Cancelled before it began, so this write can't replace the text that flow reads back.
    EXPECT_EQ(Files::WriteAsync(file, "other", Files::Shared, source.Token()).Status(), TaskStatus::Cancelled);
    // The results below are read without awaiting them, so the work must be done first.
    Workers::WaitUntilQuiet();
    EXPECT_EQ(read.State()->Value, "text");
    EXPECT_EQ(missing.Status(), TaskStatus::Failed);
}

}  // namespace Base

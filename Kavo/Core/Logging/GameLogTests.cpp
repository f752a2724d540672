/*
 * Tests the log as LoggingInstaller sets it up, and two of its targets alone. The fixture captures
 * both output streams, installs the log into a scope of its own, and puts the earlier
 * configuration back at the end. Its tests write through the log, the engine's console and the
 * handlers for unhandled errors, then compare what the terminal got with what the memory kept.
 * End() can be called once per test, because it also ends the capture.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include <thread>

#include "Base/Files.h"
#include "Base/Testing/CapturedErrors.h"
#include "Engine/Console.h"
#include "Kavo/Core/Logging/DisposableSyncFileTarget.h"
#include "Kavo/Core/Logging/LoggingInstaller.h"
#include "Kavo/Core/Logging/RingBufferLogTarget.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

class GameLogTests : public testing::Test {
protected:
    GameLogTests() {
        // Capturing starts before the install, so that the first line, which tells of the new
        // LogManager, is caught too.
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        ContainerBuilder builder;
        builder.Install<LoggingInstaller>();
        _scope = builder.Build();
    }
    // The log is shared by the whole process, so later tests would otherwise write into the
    // targets of this one.
    ~GameLogTests() override { LogManager::Init(_before->Config()); }

    // Disposes the scope, and returns what standard output and standard error got until then.
    std::pair<std::string, std::string> End() {
        // Disposed while the capture still runs, so that a line written during the clean-up would
        // be seen.
        _scope->Dispose();
        auto output = testing::internal::GetCapturedStdout();
        return {std::move(output), testing::internal::GetCapturedStderr()};
    }
    // The ring joins its lines into one text, so index 0 holds them all. at() throws if nothing
    // was logged.
    std::string Kept() { return _scope->Resolve<ILogsProvider>()->GetLastLogs(1).at(0); }

    const CapturedErrors _errors;
    // Set before the constructor's body runs, so this is the manager from before the install.
    Ref<LogManager> _before = LogManager::Default();
    Ref<Resolver> _scope;
};

std::size_t CountOf(std::string_view part, std::string_view text) {
    std::size_t count = 0;
    // Goes on one character after each match, so overlapping ones count too: "aa" stands twice in
    // "aaa".
    for (auto at = text.find(part); at != text.npos; at = text.find(part, at + 1)) {
        ++count;
    }
    return count;
}

}  // namespace

TEST_F(GameLogTests, ShowsEachLineOnceOnTheTerminalAndKeepsIt) {
    std::vector<std::string> console;
    const auto listening = Console::Written().Subscribe(
        [&](const std::string& text, const std::string&, Console::Level) { console.push_back(text); });
    const auto log = LogManager::Default()->GetLogger("Shop");
    // Below Info, the lowest level that the installer lets through.
    log.Debug("unseen");
    log.Warn("a line");
    Console::Write(Console::Level::Error, "from the engine", "Scene.cpp");
    ReportUnhandled(std::make_exception_ptr(TimeoutError("survived")));
    // A cancellation is not logged, which is why the kept text must still end with "survived".
    ReportUnhandled(std::make_exception_ptr(OperationCanceled()));

    const auto kept = Kept();
    EXPECT_THAT(kept, HasSubstr(">>> LogManager initialized"));
    EXPECT_THAT(kept, HasSubstr("|Shop|-|a line\r\n"));
    // The break between message and stack stays "\n"; only the end of the entry is "\r\n".
    EXPECT_THAT(kept, HasSubstr("|Engine|-|from the engine\nScene.cpp\r\n"));
    EXPECT_THAT(kept, EndsWith("|UnhandledException|-|Unhandled exception: TimeoutException : survived\r\n"));
    EXPECT_THAT(kept, Not(HasSubstr("unseen")));
    // The engine's message comes up once and without the marker. Its copy in the log must not
    // appear here as another line.
    EXPECT_THAT(console, ElementsAre(EndsWith("a line\r\n"), "from the engine", EndsWith("survived\r\n")));
    EXPECT_THAT(console.front(), testing::StartsWith("[KAVO] "));

    const auto [output, errors] = End();
    // The terminal and the memory got the same lines, and disposing the scope added none.
    EXPECT_EQ(output, kept);
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(GameLogTests, AfterItsScopeEachLineStillStandsOnceOnTheTerminal) {
    const auto log = LogManager::Default()->GetLogger("Shop");
    // From here on, the log writes to the terminal only, and the engine may use the terminal
    // itself again. End() disposes the scope a second time, which must change nothing.
    _scope->Dispose();
    log.Info("the last line");
    Console::Info("of the engine");
    const auto [output, errors] = End();
    // Both streams are searched together, because it doesn't matter which of them shows the line.
    EXPECT_EQ(CountOf("the last line", output + errors), 1);
    EXPECT_EQ(CountOf("of the engine", output + errors), 1);
}

TEST(GameLogDeathTest, TheLastLineTellsWhyTheProcessEnds) {
    EXPECT_DEATH(
        {
            ContainerBuilder builder;
            builder.Install<LoggingInstaller>();
            dup2(STDERR_FILENO, STDOUT_FILENO);
            std::thread([] { throw IoError("No disk"); }).join();
        },
        "FATAL.*UnhandledException.*Unhandled exception: IOException : No disk");
}

// Runs a ring of three slots past its end. "1" and "2" fill slots 0 and 1, and the next three
// lines go to slots 2, 0 and 1, so that reading starts at slot 2 again.
TEST(RingBufferLogTargetTests, KeepsTheLatestLinesAndCutsLongOnes) {
    RingBufferLogTarget ring(nullptr, 3);
    EXPECT_THAT(ring.GetLastLogs(1000), IsEmpty());
    ring.Write("1\r\n");
    ring.Write("2\r\n");
    EXPECT_THAT(ring.GetLastLogs(1), ElementsAre("1\r\n2\r\n"));
    // With one "é" the line has 4096 UTF-16 units but 4097 bytes, and stays whole. With two and
    // the line end it has 4099 units, and is cut after the first "é".
    const std::string letters(4095, 'x');
    for (const auto& line : {letters + "é", letters + "éé\r\n", std::string("4\r\n")}) {
        ring.Write(line);
    }
    EXPECT_THAT(ring.GetLastLogs(1000), ElementsAre(letters + "é" + letters + "é...\n4\r\n"));
}

TEST(DisposableSyncFileTargetTests, ReadsBackTheNewestFilesAndHasOneOpen) {
    std::string pattern = (std::filesystem::temp_directory_path() / "logs-XXXXXX").string();
    // mkdtemp() writes the real name over the X's and makes this folder only. "Logs" is left for
    // the target to create.
    const std::filesystem::path folder = mkdtemp(pattern.data());
    const auto first = Make<DisposableSyncFileTarget>(folder / "Logs" / "first");
    first->Write("1");
    std::filesystem::last_write_time(folder / "Logs" / "first", std::filesystem::file_time_type::min());
    const auto second = Make<DisposableSyncFileTarget>(folder / "Logs" / "second");
    // Making the second target has closed the first, so this text must not reach the file.
    first->Write("dropped");
    second->Write("2");
    EXPECT_THAT(second->GetLastLogs(1), ElementsAre("2"));
    EXPECT_THAT(second->GetLastLogs(5), ElementsAre("2", "1"));
    second->Dispose();
    // A disposed target drops what it is given, but can still read the folder.
    second->Write("dropped");
    EXPECT_THAT(second->GetLastLogs(1), ElementsAre("2"));
    std::filesystem::remove_all(folder);
}

}  // namespace Kavo::Core

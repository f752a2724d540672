/*
 * Tests the path of a message from the factory through a logger to each kind of target, and how
 * the emergency log forgets. RecordingTarget serves both as a target and as a class whose name the
 * loggers bear. The clock is stepped by hand, so ages are exact.
 */
#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/Corbel.V6/Logging/AnnaloTarget.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"
#include "Libraries/Corbel.V6/Logging/EmergencyLog.h"

namespace Corbel::V6 {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

// Keeps entries as text.
struct RecordingTarget : ICorbelLogTarget {
    // Must copy, since the entry's texts end with the call.
    void Handle(const LogEntry& entry) override {
        Lines.push_back(std::string(entry.Tag) + ": " + std::string(entry.Message));
    }
    std::vector<std::string> Lines;
};

// Needed only for its type name, which has two arguments to shorten.
template <class TOuter, class TInner>
struct Codec {};

TEST(CorbelLogger, WritesUpToItsLevelUnderTheNameOfItsClass) {
    auto target = std::make_shared<RecordingTarget>();
    CorbelLoggerFactory factory({.Level = LogLevel::Warning, .Targets = {target}});
    auto shared = factory.Create<RecordingTarget>();
    // The same pointer shows that the logger is cached.
    EXPECT_EQ(shared, factory.Create<RecordingTarget>());
    shared->Error("1");
    shared->WarnFormat("{0}", 2);
    shared->Info("3");
    shared->DebugFormat("{0}", 4);
    // Has another type name and so its own count; the next two still get the numbers 1 and 2.
    factory.CreateTracked<Codec<std::string, std::vector<RecordingTarget>>>();
    factory.CreateTracked<Codec<std::string, RecordingTarget>>()->Error("5");
    factory.CreateTracked<Codec<std::string, RecordingTarget>>()->Error("6");
    EXPECT_THAT(target->Lines, ElementsAre("RecordingTarget: 1", "RecordingTarget: 2",
                                           "Codec<string,RecordingTarget>|InstanceId=1|: 5",
                                           "Codec<string,RecordingTarget>|InstanceId=2|: 6"));
    // The default configuration excludes even errors.
    EXPECT_FALSE(CorbelLoggerFactory().Create<RecordingTarget>()->IsEnabled(LogLevel::Error));
}

TEST(AnnaloTarget, WritesIntoTheAppsLog) {
    Annalo::CapturedLog log;
    CorbelLoggerFactory factory({"Messaging", LogLevel::Trace, {std::make_shared<AnnaloTarget>()}});
    factory.Create<RecordingTarget>()->Warn("lost", std::make_exception_ptr(IoError("cut")));
    // Has no scope, so the expected line has no dot before the class name.
    CorbelLoggerFactory({.Level = LogLevel::Trace, .Targets = {std::make_shared<AnnaloTarget>()}})
        .CreateTracked<RecordingTarget>()
        ->Error("gone");
    EXPECT_THAT(log.Lines(), ElementsAre("WARN |Corbel|Messaging.RecordingTarget|lost --> IOException : cut",
                                         "ERROR|Corbel|RecordingTarget|InstanceId=1||gone"));
}

TEST(EmergencyLog, KeepsWhatIsRecentOrLittle) {
    auto clock = Make<SteppedClock>(UtcTime());
    // Each message below has four characters, so two exceed MinSize and three reach MaxSize.
    EmergencyLog log(clock, {.Window = Seconds(300), .MinSize = 6, .MaxSize = 12});
    auto write = [&](std::string_view message, std::exception_ptr error = nullptr) {
        log.Handle({LogLevel::Warning, "Scope", "Tag", message, std::move(error)});
    };
    // A cause inside the error, to see both in the line, outermost first.
    write("old1", std::make_exception_ptr(IoError("lost", std::make_exception_ptr(TimeoutError("late")))));
    EXPECT_THAT(log.Text(),
                testing::MatchesRegex("[0-9]+:[0-9]+:[0-9]+:[0-9]+\\|Warning\\|[0-9]+\\|False\\|Tag\\|old1\\|"
                                      "    ====> IOException:'lost'    ====> TimeoutException:'late'\n"));
    write("old2");
    clock->Advance(Seconds(300));
    // The size is 8, above the minimum, but an age of exactly 300 seconds isn't over the window.
    // Both old items stay and the size becomes 12.
    write("new1");  // those before are just young enough
    clock->Advance(Seconds(0.1));
    // Time alone removes nothing; that waits for the next entry.
    EXPECT_THAT(log.Text(), HasSubstr("old1"));
    // At size 12 "old1" goes for the maximum. At 8 "old2" goes for its age of 300.1 seconds. That
    // leaves 4, and 8 with this one.
    write("new2");  // now they are too many and too old
    EXPECT_THAT(log.Text(), Not(HasSubstr("old1")));
    EXPECT_THAT(log.Text(), Not(HasSubstr("old2")));
    write("new3");
    // "new3" has brought the size to 12 again, so "new1" goes although it is recent.
    write("new4");
    EXPECT_THAT(log.Text(), Not(HasSubstr("new1")));
    EXPECT_THAT(log.Text(), HasSubstr("new2"));
}

}  // namespace Corbel::V6

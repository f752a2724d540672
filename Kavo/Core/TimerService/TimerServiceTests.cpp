/*
 * Checks timers against a simulated game whose frames the tests advance by hand. The fixture
 * subscribes to the timers it creates and gathers the seconds left in Ticks and the ids of ended
 * timers in Ended, so a test steps the game and then compares both. The last tests schedule
 * callbacks by the server's clock and wait through the installer's bindings.
 */
#include <gmock/gmock.h>

#include "Base/Http.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Core/TimerService/ServerTime.h"
#include "Kavo/Core/TimerService/TaskTimerSource.h"
#include "Kavo/Core/TimerService/TimerService.h"
#include "Kavo/Core/TimerService/TimerServiceInstaller.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {
namespace {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::IsEmpty;

struct TimerServiceTests : testing::Test {
    // Runs before the members are destroyed, so the service is disposed while the game still
    // exists.
    ~TimerServiceTests() override { Timers->Dispose(); }

    // The timers of a test share Ended, so "aa" means that two timers named a have ended.
    Ref<Timer> Create(std::string id, TimerType type, std::int64_t seconds) {
        auto timer = Timers->CreateTimer(id, type, seconds);
        Subscriptions.push_back(timer->TimerTicked.Subscribe([this](std::int64_t left) { Ticks.push_back(left); }));
        Subscriptions.push_back(timer->TimerEnded.Subscribe([this](const std::string& ended) { Ended += ended; }));
        return timer;
    }
    // Leaves the list empty, so each check sees just the ticks since the one before.
    std::vector<std::int64_t> TakeTicks() { return std::exchange(Ticks, {}); }

    // Declared before Timers, so that it is made first and destroyed last.
    TestGame Game;
    const Ref<TimerService> Timers = Make<TimerService>();
    std::vector<Subscription> Subscriptions;
    std::vector<std::int64_t> Ticks;
    std::string Ended;
};

TEST_F(TimerServiceTests, GameTimeCarriesFractionsAndStandsStill) {
    auto timer = Create("a", TimerType::Scaled, 5);
    Game.StepFrame(0.5);
    EXPECT_THAT(TakeTicks(), IsEmpty());
    Game.StepFrame(0.5);
    EXPECT_THAT(TakeTicks(), ElementsAre(4));
    // 3.5 seconds have passed, of which three whole ones count: 5 - 3 = 2. The frame gives a
    // single tick, without one for the 3 it leapt over.
    Game.StepFrame(2.5);
    EXPECT_THAT(TakeTicks(), ElementsAre(2));
    // At scale 0 the ten seconds count for nothing, and the half second carried from before
    // survives: the next 0.5 completes the fourth second.
    Game.Loop.SetTimeScale(0);
    Game.Step(10);
    Game.Loop.SetTimeScale(1);
    EXPECT_THAT(TakeTicks(), IsEmpty());
    Game.StepFrame(0.5);
    EXPECT_THAT(TakeTicks(), ElementsAre(1));
    EXPECT_EQ(Ended, "");
    Game.StepFrame(1);
    EXPECT_THAT(TakeTicks(), ElementsAre(0));
    EXPECT_EQ(Ended, "a");
    EXPECT_FALSE(Timers->HasTimer("a"));
}

TEST_F(TimerServiceTests, RealTimePassesInPausesAndDropsFractions) {
    auto timer = Create("a", TimerType::Unscaled, 60);
    // This frame counts one second and drops its 0.9. Had that been carried, the next frame would
    // make 2.8 in all and tick 58 as well.
    Game.StepFrame(1.9);
    Game.StepFrame(0.9);
    EXPECT_THAT(TakeTicks(), ElementsAre(59));
    Game.Loop.SetPaused(true);
    // The frame before gave no tick, so its 0.9 was kept: with these 40.1 it makes 41 seconds, and
    // 59 - 41 = 18.
    Game.StepFrame(40.1);
    EXPECT_THAT(TakeTicks(), ElementsAre(18));
    // Far more time than is left still gives one tick of 0, not a negative number.
    Game.StepFrame(1000);
    EXPECT_THAT(TakeTicks(), ElementsAre(0));
    EXPECT_EQ(Ended, "a");
}

TEST_F(TimerServiceTests, OfTwoWithOneNameEachEndsByItself) {
    auto older = Create("a", TimerType::Unscaled, 5);
    auto younger = Create("a", TimerType::Unscaled, 2);
    EXPECT_EQ(Timers->GetTimer("a"), older);
    // Ends the younger alone. If an end removed timers by their id, the older one would go with
    // it.
    Game.Step(2);
    EXPECT_EQ(Ended, "a");
    EXPECT_EQ(Timers->GetTimer("a"), older);
    Game.Step(3);
    EXPECT_EQ(Ended, "aa");
    EXPECT_FALSE(Timers->HasTimer("a"));
}

TEST_F(TimerServiceTests, HandlersMayChangeTheTimers) {
    Create("a", TimerType::Unscaled, 1);
    Create("b", TimerType::Unscaled, 1);
    Create("c", TimerType::Unscaled, 2);
    auto first = Timers->GetTimer("a")->TimerEnded.Subscribe([this](const std::string&) {
        // The flag decides whether the end is raised: b goes silently, though it was due now,
        // while c is reported a second early. The new d has to wait for its own second.
        Timers->RemoveTimer("b", false);
        Timers->RemoveTimer("c", true);
        Create("d", TimerType::Unscaled, 1);
    });
    // The exception is reported as an error and stops neither the service nor e, which ends after
    // it.
    auto failing = Timers->GetTimer("a")->TimerEnded.Subscribe([](const std::string&) { throw IoError("no disk"); });
    Create("e", TimerType::Unscaled, 1);
    Game.Step(1);
    EXPECT_EQ(Ended, "ace");
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre("IOException : no disk"));
    Game.Step(1);
    EXPECT_EQ(Ended, "aced");
}

TEST_F(TimerServiceTests, WhatIsOverStaysOver) {
    Annalo::CapturedLog log;
    auto timer = Create("a", TimerType::Unscaled, 5);
    timer->ChangeDuration(2);
    EXPECT_EQ(Timers->GetActiveTimer("a"), timer);
    Game.Step(2);
    EXPECT_EQ(Ended, "a");
    timer->ChangeDuration(5);
    EXPECT_TRUE(timer->HasTimerEnded());
    EXPECT_THAT(log.Lines(),
                ElementsAre("WARN |ErrorHandler|Unwanted Timer behavior: Tried to change remaining time of an already "
                            "finished timer (Id: a)!"));

    // A timer that no longer runs, a blank id, no duration and a negative one all give an ended
    // timer instead of null. Create() relies on that when it subscribes to the result.
    for (const auto& none : {Timers->GetActiveTimer("a"), Create(" ", TimerType::Scaled, 5),
                             Create("a", TimerType::Unscaled, 0), Create("a", TimerType::Scaled, -5)}) {
        EXPECT_TRUE(none->HasTimerEnded());
        EXPECT_FALSE(Timers->HasTimer("a"));
    }
    // The warning from before and three more lines from these calls.
    EXPECT_EQ(log.Lines().size(), 4u);
    Game.Step(2);
    EXPECT_EQ(Ended, "a");
}

TEST_F(TimerServiceTests, CallsWhenTheServersClockIsThere) {
    Annalo::CapturedLog log;
    auto source = Make<TaskTimerSource>();
    auto start = ServerTime::UtcNow();
    auto schedule = [&](char name, TimeSpan after) {
        return source->ScheduleAt(start + after, [this, name] { Ended += name; });
    };
    auto past = schedule('a', -1h);
    auto late = schedule('b', 12min);
    auto calledOff = schedule('c', 12min);
    auto failing = source->ScheduleAt(start, [] { throw IoError("no disk"); });
    // Even a time already past is not called from within ScheduleAt(), but in a later frame.
    EXPECT_EQ(Ended, "");
    Game.StepFrame();
    EXPECT_EQ(Ended, "a");
    EXPECT_THAT(log.Lines(), ElementsAre("ERROR|TaskTimerSource|no disk --> IOException : no disk"));

    // After the first five minutes the server turns out to be six minutes ahead.
    ServerTime::Observe(ServerTime::UtcNow() + 6min, 0s);
    // The frames add up to 299 + 2 + 59 = 360 seconds, which with the six minutes ahead make the
    // 12 that b waits for. A wait fixed at the start would still have half its length to go.
    Game.StepFrame(299);
    // Letting go of the subscription calls c off. It was due together with b, so otherwise it
    // would show up in Ended at the last step.
    calledOff.Reset();
    EXPECT_EQ(Ended, "a");
    Game.Step(2);
    EXPECT_EQ(Ended, "a");
    Game.Step(59);
    EXPECT_EQ(Ended, "ab");
}

TEST(TimerServiceInstallerTests, LibrariesWaitByTheGamesClock) {
    TestTree tree([](ContainerBuilder& builder) {
        builder.Install<TimerServiceInstaller>();
        builder.Register<HttpTransport>(Lifetime::Singleton);
    });
    EXPECT_TRUE(tree.Resolve<HttpTransport>());
    // The wait goes by stepped game time: unfinished after 0.9 seconds, finished after 1.1. The
    // margin of 0.1 on both sides keeps the checks away from the exact second.
    auto wait = tree.Resolve<IDelays>()->Delay(1s);
    tree.Game.Step(0.9);
    EXPECT_FALSE(wait.IsFinished());
    tree.Game.Step(0.2);
    EXPECT_TRUE(wait.IsFinished());
}

}  // namespace
}  // namespace Kavo::Core

/*
 * Tests what a round does over time: calling balls, holding them back, waiting for daubs,
 * measuring pauses and ending. Time moves in two ways: _game.Step plays frames, while a pause adds
 * its seconds at a stroke without frames. Services that share _bus and _pauses are stopped or
 * disposed after each case, or they would go on answering the next one.
 */
#include <gmock/gmock.h>

#include "Base/Testing/CapturedErrors.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallFtueService.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallService.h"
#include "Kavo/Bingo/Modules/Core/Room/Events/IBingoRoomEventBus.h"
#include "Kavo/Bingo/Modules/Core/Round/BingoRoundModule.h"
#include "Kavo/Bingo/Modules/Core/Round/RoundCompletionService.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/ApplicationPauseTracker.h"
#include "Kavo/Bingo/Modules/Core/Round/Timer/RoundTimerService.h"
#include "Kavo/Bingo/Testing/TestCards.h"
#include "Kavo/Bingo/Testing/TestPauses.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::Round {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The clock on which the start times below are given, so Now() - 9 means a round that began 9
// seconds ago.
float Now() {
    return static_cast<float>(FrameClockOfProcess().Scaled());
}

// A device whose player sets its clock.
class Device final : public Object, public ClientLibraries::Common::IApplicationStateMonitor, public IClock {
public:
    Event<>& ApplicationPause() override { return _paused; }
    Event<>& ApplicationResume() override { return _resumed; }
    UtcTime UtcNow() const override { return Date; }
    TimeSpan Elapsed() const override { return Time; }

    // Date is what the player can set, Time what really passed. They move apart, so a test can
    // tell which one is used.
    UtcTime Date{Seconds(1'767'600'000)};
    TimeSpan Time = Seconds(1000);

private:
    Event<> _paused;
    Event<> _resumed;
};

}  // namespace

class RoundTimingTests : public testing::Test {
protected:
    TestGame _game;
    const Ref<Room::BingoRoomEventBus> _bus = Make<Room::BingoRoomEventBus>();
    const Ref<TestPauses> _pauses = Make<TestPauses>();
};

TEST_F(RoundTimingTests, OneBallAnIntervalAndThoseOfAPauseAtOnce) {
    std::vector<int> called;
    auto subscription = _bus->Subscribe<Room::BallCalledEvent>(
        [&](const Room::BallCalledEvent& event) { called.push_back(event.BallNumber); });
    auto balls = Make<BallCaller::BallService>(_bus, _pauses);
    balls->Start({11, 12, 13, 14, 15, 16}, Now(), 4);
    _game.Step(0.5);
    EXPECT_THAT(called, ElementsAre(11));
    _game.Step(4);
    EXPECT_THAT(called, ElementsAre(11, 12));
    // 4.5 seconds have passed, so 9 more make 13.5: the balls due at 8 and 12 come at once. The
    // fifth stays due at 16, between the 15.5 and 16.5 that the next two steps reach.
    _pauses->Pause(9);
    EXPECT_THAT(called, ElementsAre(11, 12, 13, 14));
    _game.Step(2);
    EXPECT_THAT(called, ElementsAre(11, 12, 13, 14)) << "The next one keeps its time.";
    _game.Step(1);
    EXPECT_THAT(called, ElementsAre(11, 12, 13, 14, 15));
    balls->Stop();
    // Long enough for the sixth ball, due at 20, had the service not stopped.
    _game.Step(8);
    EXPECT_EQ(called.size(), 5u);

    called.clear();
    // The balls due at 0, 4 and 8 lie in the past and come within Start, without a frame.
    balls->Start({21, 22, 23, 24}, Now() - 9, 4);
    EXPECT_THAT(called, ElementsAre(21, 22, 23)) << "The round has begun without him.";
    balls->Dispose();
}

TEST_F(RoundTimingTests, AllBallsComeBeforeTheRoundEndsWhateverPausesItHas) {
    struct Pause {
        double After;  // seconds of play
        float Seconds;
    };
    // The round has 10 balls at 3 seconds, 30 in all. In the second case 26.5 seconds are gone
    // after the pause, with one ball called, so nine have to fit into the 3.1 seconds before the
    // check.
    for (const auto& pauses : std::vector<std::vector<Pause>>{
             {{1, 20}}, {{1, 25.5f}}, {{1, 17}, {0.9, 2}, {0.9, 2}}, {{1, 10}, {0.9, 5}, {0.9, 5}, {0.9, 2}}}) {
        SCOPED_TRACE(Text::Format("{0} pauses", pauses.size()));
        auto balls = Make<BallCaller::BallService>(_bus, _pauses);
        balls->SetCatchUpInterval(1);
        balls->Start(std::vector<int>(10, 7), Now(), 3);
        double left = 30;
        for (const auto& pause : pauses) {
            _game.Step(pause.After);
            _pauses->Pause(pause.Seconds);
            left -= pause.After + static_cast<double>(pause.Seconds);
        }
        _game.Step(left - 0.4);
        EXPECT_THAT(balls->RemainingBalls(), IsEmpty());
        balls->Dispose();
    }
}

TEST_F(RoundTimingTests, TheBufferHoldsTheBallsBack) {
    auto balls = Make<BallCaller::BallService>(_bus, _pauses);
    int emptied = 0;
    auto subscription = balls->Emptied().Subscribe([&] { emptied++; });
    balls->Extend(2);
    balls->Start({1, 2, 3, 4}, Now(), 2);
    // The balls are due at 0, 2, 4 and 6. The buffer lets two out; the third finds it empty at 4
    // and waits.
    _game.Step(5);
    EXPECT_EQ(emptied, 1);
    EXPECT_TRUE(balls->IsEmpty());
    EXPECT_THAT(balls->RemainingBalls(), ElementsAre(3, 4));
    balls->Extend(5);
    // The third ball is overdue and comes almost at once, while the fourth stays back.
    _game.Step(0.1);
    EXPECT_THAT(balls->RemainingBalls(), ElementsAre(4));
    balls->Dispose();
}

TEST_F(RoundTimingTests, InTheWelcomeRoundEachBallWaitsForItsDaub) {
    auto card = BingoCards::MakeTestCard(1, 3);
    auto daub = [&](int number) { _bus->Publish(Room::CellValidDaubedEvent{card->CellsByIndexes().at(number - 1)}); };
    struct Case {
        const char* Name;
        float Interval;
        double DaubAfter;
        float PauseSeconds;  // a second after the call
        double NextAfter;
    };
    // The next ball comes at the later of two moments: the daub, and the interval less any pause,
    // which is at least 1 second when nothing pauses. Paused: 6 - 3 = 3. Paused for long: the
    // interval is used up, but the daub comes at 2.
    for (const auto& test :
         {Case{"quick", 3, 0.5, 0, 3}, Case{"slow", 3, 5, 0, 5}, Case{"short interval", 0.5f, 0.1, 0, 1},
          Case{"paused", 6, 0.5, 3, 3}, Case{"paused for long", 3, 2, 10, 2}}) {
        SCOPED_TRACE(test.Name);
        std::vector<float> calls;
        auto subscription =
            _bus->Subscribe<Room::BallCalledEvent>([&](const Room::BallCalledEvent&) { calls.push_back(Now()); });
        auto balls = Make<BallCaller::BallFtueService>(_bus, _pauses, Make<TestVibration>());
        balls->Start({7, 8}, 0, test.Interval);
        daub(8);  // too early to count
        for (double time = 0; time < 12; time += 0.1) {
            // Adding up 0.1 is not exact, so the moment is matched within a margin.
            if (std::abs(time - test.DaubAfter) < 0.01) {
                daub(7);
            }
            if (test.PauseSeconds > 0 && std::abs(time - 1) < 0.01) {
                _pauses->Pause(test.PauseSeconds);
            }
            _game.StepFrame(0.1);
        }
        ASSERT_EQ(calls.size(), 2u);
        EXPECT_NEAR(calls[1] - calls[0], test.NextAfter, 0.25);
        balls->Dispose();
    }
}

TEST_F(RoundTimingTests, APauseIsAsLongAsItWasWhateverTheDateSays) {
    const auto device = Make<Device>();
    const auto pauses = Make<ApplicationPauseTracker>(device, device);
    std::vector<float> lengths;
    const auto resumed = pauses->Resumed().Subscribe([&](float seconds) { lengths.push_back(seconds); });
    // Begun before the pauses, which use up 2 + 2 of its 5 seconds; the steps of 0.5 and 0.6 then
    // reach 4.5 and 5.1.
    const auto wait = Make<AppPauseAwareDelay>(pauses, device)->WaitForSecondsAsync(5, {});
    for (const int seconds : {3600, -7200}) {
        device->ApplicationPause().Raise();
        device->Time += Seconds(2);
        device->Date += Seconds(seconds);
        device->ApplicationResume().Raise();
    }
    EXPECT_THAT(lengths, ElementsAre(2, 2));
    _game.Step(0.5);
    EXPECT_FALSE(wait.IsFinished());
    _game.Step(0.6);
    EXPECT_TRUE(wait.IsFinished());
}

TEST_F(RoundTimingTests, ARoundEndsOnceByWhateverComesFirst) {
    struct Case {
        const char* Name;
        int GraceMs;
        float PauseSeconds;
        bool AreBingosGone;
        double EndsAfter;  // 0: never, the player is sent out
    };
    // The timer runs 10 seconds: a grace of 3 gives 13, a pause of 4 leaves 6. With no bingos left
    // the grace starts at once, so 2, and the timer's expiry at 10 must not end the round again.
    for (const auto& test : {Case{"time", 0, 0, false, 10}, Case{"time and grace", 3000, 0, false, 13},
                             Case{"a short pause", 0, 4, false, 6}, Case{"missed in a pause", 3000, 60, false, 0},
                             Case{"no bingos left", 2000, 0, true, 2}}) {
        SCOPED_TRACE(test.Name);
        auto info = Make<BingoRoundInfoProvider>();
        info->Collect({.RoundEndGracePeriod = {{.GracePeriodMs = test.GraceMs}}}, Room::ModuleUpdateSource::CitySelect);
        auto timer = Make<RoundTimerService>(_pauses);
        auto exit = Make<Room::RoundExitService>();
        auto completion =
            Make<RoundCompletionService>(timer, _bus, exit, info, Make<AppPauseAwareDelay>(_pauses, _game.Clock));
        std::vector<float> ends;
        float start = Now();
        auto subscription = _bus->Subscribe<Room::RoundEndedEvent>(
            [&](const Room::RoundEndedEvent&) { ends.push_back(Now() - start); });
        // Comes before the timer starts, so its expiry finds a subscriber. No cards are needed, as
        // no bingo is received here.
        completion->Start({});
        timer->Start(10, start);
        if (test.AreBingosGone) {
            _bus->Publish(Room::BingosLeftChangedEvent{0});
        }
        if (test.PauseSeconds > 0) {
            _pauses->Pause(test.PauseSeconds);
        }
        // Covers the latest end, 13, with room for a second one to show.
        _game.Step(16);
        if (test.EndsAfter > 0) {
            EXPECT_THAT(ends, ElementsAre(testing::FloatNear(static_cast<float>(test.EndsAfter), 0.1f)));
        } else {
            EXPECT_THAT(ends, IsEmpty());
            EXPECT_EQ(exit->Reason(), Room::RoundExitReason::RoundTimeOver);
        }
        completion->Stop();
        timer->Stop();
    }
}

}  // namespace Kavo::Bingo::Round

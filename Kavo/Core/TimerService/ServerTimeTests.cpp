/*
 * Checks which answers ServerTime accepts and how it counts seconds, without waiting for real
 * time. Each test has a clock of its own and a frame loop that advances it. Accepted answers
 * outlive a test but hold for one clock only, so a new clock starts without a correction. That is
 * why Restart() is enough between the cases of a table.
 */
#include "Kavo/Core/TimerService/ServerTime.h"

#include <gtest/gtest.h>

#include "Base/SteppedClock.h"
#include "Engine/Frames/FrameLoop.h"

namespace Kavo::Core {
namespace {

using namespace std::chrono_literals;

// A device whose owner may set its clock.
class DeviceClock final : public SteppedClock {
public:
    DeviceClock() : SteppedClock(UtcTime(1'767'600'000s)) {}
    // Shifts the time of day but not Elapsed(). ServerTime compares the two to notice that the
    // clock was set.
    UtcTime UtcNow() const override { return SteppedClock::UtcNow() + SetBy; }
    TimeSpan SetBy = 0s;
};

struct ServerTimeTests : testing::Test {
    // Another run of the program, at the same time of day.
    void Restart() {
        // The old loop ends before the next one is made with the new clock.
        Loop.reset();
        Clock = Make<DeviceClock>();
        Loop.emplace(Clock);
    }
    // An answer that puts the server's clock so far ahead of the device's.
    void Observe(TimeSpan ahead, TimeSpan roundTrip) const {
        // Takes off what ServerTime adds for rounding and travel. For 1 h ahead and a round trip
        // of 2 s, the date is 1 h - 1.5 s ahead; ServerTime adds 0.5 s and 1 s, which gives an
        // offset of exactly 1 h.
        ServerTime::Observe(Clock->UtcNow() + ahead - 500ms - roundTrip / 2, roundTrip);
    }
    TimeSpan Offset() const { return ServerTime::UtcNow() - Clock->UtcNow(); }

    Ref<DeviceClock> Clock = Make<DeviceClock>();
    std::optional<FrameLoop> Loop{std::in_place, Clock};
};

// The limits themselves still count, one tick more doesn't. The largest difference applies to the
// bare date: 3650 days + 1.5 s with a round trip of 2 s gives a date exactly 3650 days ahead.
TEST_F(ServerTimeTests, OnlyPlausibleAnswersCount) {
    const struct {
        TimeSpan Ahead;
        TimeSpan RoundTrip;
        bool Counts;
    } cases[] = {
        {1h, 2s, true},
        {1h, 2s + TimeSpan(1), false},
        {std::chrono::days(3650) + 1500ms, 2s, true},
        {std::chrono::days(3650) + 1500ms + TimeSpan(1), 2s, false},
        {-std::chrono::days(3650), 100ms, false},
    };
    for (const auto& each : cases) {
        Restart();
        // Also shows that the answer of the case before has no effect on the new clock.
        EXPECT_EQ(ServerTime::UnixSeconds(), 1'767'600'000);
        Observe(each.Ahead, each.RoundTrip);
        EXPECT_EQ(Offset(), each.Counts ? each.Ahead : 0s) << ToSeconds(each.Ahead);
    }
}

// Each case follows an answer 10 s ahead with a round trip of 100 ms. The next may therefore take
// 100 * 3 / 2 + 50 = 200 ms, unless the last is over 5 minutes old. An answer 9 s ahead would set
// time back by 1 s, within the tolerance of 2 s, and is ignored; 7 s ahead is 3 s back and counts.
TEST_F(ServerTimeTests, ABetterAnswerReplacesTheLast) {
    const struct {
        const char* What;
        TimeSpan After;
        TimeSpan SetBy;
        TimeSpan Ahead;
        TimeSpan RoundTrip;
        bool Counts;
    } cases[] = {
        {"a little behind", 10s, 0s, 9s, 10ms, false},           {"further behind", 10s, 0s, 7s, 200ms, true},
        {"further behind, but slow", 10s, 0s, 7s, 201ms, false}, {"ahead", 10s, 0s, 11s, 200ms, true},
        {"ahead, but slow", 10s, 0s, 11s, 201ms, false},         {"slow, but the last is old", 6min, 0s, 11s, 2s, true},
        {"old, but a little behind", 6min, 0s, 9s, 10ms, false}, {"the player set the clock", 10s, 3s, 9s, 2s, true},
    };
    for (const auto& each : cases) {
        Restart();
        Observe(10s, 100ms);
        Loop->RunFrame(ToSeconds(each.After));
        // Set after the frame: with 3 s, the device's time has moved by 13 s but only 10 s have
        // elapsed. This exceeds the tolerance of 2 s, so even a slow answer counts.
        Clock->SetBy = each.SetBy;
        Observe(each.Ahead, each.RoundTrip);
        EXPECT_EQ(Offset(), each.Counts ? each.Ahead : 10s) << each.What;
    }
}

TEST_F(ServerTimeTests, CountsSeconds) {
    EXPECT_EQ(ServerTime::SecondsUntil(1'767'599'990), -10);
    Loop->RunFrame(0.9999);
    // 0.9999 s are rounded down to none, so the next second isn't reached yet.
    EXPECT_FALSE(ServerTime::HasReached(1'767'600'001));
    Loop->RunFrame(0.0001);
    EXPECT_TRUE(ServerTime::HasReached(1'767'600'001));
    EXPECT_EQ(ServerTime::UnixMilliseconds(), 1'767'600'001'000);
    EXPECT_EQ(ServerTime::FromUnixSeconds(1'767'600'001), ServerTime::UtcNow());
    EXPECT_EQ(ServerTime::FromUnixSeconds(-62'135'596'800), SmallestTime);
    EXPECT_THROW(ServerTime::FromUnixSeconds(std::numeric_limits<std::int64_t>::max()), ArgumentError);
}

}  // namespace
}  // namespace Kavo::Core

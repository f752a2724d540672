#include "Kavo/Core/TimerService/ServerTime.h"

#include "Engine/Frames/FrameLoop.h"

namespace Kavo::Core {

namespace {

using namespace std::chrono_literals;

constexpr TimeSpan LongestRoundTrip = 2s;
constexpr TimeSpan LargestDifference = std::chrono::days(3650);
// How far answers may differ without anything being wrong.
constexpr TimeSpan Tolerance = 2s;
constexpr TimeSpan GoodFor = 5min;
constexpr TimeSpan RoundTripTolerance = 50ms;

struct Sample {
    // The clock of the frames in which the answer came. The sample says nothing about another one.
    Weak<const IClock> Clock;
    TimeSpan Offset;
    TimeSpan RoundTrip;
    UtcTime DeviceTime;
    TimeSpan Elapsed;
};

// Never destroyed: threads may ask until the very end.
std::atomic<Ref<const Sample>>& Accepted() {
    static auto& accepted = *new std::atomic<Ref<const Sample>>();
    return accepted;
}

Ref<const Sample> AcceptedFor(const Ref<IClock>& clock) {
    auto sample = Accepted().load();
    return sample && sample->Clock.lock() == clock ? sample : nullptr;
}

bool IsBetter(const Sample& next, const Sample& last) {
    auto deviceElapsed = next.DeviceTime - last.DeviceTime;
    if (std::chrono::abs(deviceElapsed - (next.Elapsed - last.Elapsed)) > Tolerance) {
        return true;  // somebody has set the device's clock
    }
    auto behind = last.Offset - next.Offset;
    if (behind > TimeSpan::zero() && behind <= Tolerance) {
        return false;  // time would go back for next to nothing
    }
    return deviceElapsed > GoodFor || next.RoundTrip <= last.RoundTrip * 3 / 2 + RoundTripTolerance;
}

}  // namespace

UtcTime ServerTime::UtcNow() {
    const auto& clock = FrameLoop::Current().Clock();
    const auto sample = AcceptedFor(clock);
    return clock->UtcNow() + (sample ? sample->Offset : TimeSpan::zero());
}

std::int64_t ServerTime::UnixSeconds() {
    return std::chrono::floor<std::chrono::seconds>(UtcNow()).time_since_epoch().count();
}

std::int64_t ServerTime::UnixMilliseconds() {
    return std::chrono::floor<std::chrono::milliseconds>(UtcNow()).time_since_epoch().count();
}

UtcTime ServerTime::FromUnixSeconds(std::int64_t unixSeconds) {
    constexpr std::int64_t First = -62'135'596'800;
    constexpr std::int64_t Last = 253'402'300'799;
    if (unixSeconds < First || unixSeconds > Last) {
        throw ArgumentError("unixSeconds", "There is no such date.");
    }
    return UtcTime(std::chrono::seconds(unixSeconds));
}

std::int64_t ServerTime::SecondsUntil(std::int64_t unixSeconds) {
    return unixSeconds - UnixSeconds();
}

bool ServerTime::HasReached(std::int64_t unixSeconds) {
    return UnixSeconds() >= unixSeconds;
}

void ServerTime::Observe(UtcTime date, TimeSpan roundTrip) {
    static std::mutex mutex;
    if (roundTrip > LongestRoundTrip) {
        return;
    }
    std::lock_guard lock(mutex);
    const auto& clock = FrameLoop::Current().Clock();
    const auto deviceTime = clock->UtcNow();
    if (std::chrono::abs(date - deviceTime) > LargestDifference) {
        return;
    }
    // The date has whole seconds, so it was half a second old on average when the answer left, and then travelled half
    // the way.
    const auto now = date + 500ms + roundTrip / 2;
    auto next = std::make_shared<Sample>(clock, now - deviceTime, roundTrip, deviceTime, clock->Elapsed());
    const auto last = AcceptedFor(clock);
    if (!last || IsBetter(*next, *last)) {
        Accepted() = std::move(next);
    }
}

}  // namespace Kavo::Core

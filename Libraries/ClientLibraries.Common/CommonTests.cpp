/*
 * Tests the retrier, the stored hash and the texts for local time. The retrier's pauses run on a
 * SteppedClock, so a test starts ExecuteAsync, moves the clock past all pauses with Advance and
 * then settles the result, without waiting in real time. Attempts note their start in
 * _startedAfter, whose size also selects the next failure.
 */
#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Base/Testing/Settle.h"
#include "Base/Testing/TestTimeZone.h"
#include "Libraries/ClientLibraries.Common/PersistentHash.h"
#include "Libraries/ClientLibraries.Common/Retrier.h"
#include "Libraries/ClientLibraries.Common/TimeZone.h"

namespace ClientLibraries::Common {

using testing::ElementsAre;

class RetrierTests : public testing::Test {
protected:
    Ref<Retrier> WithRetries(int count) {
        // Only an IoError is worth a retry here, and the first pause takes 100 ms.
        return Make<Retrier>(
            ProgressiveDelayRetryPolicy{count, Seconds(0.1)},
            [](const std::exception_ptr& error) { return As<IoError>(error) != nullptr; }, _clock);
    }
    // Starts an attempt that ends with the next of `_failures`, or with the number of attempts.
    auto Attempt() {
        return [this]() -> Task<int> {
            // Rounded, because a time such as 0.3 s may come out slightly below 300 ms as a
            // floating-point number.
            _startedAfter.push_back(std::lround(ToSeconds(_clock->Elapsed()) * 1000));
            const auto attempt = _startedAfter.size();
            if (attempt <= _failures.size()) {
                // The lambda is no coroutine, so this leaves the call itself rather than its task.
                // Retrier::Start has to turn it into a failed task.
                std::rethrow_exception(_failures[attempt - 1]);
            }
            return ReadyTask(static_cast<int>(attempt));
        };
    }

    const Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime());
    const std::exception_ptr _offline = std::make_exception_ptr(IoError("Offline."));
    std::vector<std::exception_ptr> _failures;
    std::vector<long> _startedAfter;  // in milliseconds
};

TEST_F(RetrierTests, RepeatsAfterPausesThatDouble) {
    _failures = {_offline, _offline};
    auto result = WithRetries(2)->ExecuteAsync(Attempt());
    _clock->Advance(Seconds(1));
    EXPECT_EQ(Settle(result).Value(), 3);
    // The pauses are 100 ms * 1 and 100 ms * 2, so the attempts start at 0, 100 and 300 ms.
    EXPECT_THAT(_startedAfter, ElementsAre(0, 100, 300));
}

TEST_F(RetrierTests, LetsTheLastFailureLeave) {
    struct Case {
        int Retries;
        std::exception_ptr Failure;
        std::size_t Attempts;
    };
    // The first two cases use up their retries: two retries make three attempts. The last two end
    // after one attempt, although retries are left.
    const Case cases[] = {
        {0, _offline, 1},
        {2, _offline, 3},
        {2, std::make_exception_ptr(ArgumentError("token", "Refused.")), 1},
        {2, std::make_exception_ptr(OperationCanceled()), 1},
    };
    for (const auto& [retries, failure, attempts] : cases) {
        // Attempt counts by the size of this list, so each case must start with an empty one.
        _startedAfter.clear();
        // Five failures are more than any case has attempts, so none can succeed.
        _failures.assign(5, failure);
        auto result = WithRetries(retries)->ExecuteAsync(Attempt());
        _clock->Advance(Seconds(1));
        EXPECT_EQ(Settle(result).Error(), failure);
        EXPECT_EQ(_startedAfter.size(), attempts);
    }
}

TEST_F(RetrierTests, TheTokenEndsAPause) {
    _failures = {_offline};
    CancellationSource source;
    auto result = WithRetries(1)->ExecuteAsync(Attempt(), source.Token());
    // Cancels during the first pause. The clock moves on only afterwards, to show that no second
    // attempt follows.
    source.Cancel();
    _clock->Advance(Seconds(1));
    EXPECT_TRUE(Settle(result).IsCancelled());
    EXPECT_EQ(_startedAfter.size(), 1u);
}

TEST(PersistentHash, NeverChanges) {
    EXPECT_EQ(GetPersistentHash(""), 757602046);
    EXPECT_EQ(GetPersistentHash("abc"), -320589142);
    // Both emojis start with the same UTF-16 unit and differ only in the second, so this fails if
    // the second half of a surrogate pair is ignored.
    EXPECT_NE(GetPersistentHash("😀"), GetPersistentHash("😁"));
}

TEST(TimeZone, FollowsTheDevice) {
    // The fraction of 0.9 s shows that seconds are cut off, not rounded up to 10.
    const UtcTime time(Seconds(1'709'644'029.9));  // 2024-03-05T13:07:09Z
    struct Case {
        const char* Zone;
        const char* Offset;
        const char* Local;
    };
    // POSIX zones count westwards, so "XXX-1" is one hour ahead of UTC and "XXX3:30" is behind it:
    // 13:07 becomes 09:37.
    const Case cases[] = {
        {"UTC0", "UTC+00:00", "2024-03-05T13:07:09+00:00"},
        {"XXX-1", "UTC+01:00", "2024-03-05T14:07:09+01:00"},
        {"XXX3:30", "UTC-03:30", "2024-03-05T09:37:09-03:30"},
    };
    for (const auto& [zone, offset, local] : cases) {
        const TestTimeZone device(zone);
        EXPECT_EQ(GetTimeZone(time), offset);
        EXPECT_EQ(GetLocalTimeWithOffset(time), local);
    }
}

}  // namespace ClientLibraries::Common

/*
 * Checks how work passes between the main thread and the workers, and how clocks and timers end
 * waits. The test's thread plays the main one and has no frame loop, so posted actions run only
 * when a test calls Frame() or RunPosted(). Tests on the stepped clock move time by hand and get
 * exact times and orders; the last test uses real time and therefore checks only bounds. The
 * fixture's destructor ends the main queue again, which the next test's Begin() relies on.
 */
#include "Base/Threads.h"

#include <gmock/gmock.h>

#include <thread>

#include "Base/SteppedClock.h"
#include "Base/SystemClock.h"
#include "Base/Timers.h"

namespace Base {

using testing::ElementsAre;

// The test's thread is the main one, and a test ends with nothing open.
class ThreadsTests : public testing::Test {
protected:
    ThreadsTests() { MainQueue::Begin(); }
    // The order matters: workers may still post to the main thread, so they must be quiet before
    // End() runs what is left. Only then can every coroutine be gone.
    ~ThreadsTests() override {
        Workers::WaitUntilQuiet();
        MainQueue::End();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    // Waits first, because workers post their continuations to the main thread. RunPosted() takes
    // one batch, so what that batch posts is left for the next call.
    static void Frame() {
        Workers::WaitUntilQuiet();
        MainQueue::RunPosted();
    }
};

TEST_F(ThreadsTests, WorkGoesToAWorkerAndBack) {
    std::vector<std::thread::id> threads;
    // The vector is passed as a parameter because parameters are kept in the coroutine's own
    // frame, while captures live in the lambda object.
    auto flow = [](std::vector<std::thread::id>* seen) -> Task<std::string> {
        co_await MainThread();
        seen->push_back(std::this_thread::get_id());
        auto text = co_await Workers::Run([seen] {
            seen->push_back(std::this_thread::get_id());
            return std::string("read");
        });
        // The coroutine may go on in the worker that ended the task, so it has to ask for the main
        // thread again.
        co_await MainThread();
        seen->push_back(std::this_thread::get_id());
        co_return text;
    };
    auto task = flow(&threads);
    Frame();
    EXPECT_EQ(task.Status(), TaskStatus::Completed);
    auto here = std::this_thread::get_id();
    EXPECT_THAT(threads, ElementsAre(here, testing::Ne(here), here));
}

TEST_F(ThreadsTests, PostedActionsKeepTheirOrderAndWaitForAFrame) {
    std::vector<int> order;
    PostToMain([&] {
        order.push_back(1);
        // RunPosted() has already swapped the list out when this runs, so 4 lands in the fresh
        // list and waits for the second call.
        PostToMain([&] { order.push_back(4); });
    });
    // Joining the thread before any batch runs makes the order certain: 1 was posted earlier, then
    // come 2, the error and 3.
    std::thread([&] {
        Forget(RunOnMain([&] { order.push_back(2); }));
        PostToMain([] { throw IoError("seen in the log"); });
        PostToMain([&] { order.push_back(3); });
    }).join();
    // Static, so that the handler can reach it without a capture.
    static std::string reported;
    auto* before = SetUnhandledErrorHandler([](const std::exception_ptr& error) { reported = Describe(error); });
    EXPECT_THAT(order, ElementsAre());
    MainQueue::RunPosted();
    // The error between 2 and 3 went to the handler and did not stop the batch.
    EXPECT_THAT(order, ElementsAre(1, 2, 3));
    MainQueue::RunPosted();
    EXPECT_THAT(order, ElementsAre(1, 2, 3, 4));
    EXPECT_EQ(reported, "IOException : seen in the log");
    SetUnhandledErrorHandler(before);
}

TEST_F(ThreadsTests, WhatIsCancelledBeforeItsTurnNeverRuns) {
    CancellationSource source;
    std::atomic<bool> ran = false;
    std::mutex gate;
    gate.lock();
    std::vector<Task<>> blocking;
    // As many as the pool has threads. All of them block on the gate, so the next function has to
    // stay in the queue.
    for (int i = 0; i < 4; i++) {
        blocking.push_back(Workers::Run([&] { std::lock_guard lock(gate); }));
    }
    auto queued = Workers::Run([&] { ran = true; }, source.Token());
    EXPECT_FALSE(queued.IsFinished());
    source.Cancel();
    EXPECT_EQ(queued.Status(), TaskStatus::Cancelled);  // at once, though no worker was free
    // The token is already cancelled, so Turn throws in await_ready() and nothing is posted.
    EXPECT_EQ(Workers::Run([&] { ran = true; }, source.Token()).Status(), TaskStatus::Cancelled);
    // RunOnMain checks the token before its first await; on the main thread the function would
    // otherwise run at once.
    EXPECT_EQ(RunOnMain([&] { ran = true; }, source.Token()).Status(), TaskStatus::Cancelled);
    // Must come before the wait, which would otherwise time out after a minute. The freed workers
    // still reach the cancelled entry, but its function stays uncalled.
    gate.unlock();
    Workers::WaitUntilQuiet();
    EXPECT_FALSE(ran);
    EXPECT_TRUE(std::ranges::all_of(blocking, [](auto& task) { return task.IsFinished(); }));
}

TEST_F(ThreadsTests, QuietMeansThatFollowUpsHaveRunToo) {
    std::atomic<int> steps = 0;
    auto flow = [](std::atomic<int>* count) -> Task<> {
        for (int i = 0; i < 100; i++) {
            co_await Workers::Run([] {});
            (*count)++;
        }
    };
    auto task = flow(&steps);
    // A worker counts its action as closed only after it returns. By then the coroutine resumed in
    // it has posted the next round, so the count of open work doesn't touch zero between rounds.
    Workers::WaitUntilQuiet();
    EXPECT_EQ(steps, 100);
    EXPECT_TRUE(task.IsFinished());
}

class SteppedClockTests : public ThreadsTests {
protected:
    // Declared before the clock, which is initialised from it.
    UtcTime _start{Seconds(1'700'000'000)};
    SteppedClock _clock{_start};
};

TEST_F(SteppedClockTests, WaitsEndAtTheirTimeInOrder) {
    std::vector<std::pair<std::string, double>> log;
    auto wait = [](SteppedClock* clock, auto* log, std::string name, double seconds, int times) -> Task<> {
        for (int i = 0; i < times; i++) {
            co_await clock->Delay(Seconds(seconds));
            log->emplace_back(name, ToSeconds(clock->Elapsed()));
        }
    };
    auto late = wait(&_clock, &log, "late", 3, 1);
    auto loop = wait(&_clock, &log, "loop", 1, 3);
    auto early = wait(&_clock, &log, "early", 0.5, 1);
    EXPECT_TRUE(_clock.Delay(TimeSpan::zero()).IsFinished());
    _clock.Advance(Seconds(0.25));
    EXPECT_TRUE(log.empty());
    // Goes from 0.25 to 5.25 but stops at each due time, so the log shows 0.5 or 1 and not 5.25,
    // and the loop's next second counts from there. At 3 two waits are due: the one set at the
    // start ends before the one set at 2.
    _clock.Advance(Seconds(5));
    using P = std::pair<std::string, double>;
    EXPECT_THAT(log, ElementsAre(P("early", 0.5), P("loop", 1), P("loop", 2), P("late", 3), P("loop", 3)));
    EXPECT_EQ(_clock.UtcNow(), _start + Seconds(5.25));
}

TEST_F(SteppedClockTests, CancellingEndsAWaitAtOnce) {
    CancellationSource source;
    auto wait = _clock.Delay(Seconds(1), source.Token());
    // A negative span has no end of its own; had it ended by time, its status below would be
    // Completed.
    auto endless = _clock.Delay(Seconds(-1), source.Token());
    auto longest = _clock.Delay(TimeSpan::max(), source.Token());
    _clock.Advance(Seconds(0.5));
    EXPECT_FALSE(wait.IsFinished());
    source.Cancel();
    EXPECT_EQ(wait.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(endless.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(longest.Status(), TaskStatus::Cancelled);
    // A cancelled token wins even over a delay that would be finished at once.
    EXPECT_EQ(_clock.Delay(TimeSpan::zero(), source.Token()).Status(), TaskStatus::Cancelled);
    // Nobody can cancel this delay any more, so it ends.
    auto forgotten = _clock.Delay(Seconds(-1), CancellationSource().Token());
    EXPECT_EQ(forgotten.Status(), TaskStatus::Cancelled);
}

TEST_F(SteppedClockTests, ATimeLimitCancelsItsTokens) {
    CancellationSource limit;
    limit.CancelAfter(Seconds(0.5), _clock);
    limit.CancelAfter(Seconds(2), _clock);  // replaces the limit before
    _clock.Advance(Seconds(1));
    EXPECT_FALSE(limit.IsCancelled());
    _clock.Advance(Seconds(1));
    EXPECT_TRUE(limit.IsCancelled());
}

TEST_F(SteppedClockTests, EveryCallsUntilItsSubscriptionEnds) {
    int calls = 0;
    // Declared before it is assigned, so that the action can end its own subscription.
    Subscription ticking;
    ticking = _clock.Every(Seconds(1), [&] {
        if (++calls == 5) {
            ticking.Reset();
        }
    });
    _clock.Advance(Seconds(3.5));
    EXPECT_EQ(calls, 3);
    // Time is now 13.5, enough for 13 calls, but the fifth one ended the subscription.
    _clock.Advance(Seconds(10));
    EXPECT_EQ(calls, 5);
}

TEST(Timers, CallsMissedInSleepAreNotMadeUpFor) {
    struct SleepyClock : IClock {
        UtcTime UtcNow() const override { return {}; }
        TimeSpan Elapsed() const override { return Now; }
        TimeSpan Now = TimeSpan::zero();
    } clock;
    // Static, because the lambdas below capture nothing.
    static Ref<Timers> timers;
    static int calls;
    timers = std::make_shared<Timers>();
    calls = 0;
    auto ticking = timers->Every(clock, Seconds(1), [] { calls++; });
    // Leaps over 3600 due times at once, for which a single call is made.
    clock.Now = Seconds(3600.5);
    timers->RunWhenDue(clock, [](Timers::Action action) {
        action();
        // The next call keeps to the original rhythm: it is due at 3601, not a second after the
        // late one.
        EXPECT_FALSE(timers->TakeDue(Seconds(3600.5)).second);
        EXPECT_TRUE(timers->TakeDue(Seconds(3601)).second);
        timers->Stop();
    });
    EXPECT_EQ(calls, 1);
    timers = nullptr;

    // An action that was already due when its subscription ended isn't called either.
    auto others = std::make_shared<Timers>();
    ticking = others->Every(clock, Seconds(1), [] { calls++; });
    // Due since 3601.5. The action is taken out before the subscription ends and called after it.
    auto due = others->TakeDue(Seconds(3602));
    ticking.Reset();
    due.second();
    EXPECT_EQ(calls, 1);
}

TEST_F(ThreadsTests, RealDelaysEndInTimeAndWithTheirOwner) {
    SystemClock clock;
    auto delays = Make<Delays>();
    auto start = clock.Elapsed();
    auto shortWait = delays->Delay(Seconds(0.01));
    auto longWait = delays->Delay(Seconds(100));
    std::atomic<int> ticks = 0;
    auto ticking = delays->Every(Seconds(0.002), [&] { ticks++; });
    // This thread only yields, so the waits and ticks must be served by another one; hence the
    // atomic counter.
    while (!shortWait.IsFinished() || ticks < 3) {
        std::this_thread::yield();
    }
    // Only a lower bound, since a busy machine may wake late.
    EXPECT_GE(clock.Elapsed() - start, Seconds(0.01));
    // Letting go of the owner cancels the long wait instead of leaving its coroutine alive for 100
    // seconds.
    delays = nullptr;
    EXPECT_EQ(longWait.Status(), TaskStatus::Cancelled);
}

}  // namespace Base

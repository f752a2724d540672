/*
 * Checks that functions on a TaskRunner start in order, return to its thread after their awaits,
 * and end in a known way when it stops. The tests hold coroutines at chosen points with completion
 * sources and atomic flags, while the test's own thread completes, cancels or joins them. Many
 * functions borrow locals of the test, so they have to be over before the test returns.
 */
#include "Base/TaskRunner.h"

#include <gmock/gmock.h>

#include "Base/Testing/Join.h"

namespace Base {

using testing::ElementsAre;

class TaskRunnerTests : public testing::Test {
protected:
    ~TaskRunnerTests() override {
        // The order matters: the runner's thread or a worker may still be letting go of a
        // coroutine whose task has already finished. Counting before both are quiet could find it
        // alive.
        _runner->Stop();
        Workers::WaitUntilQuiet();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    // Nothing completes the source, so only a cancellation of the token ends this.
    static Task<> UntilAsked(CancellationToken token) {
        auto source = std::make_shared<CompletionSource<>>();
        co_await CancelledBy(source, token);
    }

    Ref<TaskRunner> _runner = Make<TaskRunner>();
};

TEST_F(TaskRunnerTests, ACoroutineComesBackWhoeverCompletesOrCancels) {
    CompletionSource<> source;
    CompletionSource<> inner;
    CancellationSource cancelling;
    struct Seen {
        Ref<TaskRunner> Runner;
        std::vector<bool> Home;
        std::atomic<bool> Waits = false;
    } seen{_runner, {}, {}};
    auto flow = [](Seen* seen, Task<> other, Task<> own, CompletionSource<>* completed,
                   CancellationToken token) -> Task<> {
        auto note = [seen] { seen->Home.push_back(seen->Runner->IsCurrent()); };
        co_await Workers::Run([note] { note(); });
        note();
        // Rises just before the await, so the source is completed when the coroutine is suspended
        // or about to be. Either way it has to come back to the runner.
        seen->Waits = true;
        co_await other;
        note();
        // Tells the test that the first await is over, so that the cancellation meets the next
        // one.
        seen->Waits = false;
        EXPECT_FALSE(co_await Quietly(UntilAsked(token)));
        note();
        // If the task is completed on the runner itself, the waiter continues inside that call.
        auto waiting = [](Task<> task, Seen* seen) -> Task<> {
            co_await task;
            seen->Home.push_back(true);
        }(own, seen);
        completed->TryComplete();
        note();
    };
    auto task = _runner->Run([&] { return flow(&seen, source.Task(), inner.Task(), &inner, cancelling.Token()); });
    while (!seen.Waits) {
        std::this_thread::yield();
    }
    source.TryComplete();
    while (seen.Waits) {
        std::this_thread::yield();
    }
    cancelling.Cancel();
    Join(task).Rethrow();
    // In order: on the worker (false), after the worker's result, after the completion and after
    // the cancellation from the test's thread, in the waiter that continues inside TryComplete(),
    // and after that call.
    EXPECT_THAT(seen.Home, ElementsAre(false, true, true, true, true, true));
}

TEST_F(TaskRunnerTests, FunctionsStartInOrderAndInterleaveAtTheirAwaits) {
    std::vector<std::string> log;
    CompletionSource<> gate;
    auto flow = [](std::vector<std::string>* log, Task<> awaited) -> Task<int> {
        log->push_back("first");
        co_await awaited;
        log->push_back("first again");
        co_return 1;
    };
    auto first = _runner->Run([&] { return flow(&log, gate.Task()); });
    auto second = _runner->Run([&] { log.push_back("second"); });
    // The exception ends up in the function's task and leaves the runner able to go on, as `first`
    // still has to finish on it.
    auto third = _runner->Run([&]() -> int { throw IoError("third"); });
    Join(second).Rethrow();
    EXPECT_THROW(Join(third).Rethrow(), IoError);
    // Opened only after the other two are joined, so "first again" can't come earlier in the log.
    gate.TryComplete();
    EXPECT_EQ(Join(first).Value(), 1);
    EXPECT_THAT(log, ElementsAre("first", "second", "first again"));
}

TEST_F(TaskRunnerTests, StoppingEndsWhatHasNotBegun) {
    CompletionSource<> gate;
    std::atomic<bool> goesOn = false;
    CancellationSource cancelling;
    // This one begins and then waits at the gate, so stopping doesn't end it. It finishes only
    // when the gate completes.
    auto waiting = _runner->Run([&] { return gate.Task(); });
    auto running = _runner->Run([&] {
        // Keeps the runner's thread busy, so that the two functions below stay in the queue until
        // `goesOn` is set.
        while (!goesOn) {
            std::this_thread::yield();
        }
        // Runs on the runner's own thread, where Stop() doesn't wait for the running function;
        // otherwise it would wait for itself.
        _runner->Stop();
    });
    auto queued = _runner->Run([] { ADD_FAILURE(); });
    auto cancelled = _runner->Run([] { ADD_FAILURE(); }, cancelling.Token());
    cancelling.Cancel();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);  // at once
    EXPECT_FALSE(queued.IsFinished());
    goesOn = true;
    EXPECT_TRUE(Join(running).IsCompleted());
    EXPECT_TRUE(Join(queued).IsCancelled());
    EXPECT_TRUE(Join(_runner->Run([] { ADD_FAILURE(); })).IsCancelled());
    EXPECT_FALSE(waiting.IsFinished());
    gate.TryComplete();
    EXPECT_TRUE(Join(waiting).IsCompleted());
}

TEST_F(TaskRunnerTests, StoppingElsewhereWaitsForTheRunningPiece) {
    CompletionSource<> gate;
    std::atomic<bool> runs = false;
    std::atomic<bool> hasRun = false;
    auto waiting = _runner->Run([&] { return gate.Task(); });
    Forget(_runner->Run([&] {
        runs = true;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        hasRun = true;
    }));
    // Without this, Stop() could come before the function's turn and end it as cancelled, and
    // `hasRun` would stay false.
    while (!runs) {
        std::this_thread::yield();
    }
    _runner->Stop();
    EXPECT_TRUE(hasRun);
    // The waiter continues inside this call, because the runner's thread is gone.
    gate.TryComplete();
    EXPECT_TRUE(waiting.IsFinished());
}

TEST_F(TaskRunnerTests, MayStopAndGoOnItsOwnThread) {
    // Many rounds, because it varies whether the test lets go of the runner before or after the
    // function stops it.
    for (int round = 0; round < 100; round++) {
        auto runner = Make<TaskRunner>();
        auto stopped = runner->Run([held = runner.get()] { held->Stop(); });
        // The last reference goes with the coroutine of Run.
        runner = nullptr;
        ASSERT_TRUE(Join(stopped).IsCompleted());
    }
}

TEST_F(TaskRunnerTests, CompletionsFromManyThreadsLoseNothing) {
    auto other = Make<TaskRunner>();
    auto count = [](Ref<TaskRunner> there) -> Task<int> {
        int sum = 0;
        for (int i = 0; i < 500; i++) {
            // Each round adds 1 from the other runner and 1 from a worker, so 500 rounds make
            // 1000. `sum` needs no lock, as the coroutine continues on its own runner after both.
            sum += co_await there->Run([] { return 1; });
            sum += co_await Workers::Run([] { return 1; });
        }
        co_return sum;
    };
    std::vector<Task<int>> counts;
    for (int i = 0; i < 8; i++) {
        counts.push_back(_runner->Run([&] { return count(other); }));
    }
    for (auto& task : counts) {
        EXPECT_EQ(Join(task).Value(), 1000);
    }
    other->Stop();
}

}  // namespace Base

/*
 * Tests the threading helpers step by step on one thread, without sleeping. The tests hold
 * completion sources that they end by hand, and look at the tasks right afterwards. This works
 * because whatever waits for a source goes on inside the call that ends it.
 * CriticalSectionRunnerTests keeps one source for each action that has begun, so a test can end a
 * run by its index and count the runs.
 */
#include <gmock/gmock.h>

#include "Libraries/Corbel.V6/Threading/AsyncCondition.h"
#include "Libraries/Corbel.V6/Threading/CriticalSectionRunner.h"
#include "Libraries/Corbel.V6/Threading/DisposableAsyncObject.h"
#include "Libraries/Corbel.V6/Utils/SynchronizedCommandQueue.h"

namespace Corbel::V6 {

using testing::ElementsAre;

// Pointers to exceptions are equal only if they refer to the same object, so comparing with this
// one shows that the error itself is passed on.
static const auto lost = std::make_exception_ptr(IoError("lost"));

TEST(AsyncCondition, LetsThroughWhileItIsOpen) {
    CancellationSource cancelling;
    AsyncCondition gate(false);
    auto waiting = gate.Activation();
    auto cancelled = gate.Activation(cancelling.Token());
    // Closing a gate that is already closed must not disturb those who wait.
    gate.Deactivate();
    EXPECT_FALSE(waiting.IsFinished());
    cancelling.Cancel();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    gate.Activate();
    gate.Fail(lost);  // too late, as the gate is already open
    EXPECT_EQ(waiting.Status(), TaskStatus::Completed);
    // The token is cancelled by now, but the gate is open and doesn't look at it. Once the gate is
    // closed, the same token ends the wait at once.
    EXPECT_EQ(gate.Activation(cancelling.Token()).Status(), TaskStatus::Completed);

    gate.Deactivate();
    EXPECT_EQ(gate.Activation(cancelling.Token()).Status(), TaskStatus::Cancelled);
    waiting = gate.Activation();
    gate.Fail(lost);
    // A gate that has failed counts as open, and it keeps its error for later callers until it is
    // closed.
    EXPECT_TRUE(gate.Active());
    EXPECT_EQ(waiting.State()->Error(), lost);
    EXPECT_EQ(gate.Activation().State()->Error(), lost);
    gate.Deactivate();
    EXPECT_FALSE(gate.Activation().IsFinished());
}

TEST(AsyncAutoResetEvent, RemembersNothing) {
    AsyncAutoResetEvent event;
    // Nobody waits yet, so this signal is lost and the next wait has to stay pending.
    event.Complete();
    auto first = event.Wait();
    EXPECT_FALSE(first.IsFinished());
    // A caller that waits again as soon as it is released waits for the next signal.
    auto twice = [](AsyncAutoResetEvent* signal) -> Task<> {
        // The event comes as a parameter and not as a capture, because the lambda object is gone
        // after the first suspension, while parameters live on in the coroutine.
        co_await signal->Wait();
        co_await signal->Wait();
    }(&event);
    event.Complete();
    EXPECT_EQ(first.Status(), TaskStatus::Completed);
    // The second wait began inside Complete(), and so it belongs to the next signal.
    EXPECT_FALSE(twice.IsFinished());
    event.Fail(lost);
    EXPECT_EQ(twice.State()->Error(), lost);
}

TEST(DisposableAsyncObject, DisposesOnceAndTellsEverybodyHowItWent) {
    struct Target : Object, IDisposableAsync {
        Task<> DisposeAsync() override {
            Calls++;
            // Keeps the disposal open until the test ends it, so the second caller arrives in the
            // middle of it.
            return Ending.Task();
        }
        int Calls = 0;
        CompletionSource<> Ending;
    };
    auto target = Make<Target>();
    auto guard = Make<DisposableAsyncObject>(target);
    guard->ThrowIfDisposed();
    auto first = guard->DisposeAsync();
    auto second = guard->DisposeAsync();
    EXPECT_THROW(guard->ThrowIfDisposed(), DisposedError);
    EXPECT_FALSE(second.IsFinished());
    target->Ending.TryFail(lost);
    EXPECT_EQ(first.State()->Error(), lost);
    EXPECT_EQ(second.State()->Error(), lost);
    // A call after the end gets the stored outcome and doesn't reach the target again.
    EXPECT_EQ(guard->DisposeAsync().State()->Error(), lost);
    EXPECT_EQ(target->Calls, 1);
}

class CriticalSectionRunnerTests : public testing::Test {
protected:
    Task<> Run(CancellationToken token = {}) {
        return _runner->RunAsync(
            [this](CancellationToken cancelled) {
                // The index follows the order in which actions begin. A caller that only shares a
                // run adds nothing.
                _runs.push_back(std::make_shared<CompletionSource<>>());
                // The runner's token ends the task too, which is how a reset reaches an action
                // that the test has not ended.
                return CancelledBy(_runs.back(), cancelled);
            },
            token);
    }

    Ref<CriticalSectionRunner> _runner = Make<CriticalSectionRunner>();
    std::vector<Ref<CompletionSource<>>> _runs;
};

TEST_F(CriticalSectionRunnerTests, CallersShareARunUntilItIsReset) {
    // Taken before any run exists, this is the outcome of the first one.
    auto result = _runner->Result();
    auto first = Run();
    auto second = Run();
    _runs[0]->TryFail(lost);
    // The last Run() comes after the failure and still gets it, without a new action.
    for (const auto& task : {result, first, second, Run()}) {
        EXPECT_EQ(task.State()->Error(), lost);
    }
    _runner->Reset();
    auto next = Run();
    _runs.at(1)->TryComplete();
    EXPECT_EQ(next.Status(), TaskStatus::Completed);
    EXPECT_EQ(_runner->Result().Status(), TaskStatus::Completed);
    // Four calls of Run() have started two actions: one before the reset and one after it.
    EXPECT_EQ(_runs.size(), 2);
}

TEST_F(CriticalSectionRunnerTests, AResetCancelsARunAndLeavesTheNextAlone) {
    auto result = _runner->Result();
    auto running = Run();
    auto waiting = Run();
    _runner->Reset();
    EXPECT_EQ(result.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(running.Status(), TaskStatus::Cancelled);
    // This caller came before the reset, and now runs its action.
    EXPECT_FALSE(waiting.IsFinished());
    // The action of the waiting caller is the second to begin, hence index 1.
    _runs.at(1)->TryComplete();
    EXPECT_EQ(waiting.Status(), TaskStatus::Completed);
}

TEST_F(CriticalSectionRunnerTests, ACancelledCallerEndsWithTheRunAndBlocksNobody) {
    CancellationSource cancelling;
    auto running = Run();
    auto waiting = Run(cancelling.Token());
    cancelling.Cancel();
    // A token that is already cancelled ends the call at once, without waiting for the lock.
    EXPECT_EQ(Run(cancelling.Token()).Status(), TaskStatus::Cancelled);
    _runs[0]->TryComplete();
    // The run went well, but this caller checks its token again when its turn comes. The next line
    // shows that it has given the lock back.
    EXPECT_EQ(waiting.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(Run().Status(), TaskStatus::Completed);
}

TEST(SynchronizedCommandQueue, RunsOneAfterTheOther) {
    auto queue = Make<SynchronizedCommandQueue>();
    std::vector<std::string> log;
    CompletionSource<> gate;
    // Notes how a task ended without throwing. The type of the task is open because the commands
    // return different results.
    auto finished = [](std::vector<std::string>* lines, auto task, std::string name) -> Task<> {
        auto outcome = co_await Settled(std::move(task));
        lines->push_back(name + (outcome.IsCompleted() ? " done" : outcome.IsCancelled() ? " cancelled" : " failed"));
    };
    CancellationSource cancelling;
    // Holds the first command open, so the other three have to line up behind it.
    auto first = finished(&log, queue->ExecuteAsync([&](CancellationToken) { return gate.Task(); }, {}), "first");
    auto second = finished(&log,
                           queue->ExecuteAsync(
                               [&](CancellationToken) -> Task<int> {
                                   log.push_back("second");
                                   return FailedTask<int>(lost);
                               },
                               {}),
                           "second");
    auto third =
        finished(&log, queue->ExecuteAsync([](CancellationToken) { return ReadyTask(); }, cancelling.Token()), "third");
    auto fourth = finished(&log, queue->ExecuteAsync([](CancellationToken) { return ReadyTask(4); }, {}), "fourth");
    cancelling.Cancel();
    // Even the cancelled command has not ended, because it keeps its place in the line.
    EXPECT_THAT(log, ElementsAre());
    gate.TryComplete();
    // The command itself writes "second" before it fails. Neither its failure nor the cancelled
    // third command keeps the fourth from running.
    EXPECT_THAT(log, ElementsAre("first done", "second", "second failed", "third cancelled", "fourth done"));
}

}  // namespace Corbel::V6

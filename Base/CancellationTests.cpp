/*
 * Checks cancellation from registering a callback to ending a wait. Cancel() runs the callbacks on
 * the thread that calls it, so most tests can look at the results right after it, without waiting.
 * The callbacks write numbers to the fixture's log, whose order shows which ran and when. Only the
 * last test needs a second thread.
 */
#include "Base/Cancellation.h"

#include <gmock/gmock.h>

#include <thread>

#include "Base/Clock.h"

namespace Base {

using testing::ElementsAre;

class CancellationTests : public testing::Test {
protected:
    // The locals of the test body are gone by now, so a coroutine still counted here was left
    // hanging.
    ~CancellationTests() override { EXPECT_EQ(LiveCoroutines(), 0); }

    // Writes the number when the token is cancelled.
    Subscription Note(const CancellationToken& token, int number) {
        return token.Register([this, number] { _log.push_back(number); });
    }

    std::vector<int> _log;
};

TEST_F(CancellationTests, CallbacksRunOnceNewestFirst) {
    CancellationSource source;
    auto token = source.Token();
    auto first = Note(token, 1);
    auto second = Note(token, 2);
    auto ended = Note(token, 3);
    ended.Reset();
    // Runs between 4 and 2. Cancel() keeps the error until the list is empty, so 2 and 1 still
    // run.
    auto failing = token.Register([] { throw IoError("disk"); });
    auto fourth = Note(token, 4);
    EXPECT_FALSE(token.IsCancelled());
    EXPECT_THROW(source.Cancel(), IoError);  // only after all have run
    EXPECT_THAT(_log, ElementsAre(4, 2, 1));
    source.Cancel();
    auto late = Note(token, 5);
    EXPECT_THAT(_log, ElementsAre(4, 2, 1, 5));
    EXPECT_THROW(token.ThrowIfCancelled(), OperationCanceled);
    EXPECT_FALSE(CancellationToken().CanBeCancelled());
}

TEST_F(CancellationTests, ACallbackMayDestroyTheSourceAndEndOthers) {
    auto source = std::make_unique<CancellationSource>();
    auto token = source->Token();
    auto older = Note(token, 1);
    auto oldest = Note(token, 2);
    Subscription own;
    // Registered last, so it runs first. Cancel() holds the state itself, so losing the source
    // does no harm. Resetting `older` takes 1 off the list before its turn, and resetting `own` on
    // the running thread returns at once instead of waiting for itself.
    own = token.Register([&] {
        source = nullptr;
        older.Reset();
        own.Reset();
    });
    source->Cancel();
    EXPECT_THAT(_log, ElementsAre(2));
    EXPECT_TRUE(token.IsCancelled());
}

TEST_F(CancellationTests, LinkedTokensFollowEachParentEvenWithoutTheirSource) {
    CancellationSource a;
    CancellationSource b;
    CancellationToken linked;
    {
        CancellationSource both(a.Token(), CancellationToken(), b.Token());
        linked = both.Token();
    }
    auto noted = Note(linked, 1);
    // The linked token counts as cancelled here, though its own callbacks have not run yet.
    auto newest = b.Token().Register([&] {
        _log.push_back(linked.IsCancelled() ? 2 : 0);
        // The linked state is already marked, so this runs inside Register() and 3 lands between 2
        // and 4. The link to b is older than this callback, so 1 follows last.
        auto atOnce = Note(linked, 3);
        _log.push_back(4);
    });
    b.Cancel();
    EXPECT_THAT(_log, ElementsAre(2, 3, 4, 1));
    EXPECT_FALSE(a.IsCancelled());
    a.Cancel();
    EXPECT_THAT(_log, ElementsAre(2, 3, 4, 1));

    // The parent is cancelled already, so the constructor itself cancels the child.
    CancellationSource child(a.Token());
    EXPECT_TRUE(child.IsCancelled());
    auto late = Note(child.Token(), 5);
    EXPECT_THAT(_log, ElementsAre(2, 3, 4, 1, 5));
}

TEST_F(CancellationTests, AttachingEndsTheWaitNotTheWork) {
    CancellationSource source;
    CompletionSource<int> work;
    auto attached = Attached(work.Task(), source.Token());
    auto other = Attached(work.Task(), CancellationToken());
    auto until = UntilCancelled(source.Token());
    source.Cancel();
    EXPECT_EQ(attached.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(until.Status(), TaskStatus::Completed);
    EXPECT_FALSE(other.IsFinished());
    work.TryComplete(1);
    EXPECT_EQ(other.State()->Value, 1);
    // Cancelled before the call, it ends even though the result is there.
    EXPECT_EQ(Attached(work.Task(), source.Token()).Status(), TaskStatus::Cancelled);
}

TEST_F(CancellationTests, EndingARegistrationWaitsForItsCallbackElsewhere) {
    // Each round may meet another order of the two threads: Reset() removes the callback before
    // its turn, waits while it runs, or comes after it. In each case it must not be running
    // afterwards.
    for (int round = 0; round < 200; round++) {
        CancellationSource source;
        std::atomic<bool> isRunning = false;
        auto registration = source.Token().Register([&] {
            isRunning = true;
            std::this_thread::yield();
            isRunning = false;
        });
        std::thread cancelling([&] { source.Cancel(); });
        registration.Reset();
        ASSERT_FALSE(isRunning);
        cancelling.join();
    }
}

}  // namespace Base

/*
 * Checks what tasks, completion sources, groups of tasks, AsyncLock and AsyncQueue promise, and
 * that certain coroutine mistakes don't compile. Most tests need no second thread: a waiter
 * continues inside the call that completes its source, so the log and the tasks can be examined
 * right after that call. The others let threads race over many rounds and check what has to hold
 * whoever wins. The fixture compares the numbers of live coroutines and objects at the end, so a
 * test has to let go of all it started.
 */
#include "Base/Task.h"

#include <gmock/gmock.h>

#include <cstdio>
#include <thread>

#include "Base/AsyncLock.h"
#include "Base/AsyncQueue.h"

namespace Base {

using testing::ElementsAre;
using testing::HasSubstr;

using Log = std::vector<std::string>;

// Writes to the log when it goes.
class Trace {
public:
    Trace(Log* log, std::string name) : _log(log), _name(std::move(name)) {}
    // Takes the log away from the source of the move, so a trace that is handed on, for example
    // into a coroutine's frame, writes its line once, when the last holder goes.
    Trace(Trace&& other) noexcept : _log(std::exchange(other._log, nullptr)), _name(std::move(other._name)) {}
    ~Trace() {
        if (_log) {
            _log->push_back(_name + " gone");
        }
    }

private:
    Log* _log;
    std::string _name;
};

class TaskTests : public testing::Test {
protected:
    // Remembers the count from before the test, so that objects which live longer than one test
    // don't matter; only the difference has to be zero.
    TaskTests() : _objects(Object::LiveCount()) {}
    ~TaskTests() override {
        EXPECT_EQ(LiveCoroutines(), 0);
        EXPECT_EQ(Object::LiveCount(), _objects);
    }

    // Waits and writes how that ended.
    static Task<> Await(Task<> task, Log* log, std::string name) {
        // Settled() hands over the outcome instead of throwing, so all three endings reach the
        // log.
        auto outcome = co_await Settled(std::move(task));
        log->push_back(name + (outcome.IsCompleted()   ? " completed"
                               : outcome.IsCancelled() ? " cancelled"
                                                       : " failed"));
    }

    std::size_t _objects;
    Log _log;
};

class Worker : public Object {
public:
    explicit Worker(Log* log) : _trace(log, "object") {}
    // The trace has no name but is still a parameter, so it lives in the coroutine's frame and its
    // line in the log shows when the frame lets go of its arguments.
    Task<int> Work(Trace, Task<> gate) {
        co_await gate;
        // Reads a member after the wait, which is only valid if the coroutine has kept its object
        // alive.
        co_return _answer;
    }
    Task<> WaitForOwnSource() { co_await _source.Task(); }
    void Dispose() override { _source.TryCancel(); }
    void OnError(std::exception_ptr error) { Reported = Describe(error); }

    // Static, so that a test can read it after the object has gone. It also keeps its value from
    // one test to the next.
    static inline std::string Reported;

private:
    Trace _trace;
    int _answer = 42;
    CompletionSource<> _source;
};

TEST_F(TaskTests, ACoroutineKeepsItsObjectAndLeavesNothingToItsWaiters) {
    CompletionSource<> gate;
    auto worker = Make<Worker>(&_log);
    auto task = worker->Work(Trace(&_log, "argument"), gate.Task());
    // Drops the test's only reference. The log stays empty because the suspended coroutine holds
    // the object.
    worker = nullptr;
    EXPECT_THAT(_log, ElementsAre());
    auto wait = [](Task<int> awaited, Log* log) -> Task<> {
        log->push_back("got " + std::to_string(co_await awaited));
    };
    auto first = wait(task, &_log);
    auto second = wait(task, &_log);
    gate.TryComplete();
    // The argument and the object go before the first waiter continues, though the test still
    // holds the finished task. What remains is the result, which both waiters read.
    EXPECT_THAT(_log, ElementsAre("argument gone", "object gone", "got 42", "got 42"));
    auto late = wait(task, &_log);
    EXPECT_TRUE(late.IsFinished());
}

TEST_F(TaskTests, WaitersGoOnInsideTheCompletingCallInOrder) {
    CompletionSource<> source;
    auto a = Await(source.Task(), &_log, "a");
    auto b = Await(source.Task(), &_log, "b");
    auto c = Await(source.Task(), &_log, "c");
    EXPECT_TRUE(source.TryComplete());
    EXPECT_THAT(_log, ElementsAre("a completed", "b completed", "c completed"));
    // The first answer is final: later attempts return false and change nothing.
    EXPECT_FALSE(source.TryFail(std::make_exception_ptr(IoError("late"))));
    EXPECT_FALSE(source.TryCancel());
}

TEST_F(TaskTests, ASourceThatGoesUnansweredCancels) {
    auto source = std::make_unique<CompletionSource<>>();
    auto wait = Await(source->Task(), &_log, "a");
    source = nullptr;
    EXPECT_THAT(_log, ElementsAre("a cancelled"));

    CompletionSource<> replaced;
    auto second = Await(replaced.Task(), &_log, "b");
    // The assignment drops the unanswered source that `replaced` held, which counts like
    // destroying it.
    replaced = CompletionSource<>();
    EXPECT_THAT(_log, ElementsAre("a cancelled", "b cancelled"));

    // An object lives as long as its own coroutine awaits its source, that is, until Dispose() cancels the source.
    auto worker = Make<Worker>(&_log);
    auto own = worker->WaitForOwnSource();
    worker->Dispose();
    EXPECT_EQ(own.Status(), TaskStatus::Cancelled);
}

TEST_F(TaskTests, CompletingMayDestroyTheSourceAndItsOwner) {
    struct Owner {
        CompletionSource<std::string> Source;
    };
    auto owner = std::make_unique<Owner>();
    std::string got;
    auto wait = [](Task<std::string> task, std::unique_ptr<Owner>* destroyed, std::string* value) -> Task<> {
        *value = co_await task;
        *destroyed = nullptr;
    }(owner->Source.Task(), &owner, &got);
    // The waiter destroys the owner, and with it this source, while TryComplete() is still running
    // on it. So TryComplete() may not touch its object after it has continued the waiters.
    EXPECT_TRUE(owner->Source.TryComplete("a text too long for the short form of a string"));
    EXPECT_EQ(got, "a text too long for the short form of a string");
    EXPECT_TRUE(wait.IsFinished());
}

TEST_F(TaskTests, AnOutcomeArrivesAsWhatItWas) {
    // A derived class, to show that any kind of OperationCanceled counts as a cancellation, not
    // just the exact type.
    class Special : public OperationCanceled {};
    struct Case {
        std::exception_ptr Error;
        TaskStatus Status;
        bool QuietlyThrows;
    };
    for (const auto& [error, status, quietlyThrows] : {
             Case{std::make_exception_ptr(IoError("disk")), TaskStatus::Failed, true},
             Case{std::make_exception_ptr(OperationCanceled()), TaskStatus::Cancelled, false},
             Case{std::make_exception_ptr(Special()), TaskStatus::Cancelled, false},
         }) {
        auto task = [](std::exception_ptr thrown) -> Task<int> {
            std::rethrow_exception(thrown);
            // Never reached, but it makes the lambda a coroutine. Without it the exception would
            // leave the call instead of ending up in the task.
            co_return 0;
        }(error);
        EXPECT_EQ(task.Status(), status);
        EXPECT_EQ(FailedTask<int>(error).Status(), status);
        // Quietly() turns a cancellation into a normal end but lets an error through, so only the
        // IoError case fails here.
        EXPECT_EQ(Quietly(task).Status(), quietlyThrows ? TaskStatus::Failed : TaskStatus::Completed);
        // Compares the pointers: the task passes on the very exception that was thrown, not a
        // copy.
        EXPECT_EQ(Settled(task).State()->Value->Error(), error);
    }
    EXPECT_THROW(Task<>().State(), InvalidOperationError);
}

TEST_F(TaskTests, AValueThatCannotBeCopiedGoesToTheFirst) {
    CompletionSource<std::unique_ptr<int>> source;
    auto take = [](Task<std::unique_ptr<int>> task) -> Task<int> {
        auto value = co_await task;
        co_return value ? *value : -1;
    };
    auto first = take(source.Task());
    auto second = take(source.Task());
    source.TryComplete(std::make_unique<int>(7));
    // The waiter that asked first gets the pointer itself. The second finds it empty and returns
    // -1, which is no error.
    EXPECT_EQ(first.State()->Value, 7);
    EXPECT_EQ(second.State()->Value, -1);
}

TEST_F(TaskTests, GroupsEndAsPromised) {
    auto failure = std::make_exception_ptr(IoError("disk"));
    CompletionSource<int> a;
    CompletionSource<int> b;
    CompletionSource<> c;
    // The groups share their sources but not all of them: `all` never sees `c`, so the
    // cancellation below can't affect it.
    auto all = WhenAll(std::vector{a.Task(), b.Task()});
    auto mixed = WhenAll(a.Task(), c.Task());
    auto every = WhenAll(a.Task(), c.Task(), b.Task());
    auto orFailure = WhenAllOrFailure(a.Task(), b.Task(), c.Task());
    auto any = WhenAny(a.Task(), b.Task(), c.Task());

    b.TryComplete(2);
    // The result is the position among the arguments, and `b` is the second, hence 1. If several
    // have already finished, as on the next line, the first position wins.
    EXPECT_EQ(any.State()->Value, 1u);
    EXPECT_EQ(WhenAny(ReadyTask(), b.Task()).State()->Value, 0u);
    c.TryCancel();
    EXPECT_EQ(orFailure.Status(), TaskStatus::Cancelled);  // while `a` runs on
    // The plain form waits for all its tasks, even after one was cancelled, and `a` is still open.
    EXPECT_FALSE(every.IsFinished());
    a.TryFail(failure);
    EXPECT_EQ(every.State()->Error(), failure);  // an error goes before a cancellation
    EXPECT_EQ(mixed.State()->Error(), failure);
    EXPECT_EQ(all.State()->Error(), failure);

    EXPECT_THAT(*WhenAll(std::vector{ReadyTask(1), ReadyTask(2)}).State()->Value, ElementsAre(1, 2));
    // A task without a value fills its place in the tuple with std::monostate, so the positions
    // still match the arguments.
    EXPECT_EQ(WhenAll(ReadyTask(1), ReadyTask()).State()->Value, std::tuple(1, std::monostate()));
    EXPECT_TRUE(WhenAll(std::vector<Task<>>()).IsFinished());
    // An empty group has nothing left to wait for and is complete, but the first of no tasks has
    // no position to return, so this fails.
    EXPECT_EQ(WhenAny(std::vector<Task<>>()).Status(), TaskStatus::Failed);
}

TEST_F(TaskTests, ForgottenTasksReportTheirErrorsOnly) {
    CompletionSource<> source;
    auto worker = Make<Worker>(&_log);
    Forget(source.Task(), worker.get(), &Worker::OnError);
    Forget(FailedTask(std::make_exception_ptr(OperationCanceled())), worker.get(), &Worker::OnError);
    // The source is still open, and the test no longer holds the worker. The error below can only
    // be reported if the forgotten task keeps it alive.
    worker = nullptr;
    // The cancelled task has already ended by now and has reported nothing.
    EXPECT_EQ(Worker::Reported, "");
    source.TryFail(std::make_exception_ptr(IoError("disk")));
    EXPECT_EQ(Worker::Reported, "IOException : disk");
    EXPECT_THAT(_log, ElementsAre("object gone"));
}

TEST_F(TaskTests, StartingInAConstructorNamesTheClass) {
    class EarlyStarter : public Object {
    public:
        // Starts a member coroutine while Make() is still constructing the object, so there is no
        // counted reference yet that the coroutine could hold.
        EarlyStarter() { Forget(Flow()); }
        Task<> Flow() { co_return; }
    };
    try {
        Make<EarlyStarter>();
        FAIL();
    } catch (const InvalidOperationError& error) {
        EXPECT_THAT(error.Message(), HasSubstr("EarlyStarter"));
    }
}

TEST_F(TaskTests, OneOfManyThreadsDecides) {
    for (int round = 0; round < 200; round++) {
        CompletionSource<int> source;
        std::atomic<int> won = 0;
        std::atomic<int> got = 0;
        auto wait = [](Task<int> task, std::atomic<int>* sum) -> Task<> { *sum += co_await task; };
        std::vector<std::thread> threads;
        for (int i = 1; i <= 3; i++) {
            threads.emplace_back([&, i] {
                // The waiter may come before or after the winning answer: it is continued by the
                // winner or goes on at once. Either way it is done when all threads are joined.
                auto waiting = wait(source.Task(), &got);
                if (source.TryComplete(i)) {
                    won = i;
                }
            });
        }
        for (auto& thread : threads) {
            thread.join();
        }
        // All three waiters have to see the winner's value. If the thread with 2 wins, they add up
        // to 6.
        ASSERT_EQ(got, 3 * won);
    }
}

TEST_F(TaskTests, ALockIsHandedOnInOrderOfAsking) {
    AsyncLock lock;
    auto enter = [](AsyncLock* entered, Log* log, std::string name, Task<> work, CancellationToken token) -> Task<> {
        // The hold is a local of the coroutine, so the lock stays taken until `work` has completed
        // and the frame ends.
        auto hold = co_await entered->Enter(token);
        log->push_back(name);
        co_await work;
    };
    CancellationSource cancelling;
    CompletionSource<> first;
    CompletionSource<> third;
    auto a = enter(&lock, &_log, "a", first.Task(), {});
    auto b = enter(&lock, &_log, "b", ReadyTask(), cancelling.Token());
    // Shares the token with `b`, so both leave the queue together. `third` is never completed, so
    // this would hang on to the lock if it ever got in.
    auto c = enter(&lock, &_log, "c", third.Task(), cancelling.Token());
    auto d = enter(&lock, &_log, "d", ReadyTask(), {});
    EXPECT_FALSE(lock.TryEnter());
    EXPECT_THAT(_log, ElementsAre("a"));
    cancelling.Cancel();
    EXPECT_EQ(b.Status(), TaskStatus::Cancelled);
    first.TryComplete();
    // Releasing "a" skips the two cancelled waiters and lets "d" in within the same call.
    EXPECT_THAT(_log, ElementsAre("a", "d"));
    // The hold is a temporary that ends with this statement, so the lock is free again on the next
    // line. There the cancelled token decides, although nobody is in the way.
    EXPECT_TRUE(lock.TryEnter());
    EXPECT_EQ(lock.Enter(cancelling.Token()).Status(), TaskStatus::Cancelled);
    // A hold that nobody took is free again, and one may outlive its lock.
    {
        // The lock is free, so the task completes with a hold inside. When the task goes, so does
        // the hold; the last check of this test would fail otherwise.
        auto dropped = lock.Enter();
    }
    auto shortLived = std::make_unique<AsyncLock>();
    auto hold = shortLived->TryEnter();
    auto waiting = shortLived->Enter();
    // Destroys the lock while `hold` is still in use: the waiter ends as cancelled, and `hold` is
    // released later without its lock.
    shortLived = nullptr;
    EXPECT_EQ(waiting.Status(), TaskStatus::Cancelled);
    EXPECT_TRUE(lock.TryEnter());
}

TEST_F(TaskTests, AQueueDeliversEachItemOnce) {
    AsyncQueue<int> queue;
    CancellationSource cancelling;
    auto cancelled = queue.Pop(cancelling.Token());
    auto first = queue.Pop();
    cancelling.Cancel();
    // The cancelled Pop() was first in line but no longer counts, so this item goes to `first`.
    // The next two find no one waiting and stay in the queue.
    queue.Push(1);
    queue.Push(2);
    queue.Push(3);
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(first.State()->Value, 1);
    EXPECT_EQ(queue.TryPop(), 2);
    // An item is there, yet a cancelled token takes nothing: 3 is still in the queue for the Pop()
    // further down.
    EXPECT_EQ(queue.Pop(cancelling.Token()).Status(), TaskStatus::Cancelled);
    auto error = std::make_exception_ptr(IoError("lost"));
    queue.Close(error);
    EXPECT_FALSE(queue.Push(4));
    // Closing refuses new items but still delivers the old ones. Only after the last of them does
    // Pop() end with the error, while TryPop() just returns nothing.
    EXPECT_EQ(queue.Pop().State()->Value, 3);
    EXPECT_EQ(queue.Pop().State()->Error(), error);
    EXPECT_EQ(queue.TryPop(), std::nullopt);

    AsyncQueue<int> closed;
    auto waiting = closed.Pop();
    closed.Close(error);
    EXPECT_EQ(waiting.State()->Error(), error);
}

TEST_F(TaskTests, NothingIsLostWhenGivingAndCancellingMeet) {
    for (int round = 0; round < 300; round++) {
        AsyncQueue<int> queue;
        AsyncLock lock;
        CancellationSource cancelling;
        std::atomic<int> got = 0;
        // Taken first, so that `take` has to wait and the other thread's release can meet the
        // cancellation.
        auto held = lock.TryEnter();
        auto take = [](AsyncQueue<int>* from, AsyncLock* entered, CancellationToken token,
                       std::atomic<int>* count) -> Task<> {
            auto hold = co_await entered->Enter(token);
            *count += co_await from->Pop(token);
        };
        auto taking = take(&queue, &lock, cancelling.Token(), &got);
        std::thread giving([&] {
            // Frees the lock and then offers the item while the test's thread cancels. So the
            // cancellation may hit the wait for the lock, the wait for the item, or neither.
            held.reset();
            queue.Push(1);
        });
        cancelling.Cancel();
        giving.join();
        ASSERT_TRUE(taking.IsFinished());
        // The item was either counted by the coroutine or is still in the queue. A sum of 0 would
        // mean that it was lost, 2 that it was delivered twice.
        ASSERT_EQ(got + queue.TryPop().value_or(0), 1);
        // However the race ended, the hold must have come back, even if it was granted just as the
        // wait was cancelled.
        ASSERT_TRUE(lock.TryEnter());
    }
}

// The compiler's output for a file that the build leaves out.
std::string Compile(const std::string& arguments) {
    // The pipe carries only standard output, so the messages on the error stream are redirected
    // into it. The paths are relative, so the test has to run in the directory that contains Base.
    auto command = "clang++-19 -std=c++20 -fsyntax-only -I. " + arguments + " 2>&1";
    std::unique_ptr<FILE, int (*)(FILE*)> output(popen(command.c_str(), "r"), pclose);
    std::string text;
    // Ends when fread() returns 0, at the end of the output or on an error. The bytes have no
    // terminating zero, so they are appended by length.
    for (char part[4096]; auto length = std::fread(part, 1, sizeof(part), output.get());) {
        text.append(part, length);
    }
    return text;
}

TEST(CoroutineMistakes, DoNotCompile) {
    std::string correct;
    std::thread other([&] { correct = Compile("Base/DoNotCompile/Coroutines.cpp"); });
    auto mistakes = Compile("-DMISTAKE Base/DoNotCompile/Coroutines.cpp");
    // The other thread writes `correct`, so it may only be read after this.
    other.join();
    // Without the macro the file has to compile with no output at all, not even a warning. This
    // shows that the messages below come from the mistakes and not from the rest of the file.
    EXPECT_EQ(correct, "");
    for (const auto* message : {
             "A member coroutine belongs to an Object",
             "A coroutine takes its parameters by value",
             "A coroutine takes no views of others' memory",
             "A lambda coroutine has no captures",
         }) {
        EXPECT_THAT(mistakes, HasSubstr(message));
    }
}

}  // namespace Base

/*
 * Tests how ResilientStream keeps callers going while connections fail, stop and return. A fake
 * server opens loopback connections, and each test breaks the latest one, then moves a stepped
 * clock past the restart delay. Reads and writes go through the stream under test, while the logs
 * of server and observer show how many attempts and notifications this took. Most steps depend on
 * order: an attempt has to be held back or a connection broken before the delay passes.
 */
#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Base/Testing/Settle.h"
#include "Libraries/Corbel.V6/Streams/Decorators/ResilientStream.h"
#include "Libraries/Corbel.V6/Streams/StreamBuilder.h"

namespace Corbel::V6 {

using testing::ElementsAre;
using testing::HasSubstr;

// Pointers to exceptions compare by identity, so tests can check that a caller gets this very
// error and not an equal copy.
static const auto lost = std::make_exception_ptr(IoError("lost"));
static const auto fatal = std::make_exception_ptr(IoError("fatal"));

// Yields "pending" for an unfinished task, so that a check on a task that still waits fails with a
// readable text.
template <class T>
static std::string ErrorOf(const Task<T>& task) {
    return task.IsFinished() ? Describe(Outcome<T>(task.State()).Error()) : "pending";
}

class ResilientStreamTests : public testing::Test {
protected:
    // Returns to the reader what was written, and breaks when the test says so.
    struct Connection : Object, IStream<std::string> {
        // Needs no work, because the server hands out connections that count as started.
        Task<> Start(CancellationToken) override { return ReadyTask(); }
        Task<> Stop(bool) override {
            Break(std::make_exception_ptr(StoppedException("stopped")));
            return ReadyTask();
        }
        Task<std::string> ReadAsync(CancellationToken token) override { return Items.Pop(token); }
        Task<> WriteAsync(std::string item, CancellationToken) override {
            // A push is refused once the queue is closed, and the writer then gets the error that
            // closed it.
            return Items.Push(std::move(item)) ? ReadyTask() : FailedTask(Failure);
        }
        Task<> DisposeAsync() override {
            IsDisposed = true;
            return ReadyTask();
        }
        void Break(std::exception_ptr error) {
            // The first error wins: after a break with "lost", a later Stop leaves writes failing
            // with "lost". It is set before the queue closes, because closing can resume a waiting
            // reader at once.
            Failure = Failure ? Failure : error;
            Items.Close(error);
        }

        AsyncQueue<std::string> Items;
        std::exception_ptr Failure;
        bool IsDisposed = false;
    };

    struct Server : Object, IRestartableStreamSourceHandler<std::string> {
        Task<Ref<IStream<std::string>>> Connect(CancellationToken token) override { return Open("connect", token); }
        Task<Ref<IStream<std::string>>> Reconnect(CancellationToken token) override { return Open("reconnect", token); }
        Task<bool> Reuse(CancellationToken) override { return ReadyTask(IsReusable); }

        Task<Ref<IStream<std::string>>> Open(std::string action, CancellationToken token) {
            // Logged before the wait, so an attempt counts even if it is cancelled or fails, while
            // Connections grows only on success.
            Log.push_back(action);
            if (Answer) {
                co_await Attached(Answer->Task(), token);
            }
            Connections.push_back(Make<Connection>());
            co_return Connections.back();
        }

        Ref<CompletionSource<>> Answer;  // connecting waits for it
        bool IsReusable = false;
        std::vector<Ref<Connection>> Connections;
        std::vector<std::string> Log;
    };

    struct Observer : IReconnectOnExceptionObserver {
        void ConnectionInterrupted(const std::exception_ptr& exception) override { Log.push_back(Describe(exception)); }
        void ConnectionRecovered() override {
            Log.emplace_back("recovered");
            // Lets a test act from inside the notification, before the stream goes on.
            if (OnRecovered) {
                OnRecovered();
            }
        }
        std::vector<std::string> Log;
        std::function<void()> OnRecovered;
    };

    ~ResilientStreamTests() override {
        // Disposal comes first, because it ends the calls that a test left waiting; only then can
        // no coroutine be alive. Some tests have already disposed the stream, so a repeated
        // disposal has to succeed too.
        EXPECT_TRUE(Settle(_stream->DisposeAsync()).IsCompleted());
        EXPECT_EQ(LiveCoroutines(), 0);
        for (const auto& connection : _server->Connections) {
            EXPECT_TRUE(connection->IsDisposed);
        }
    }

    // Needs a connection that has been opened before, as the list must not be empty. During a
    // restart this is still the broken one.
    Ref<Connection> Latest() const { return _server->Connections.back(); }
    // Must cover DelayBeforeRestart below, or the restarts that tests wait for don't begin.
    void PassDelay() { _clock->Advance(Seconds(1)); }

    Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime());
    Ref<Server> _server = Make<Server>();
    Ref<Observer> _observer = std::make_shared<Observer>();
    // Declared last, because its initializer uses the clock, the server and the observer.
    Ref<IStream<std::string>> _stream =
        StreamBuilder(std::make_shared<CorbelLoggerFactory>())
            .WithSource<std::string>(_server)
            .WithDecorator([this](Ref<IRestartableStream<std::string>> inner) -> Ref<IStream<std::string>> {
                // Everything except the one fatal object is recoverable, even another IoError with
                // the same text.
                return Make<ResilientStream<std::string>>(
                    std::make_shared<CorbelLoggerFactory>(), _clock, std::move(inner),
                    ResilienceSettings{.IsRecoverable = [](const auto& error) { return error != fatal; },
                                       .Observer = _observer,
                                       .DelayBeforeRestart = Seconds(1)});
            })
            .Build();
};

TEST_F(ResilientStreamTests, RestartsOnceForAllWhoFailOnAConnection) {
    auto early = _stream->WriteAsync("a", {});
    // Asserted, because Latest() below needs an open connection.
    ASSERT_TRUE(_stream->Start({}).IsFinished());
    EXPECT_TRUE(early.IsFinished());
    Latest()->Break(lost);
    auto written = _stream->WriteAsync("b", {});
    // What the broken connection had received is still read.
    EXPECT_EQ(Settle(_stream->ReadAsync({})).Value(), "a");
    auto read = _stream->ReadAsync({});
    EXPECT_FALSE(written.IsFinished() || read.IsFinished());
    PassDelay();
    EXPECT_TRUE(written.IsFinished());
    EXPECT_EQ(Settle(read).Value(), "b");
    // The write and the read both failed on the first connection, yet share a single reconnect.
    EXPECT_THAT(_server->Log, ElementsAre("connect", "reconnect"));
    EXPECT_THAT(_observer->Log, ElementsAre("IOException : lost", "recovered"));
}

// Both errors usually mean that the caller's own side ended the work. Here they come from the
// connection while nobody has stopped the stream, so it has to restart.
TEST_F(ResilientStreamTests, TakesAStopThatNobodyAskedForAsALostConnection) {
    (void)_stream->Start({});
    for (const auto& error : {std::make_exception_ptr(StoppedException("Client ack has been stopped")),
                              std::make_exception_ptr(OperationCanceled())}) {
        auto read = _stream->ReadAsync({});
        Latest()->Break(error);
        PassDelay();
        // After the delay, Latest() is the new connection, so the pending read gets its item from
        // there.
        Latest()->Items.Push("a");
        EXPECT_EQ(Settle(read).Value(), "a");
    }
}

TEST_F(ResilientStreamTests, FailuresBeyondRepairReachTheCallers) {
    (void)_stream->Start({});
    auto read = _stream->ReadAsync({});
    Latest()->Break(fatal);
    EXPECT_EQ(read.State()->Error(), fatal);
    // An error that can't be recovered from isn't reported as an interruption.
    EXPECT_THAT(_observer->Log, ElementsAre());
    // The failed stream still counts as running, so it takes a stop before the next start.
    EXPECT_THAT(ErrorOf(_stream->Start({})), HasSubstr("You are trying to start already running stream"));

    (void)_stream->Stop(true);
    (void)_stream->Start({});
    read = _stream->ReadAsync({});
    auto other = _stream->ReadAsync({});
    _server->Answer = std::make_shared<CompletionSource<>>();
    Latest()->Break(lost);
    PassDelay();
    // The restart itself now fails for good, which ends both waiting reads as well as calls made
    // afterwards.
    _server->Answer->TryFail(fatal);
    for (const auto& task : {read, other, _stream->ReadAsync({})}) {
        EXPECT_EQ(task.State()->Error(), fatal);
    }
    EXPECT_EQ(_stream->WriteAsync("a", {}).State()->Error(), fatal);
    // After a stop and a start, the stream works again.
    _server->Answer = nullptr;
    (void)_stream->Stop(true);
    EXPECT_TRUE(_stream->Start({}).IsFinished());
    EXPECT_TRUE(_stream->WriteAsync("a", {}).IsFinished());
}

TEST_F(ResilientStreamTests, CallersOutlastAStop) {
    (void)_stream->Start({});
    auto read = _stream->ReadAsync({});
    (void)_stream->Stop(true);
    auto written = _stream->WriteAsync("a", {});
    EXPECT_FALSE(read.IsFinished() || written.IsFinished());
    (void)_stream->Start({});
    EXPECT_TRUE(written.IsFinished());
    EXPECT_EQ(Settle(read).Value(), "a");
    // A start after a stop continues the session, hence "reconnect" although the caller used
    // Start.
    EXPECT_THAT(_server->Log, ElementsAre("connect", "reconnect"));

    _server->IsReusable = true;
    (void)_stream->Stop(false);
    (void)_stream->Start({});
    // The two connections come from the two starts above; the third start reuses the last one.
    EXPECT_EQ(_server->Connections.size(), 2);
}

TEST_F(ResilientStreamTests, AStopEndsARestartAtWhateverStepItIs) {
    (void)_stream->Start({});
    // The first pass stops during the delay, the second while the reconnect waits for its answer.
    for (auto isConnecting : {false, true}) {
        auto read = _stream->ReadAsync({});
        _server->Answer = std::make_shared<CompletionSource<>>();
        Latest()->Break(lost);
        if (isConnecting) {
            PassDelay();
        }
        // Taken after the delay, so it includes a reconnect in progress: 1 in the first pass, 3 in
        // the second. Neither the delay nor a late answer may add to it.
        auto connects = _server->Log.size();
        EXPECT_TRUE(Settle(_stream->Stop(false)).IsCompleted());
        PassDelay();
        _server->Answer->TryComplete();
        EXPECT_EQ(_server->Log.size(), connects);
        EXPECT_FALSE(read.IsFinished());

        // The next start connects anew, and doesn't wait for the restart that the stop has ended.
        _server->Answer = nullptr;
        EXPECT_TRUE(Settle(_stream->Start({})).IsCompleted());
        Latest()->Items.Push("a");
        EXPECT_EQ(Settle(read).Value(), "a");
    }
}

TEST_F(ResilientStreamTests, StartsAndStopsTakeTurns) {
    _server->Answer = std::make_shared<CompletionSource<>>();
    auto first = _stream->Start({});
    auto second = _stream->Start({});
    auto stopped = _stream->Stop(true);
    // The stop completes the two starts before it, and the start after it begins anew.
    auto third = _stream->Start({});
    auto fourth = _stream->Start({});
    // The stop lets both starts complete without an error, though no connection was opened.
    EXPECT_TRUE(first.Status() == TaskStatus::Completed && second.Status() == TaskStatus::Completed);
    EXPECT_TRUE(stopped.IsFinished());
    EXPECT_FALSE(third.IsFinished() || fourth.IsFinished());
    _server->Answer->TryComplete();
    EXPECT_TRUE(third.Status() == TaskStatus::Completed && fourth.Status() == TaskStatus::Completed);
    // Four starts make two attempts, as neighbours share one. The second is no "reconnect",
    // because the first never got a connection.
    EXPECT_THAT(_server->Log, ElementsAre("connect", "connect"));
}

TEST_F(ResilientStreamTests, OnlyAFailedFirstStartIsFinal) {
    _server->Answer = std::make_shared<CompletionSource<>>();
    CancellationSource cancelling;
    auto started = _stream->Start(cancelling.Token());
    auto read = _stream->ReadAsync({});
    cancelling.Cancel();
    EXPECT_EQ(started.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(_stream->Start(cancelling.Token()).Status(), TaskStatus::Cancelled);
    // A cancelled start isn't final, so the read goes on waiting for the next one.
    EXPECT_FALSE(read.IsFinished());
    started = _stream->Start({});
    // The same error would cause a restart on a running stream, but a first start isn't retried.
    // Neither the stop nor a server that answers again clears the failure.
    _server->Answer->TryFail(lost);
    (void)_stream->Stop(true);
    _server->Answer = nullptr;
    for (const auto& task : {started, _stream->Start({}), _stream->WriteAsync("a", {})}) {
        EXPECT_EQ(task.State()->Error(), lost);
    }
    EXPECT_EQ(read.State()->Error(), lost);
}

TEST_F(ResilientStreamTests, WhatAConnectionReceivedIsReadThoughItsOwnerEndsItAtOnce) {
    (void)_stream->Start({});
    auto read = _stream->ReadAsync({});
    // Runs when the new connection is already the latest. The item arrives before the disposal, so
    // the waiting read must still get it.
    _observer->OnRecovered = [this] {
        Latest()->Items.Push("a");
        (void)_stream->DisposeAsync();
    };
    Latest()->Break(lost);
    PassDelay();
    EXPECT_EQ(Settle(read).Value(), "a");
    EXPECT_THAT(ErrorOf(_stream->ReadAsync({})), HasSubstr("StoppedException"));
}

TEST_F(ResilientStreamTests, DisposalEndsEveryWait) {
    (void)_stream->Start({});
    for (const auto* item : {"a", "b"}) {
        (void)_stream->WriteAsync(item, {});
    }
    // Leaves "b" unread in the connection, to be read after the disposal below.
    EXPECT_EQ(Settle(_stream->ReadAsync({})).Value(), "a");
    (void)_stream->Stop(true);
    auto written = _stream->WriteAsync("c", {});
    _server->Answer = std::make_shared<CompletionSource<>>();
    auto started = _stream->Start({});
    EXPECT_TRUE(Settle(_stream->DisposeAsync()).IsCompleted());
    EXPECT_TRUE(started.IsFinished());
    _server->Answer->TryComplete();
    EXPECT_THAT(ErrorOf(written), HasSubstr("StoppedException"));
    EXPECT_EQ(Settle(_stream->ReadAsync({})).Value(), "b");
    EXPECT_THAT(ErrorOf(_stream->ReadAsync({})), HasSubstr("StoppedException"));
    // After disposal these calls are refused as such, whereas reads first drain what is left and
    // then report the stop.
    for (const auto& task : {_stream->Start({}), _stream->Stop(true), _stream->WriteAsync("d", {})}) {
        EXPECT_THAT(ErrorOf(task), HasSubstr("ObjectDisposedException"));
    }
}

}  // namespace Corbel::V6

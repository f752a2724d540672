/*
 * Drives chains made by StreamBuilder over a fake transport that logs its calls. Most tests have
 * no runner: they hold tasks open with completion sources and a queue, release them by hand, and
 * expect whatever waited to have moved on when the releasing call returns. The order of the
 * statements is therefore the schedule under test. Streams must be disposed before the base
 * fixture goes, since its destructor expects no coroutine to be left.
 */
#include <gmock/gmock.h>

#include "Base/Testing/Join.h"
#include "Libraries/Corbel.V6/Streams/StreamBuilder.h"

namespace Corbel::V6 {

using testing::ElementsAre;
using testing::HasSubstr;

// One shared exception object. Exception pointers are equal only if they refer to the same object,
// so comparing with `lost` also checks that an error is passed on as it is, not copied or wrapped.
static const auto lost = std::make_exception_ptr(IoError("lost"));

// For errors that the stream makes itself, which can only be compared by their text. An unfinished
// task gives "pending", so a failed check shows that the task still hangs.
template <class T>
static std::string ErrorOf(const Task<T>& task) {
    return task.IsFinished() ? Describe(Outcome<T>(task.State()).Error()) : "pending";
}

class StreamTests : public testing::Test {
protected:
    // Stands in for the transport. Log records what it is told to do.
    struct Transport : Object, IStreamSourceHandler<std::string> {
        // Logged before the wait, so a start that never completes shows up, too. It stays open
        // until a test completes Started or the token is cancelled.
        Task<> Start(CancellationToken token) override {
            Log.emplace_back("start");
            return CancelledBy(Started, token);
        }
        // Logs before it fails, so the log tells of the attempt even when StopFailure is set.
        Task<> Stop(bool graceful) override {
            Log.emplace_back(graceful ? "farewell" : "stop");
            return StopFailure ? FailedTask(StopFailure) : ReadyTask();
        }
        Task<std::string> ReadAsync(CancellationToken token) override { return Incoming.Pop(token); }
        Task<> WriteAsync(std::string item, CancellationToken token) override {
            // Logged when the write begins, not when it ends. The tests rely on this to see
            // whether a queued write has reached the transport while another is held.
            Log.push_back(item);
            return Writing ? CancelledBy(Writing, token) : ReadyTask();
        }
        Task<> DisposeAsync() override {
            Log.emplace_back("dispose");
            return ReadyTask();
        }

        Ref<CompletionSource<>> Started = std::make_shared<CompletionSource<>>();
        AsyncQueue<std::string> Incoming;
        // Null lets writes finish at once; a source holds them until it completes. Tests exchange
        // it before they complete the old one, because the next queued write may begin inside that
        // call and must find the new value.
        Ref<CompletionSource<>> Writing;
        std::exception_ptr StopFailure;
        std::vector<std::string> Log;
    };

    // Runs after a derived fixture has disposed and released its own streams, while _transport
    // still exists.
    ~StreamTests() override { EXPECT_EQ(LiveCoroutines(), 0); }

    StreamBuilder _builder{std::make_shared<CorbelLoggerFactory>()};
    Ref<Transport> _transport = Make<Transport>();
};

class StreamSourceTests : public StreamTests {
protected:
    Ref<IStream<std::string>> _stream = _builder.WithSource<std::string>(_transport).Build();
};

// Both calls are made before Start(), and "1" is already in the queue, so nothing but the
// unfinished start holds them back.
TEST_F(StreamSourceTests, ReadsAndWritesWaitForTheStart) {
    auto read = _stream->ReadAsync({});
    auto written = _stream->WriteAsync("a", {});
    _transport->Incoming.Push("1");
    auto started = _stream->Start({});
    EXPECT_FALSE(read.IsFinished() || written.IsFinished());
    _transport->Started->TryComplete();
    EXPECT_TRUE(started.IsFinished() && written.IsFinished());
    EXPECT_EQ(Outcome(read.State()).Value(), "1");

    // A failure ends reading for good.
    read = _stream->ReadAsync({});
    // Closes the queue with an error while a read is waiting. That read and the one after it must
    // both fail with this very error.
    _transport->Incoming.Close(lost);
    EXPECT_EQ(read.State()->Error(), lost);
    EXPECT_EQ(_stream->ReadAsync({}).State()->Error(), lost);
    (void)_stream->DisposeAsync();
    // Two ungraceful stops come before the one disposal, so a source handler has to cope with
    // being stopped again.
    EXPECT_THAT(_transport->Log, ElementsAre("start", "a", "stop", "stop", "dispose"));
}

// Goes through a stop before the start, during it and after it. In each case the waiting read and
// write end, and later calls are refused with the same kind of error.
TEST_F(StreamSourceTests, AStopEndsEveryWaitAndIsFinal) {
    for (auto stage : {"new", "starting", "started"}) {
        SCOPED_TRACE(stage);
        auto transport = Make<Transport>();
        transport->StopFailure = lost;
        // Holds "a" inside the transport in the "started" stage, so the stop meets a write that is
        // under way.
        transport->Writing = std::make_shared<CompletionSource<>>();
        auto stream = _builder.WithSource<std::string>(transport).Build();
        auto read = stream->ReadAsync({});
        auto written = stream->WriteAsync("a", {});
        // `stage` is a plain C string, so it is compared through std::string; `==` on two pointers
        // would compare addresses. In the "new" stage Start() isn't called, and a finished task
        // takes its place.
        auto started = stage == std::string("new") ? ReadyTask() : stream->Start({});
        if (stage == std::string("started")) {
            transport->Started->TryComplete();
        }
        auto stopped = stream->Stop(true);
        EXPECT_THAT(ErrorOf(read), HasSubstr("StoppedException"));
        EXPECT_THAT(ErrorOf(written), HasSubstr("StoppedException"));
        EXPECT_THAT(ErrorOf(stream->Start({})), HasSubstr("StoppedException"));
        EXPECT_THAT(ErrorOf(stream->ReadAsync({})), HasSubstr("StoppedException"));
        EXPECT_THAT(ErrorOf(stream->WriteAsync("b", {})), HasSubstr("StoppedException"));
        if (stage == std::string("starting")) {
            EXPECT_THAT(ErrorOf(started), HasSubstr("StoppedException"));
        }
        if (stage == std::string("started")) {
            EXPECT_EQ(stopped.State()->Error(), lost);
            // The second stop reports the same failure, yet the log below has a single "farewell":
            // the transport isn't asked again.
            EXPECT_EQ(stream->Stop(true).State()->Error(), lost);
            EXPECT_THAT(transport->Log, ElementsAre("start", "a", "farewell"));
        }
        // Disposal has to finish and reach the transport although its Stop() is set to fail.
        EXPECT_TRUE(stream->DisposeAsync().IsFinished());
        EXPECT_EQ(transport->Log.back(), "dispose");
    }
}

// Cancelling a call must neither lose an item for the next reader nor let the next write overtake
// the one in the transport.
TEST_F(StreamSourceTests, WhoGivesUpSpoilsNothingForTheNext) {
    (void)_stream->Start({});
    _transport->Started->TryComplete();
    CancellationSource cancelling;
    auto read = _stream->ReadAsync(cancelling.Token());
    _transport->Writing = std::make_shared<CompletionSource<>>();
    auto written = _stream->WriteAsync("a", cancelling.Token());
    // Queued behind "a", with a token that is never cancelled.
    auto next = _stream->WriteAsync("b", {});
    cancelling.Cancel();
    EXPECT_EQ(read.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(written.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(_stream->WriteAsync("c", cancelling.Token()).Status(), TaskStatus::Cancelled);
    // The caller of "a" has given up, but its write still occupies the transport. So "b" hasn't
    // begun, and "c", whose token was already cancelled, hasn't come through either.
    EXPECT_EQ(_transport->Log.back(), "a");
    // Ends the held write. "b" then begins, finds Writing null and completes at once.
    std::exchange(_transport->Writing, nullptr)->TryComplete();
    EXPECT_EQ(next.Status(), TaskStatus::Completed);
    EXPECT_EQ(_transport->Log.back(), "b");

    _transport->Incoming.Push("1");
    _transport->Incoming.Push("2");
    // Items are ready, but the token is already cancelled. The read must not take one: the next
    // two reads still get "1" and "2".
    EXPECT_EQ(_stream->ReadAsync(cancelling.Token()).Status(), TaskStatus::Cancelled);
    EXPECT_EQ(Outcome(_stream->ReadAsync({}).State()).Value(), "1");
    EXPECT_EQ(Outcome(_stream->ReadAsync({}).State()).Value(), "2");
    (void)_stream->DisposeAsync();
}

// The handler shakes hands at the start, and marks each item with the direction in which it passes.
class FlowControllerTests : public StreamTests {
protected:
    struct Handler : Object, IStreamControllerHandler<std::string> {
        // Must come before Start(), which writes through this context.
        void Registered(Ref<IStreamControllerContext<std::string>> context) override { Context = context; }
        Task<> Start(CancellationToken token) override {
            // Goes straight to the next node and not through HandleWriteAsync(), so the log has
            // "hello" without the ">" mark.
            co_await Context->WriteToNextNodeAsync("hello", token);
            // Completed by HandleReadAsync() when "hello" comes back. The controller must
            // therefore read while Start() is still running, or the handshake would never end.
            co_await CancelledBy(Greeted, token);
        }
        // Fails on purpose: the stop must still finish, and AfterStreamStop() must still be
        // called.
        Task<> BeforeStreamStop(bool) override { return FailedTask(lost); }
        Task<> AfterStreamStop(bool graceful) override {
            Log.emplace_back(graceful ? "farewell" : "stopped");
            return ReadyTask();
        }
        Task<> HandleWriteAsync(std::string item, CancellationToken token) override {
            return Context->WriteToNextNodeAsync(">" + item, token);
        }
        Task<> HandleReadAsync(std::string item) override {
            // The greeting is used up here and isn't passed on, so a reader never sees it.
            if (item == "hello") {
                Greeted->TryComplete();
                return ReadyTask();
            }
            // "1" reaches the reader as "<1", while "bad" fails the handler and with it the
            // stream.
            return item == "bad" ? FailedTask(lost) : Context->WriteToPreviousNodeAsync("<" + item, {});
        }
        Task<> DisposeAsync() override { return FailedTask(lost); }

        Ref<IStreamControllerContext<std::string>> Context;
        Ref<CompletionSource<>> Greeted = std::make_shared<CompletionSource<>>();
        std::vector<std::string> Log;
    };

    // Lets the transport start at once, so that only the handshake can hold back the controller's
    // start.
    FlowControllerTests() { _transport->Started->TryComplete(); }
    // Disposes in the destructor's body, before the members go and before the base class counts
    // the coroutines.
    ~FlowControllerTests() override { (void)_stream->DisposeAsync(); }

    Ref<Handler> _handler = Make<Handler>();
    // Declared after _handler, because members are initialized in this order and the chain needs
    // the handler.
    Ref<IStream<std::string>> _stream =
        _builder.WithSource<std::string>(_transport).WithFlowController(_handler).Build();
};

TEST_F(FlowControllerTests, HandsBothDirectionsToItsHandler) {
    auto started = _stream->Start({});
    auto read = _stream->ReadAsync({});
    EXPECT_FALSE(started.IsFinished());
    _transport->Incoming.Push("hello");
    EXPECT_TRUE(started.IsFinished());
    EXPECT_TRUE(_stream->WriteAsync("a", {}).IsFinished());
    // The waiting read gets "<1", "<2" is kept for the next one, and "bad" ends the stream.
    for (const auto* item : {"1", "2", "bad", "3"}) {
        _transport->Incoming.Push(item);
    }
    EXPECT_EQ(Outcome(read.State()).Value(), "<1");
    // What came before the failure is still read.
    EXPECT_EQ(Outcome(_stream->ReadAsync({}).State()).Value(), "<2");
    EXPECT_EQ(_stream->ReadAsync({}).State()->Error(), lost);
    // After the failure the handler's own context refuses items with the same error, as do reads
    // and writes.
    EXPECT_EQ(_handler->Context->WriteToPreviousNodeAsync("4", {}).State()->Error(), lost);
    EXPECT_EQ(_stream->WriteAsync("b", {}).State()->Error(), lost);

    EXPECT_TRUE(_stream->Stop(true).IsFinished());
    EXPECT_THAT(_handler->Log, ElementsAre("farewell"));
    // "b" is missing, as its write was refused, and no "stop" comes before the "farewell": the
    // failure alone didn't stop the transport.
    EXPECT_THAT(_transport->Log, ElementsAre("start", "hello", ">a", "farewell"));
}

// Greeted is never completed here, so Start() could wait forever. It has to end when reading
// fails, or when the handler reports an error through its context.
TEST_F(FlowControllerTests, AHandshakeEndsWithItsConnection) {
    auto started = _stream->Start({});
    _transport->Incoming.Push("bad");
    EXPECT_EQ(started.State()->Error(), lost);

    auto handler = Make<Handler>();
    // A second chain on the same transport. Its Started is already complete, so this start, too,
    // waits only for the greeting.
    auto stream = _builder.WithSource<std::string>(_transport).WithFlowController(handler).Build();
    started = stream->Start({});
    handler->Context->FireException(lost);
    EXPECT_EQ(started.State()->Error(), lost);
    EXPECT_EQ(stream->ReadAsync({}).State()->Error(), lost);
    (void)stream->DisposeAsync();
}

TEST_F(FlowControllerTests, WritesOneItemAfterTheOther) {
    // Completed in advance, so the start needs no "hello" from the transport.
    _handler->Greeted->TryComplete();
    (void)_stream->Start({});
    CancellationSource cancelling;
    // Set only after the start, or the handshake's own "hello" would be held as well.
    _transport->Writing = std::make_shared<CompletionSource<>>();
    auto first = _stream->WriteAsync("a", {});
    auto cancelled = _stream->WriteAsync("b", cancelling.Token());
    auto third = _stream->WriteAsync("c", {});
    auto fourth = _stream->WriteAsync("d", {});
    // "b" is still queued behind "a". It leaves the queue without reaching the transport, and "c"
    // takes its turn.
    cancelling.Cancel();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    EXPECT_THAT(_transport->Log, ElementsAre("start", "hello", ">a"));
    // Releases "a" with a new source in place, so that "c" begins and is held in turn.
    std::exchange(_transport->Writing, std::make_shared<CompletionSource<>>())->TryComplete();
    EXPECT_EQ(first.Status(), TaskStatus::Completed);
    EXPECT_EQ(_transport->Log.back(), ">c");
    // If one write fails, those after it fail, too.
    _transport->Writing->TryFail(lost);
    // "c" was in the transport, "d" was queued and "e" comes after the failure. All three get the
    // same error.
    for (const auto& task : {third, fourth, _stream->WriteAsync("e", {})}) {
        EXPECT_EQ(task.State()->Error(), lost);
    }
    EXPECT_EQ(_transport->Log.back(), ">c");
}

// With so many items ready, reading never has to wait. Unless it gives way now and then, a stop on
// the same runner gets no turn until the flood is over.
TEST_F(FlowControllerTests, AFloodKeepsNobodyFromStopping) {
    constexpr int flood = 10'000;
    for (int i = 0; i < flood; i++) {
        _transport->Incoming.Push("x");
    }
    _handler->Greeted->TryComplete();
    const auto runner = Make<TaskRunner>();
    // Assigned inside the function that the runner executes. It may be joined only after
    // `started`, when the assignment is sure to have happened.
    Task<> stopped;
    const auto started = runner->Run([&] {
        // The stop is handed to the runner ahead of the start, so it is already due when the
        // reading begins.
        stopped = runner->Run([this] { return _stream->Stop(false); });
        return _stream->Start({});
    });
    (void)Join(started);
    (void)Join(stopped);
    (void)Join(runner->Run([this] { return _stream->DisposeAsync(); }));
    runner->Stop();
    // An item left in the queue proves that the stop came through before the flood was read.
    EXPECT_TRUE(_transport->Incoming.TryPop()) << "It was all read first.";
}

TEST_F(StreamTests, CodecsSkipWhatTheyCannotRead) {
    struct Numbers : IStreamCodecHandler<int, std::string> {
        std::string Encode(const int& item) override { return std::to_string(item); }
        // std::stoi throws for text such as "x", which leads to HandleDecodeFailure().
        int Decode(const std::string& item) override { return std::stoi(item); }
        void HandleDecodeFailure(const std::string& item, const std::exception_ptr&) override {
            Skipped.push_back(item);
            // Returning skips the item; throwing ends the reading with the thrown error.
            if (item == "fatal") {
                std::rethrow_exception(lost);
            }
        }
        std::vector<std::string> Skipped;
    };
    // Turns one incoming item into any number of outgoing ones: "1 2 x" gives three, and an empty
    // string none.
    struct Words : IStreamMisoCodecHandler<std::string, std::string> {
        std::vector<std::string> Decode(const std::string& item) override {
            std::vector<std::string> words;
            std::istringstream text(item);
            for (std::string word; text >> word;) {
                words.push_back(word);
            }
            return words;
        }
        std::string Encode(const std::string& item) override { return item + " "; }
    };
    auto numbers = std::make_shared<Numbers>();
    // Reads pass Words first and Numbers second. Writes go the other way: 4 becomes "4" and then
    // "4 ".
    auto stream = _builder.WithSource<std::string>(_transport)
                      .WithCodec<std::string>(std::make_shared<Words>())
                      .WithCodec<int>(numbers)
                      .Build();
    _transport->Started->TryComplete();
    (void)stream->Start({});
    // Gives 1 and 2, skips "x", gets nothing from the empty item, gives 3 and fails at "fatal".
    for (const auto* item : {"1 2 x", "", "3 fatal"}) {
        _transport->Incoming.Push(item);
    }
    for (int expected : {1, 2, 3}) {
        EXPECT_EQ(Outcome(stream->ReadAsync({}).State()).Value(), expected);
    }
    EXPECT_EQ(stream->ReadAsync({}).State()->Error(), lost);
    EXPECT_THAT(numbers->Skipped, ElementsAre("x", "fatal"));
    (void)stream->WriteAsync(4, {});
    EXPECT_EQ(_transport->Log.back(), "4 ");
    (void)stream->DisposeAsync();
}

}  // namespace Corbel::V6

/*
 * Sends the numbers 1 to Count both ways at once and checks that they arrive in order and without
 * gaps. The test's own thread plays the server by calling Work() and Heal(), while reads, writes,
 * starts and stops run on a TaskRunner. Messages reach the client as m1, m2 and are acknowledged
 * with a1, a2; written items reach the server as s1, s2 and are answered by receipts r1, r2. A
 * resilient stream sits on Clients, whose clients are resilient streams on Connections, which puts
 * Protocol over Transport. World holds what outlives a connection.
 */
#include <numeric>

#include <gmock/gmock.h>

#include "Base/Random.h"
#include "Base/SystemClock.h"
#include "Base/TaskRunner.h"
#include "Base/Testing/Join.h"
#include "Libraries/Corbel.V6/Streams/Decorators/ResilientStream.h"
#include "Libraries/Corbel.V6/Streams/StreamBuilder.h"

namespace Corbel::V6 {

using namespace std::chrono_literals;

// Tests reads and writes through two layers that repair themselves, while the server cuts and refuses connections and
// the owner starts, stops and cancels at random.
namespace {

constexpr int Count = 100;

bool OneIn(Random& random, int chance) {
    return random.Next(chance) == 0;
}

// One connection, as the server sees it.
struct Link {
    AsyncQueue<std::string> ToClient;
    // Atomic because Transport::Stop() cuts a link without the server's lock, while Work() and
    // Receive() read the flag under it.
    std::atomic<bool> IsCut = false;
    void Cut() {
        IsCut = true;
        ToClient.Close(std::make_exception_ptr(IoError("cut")));
    }
};

// Numbers its messages, keeps each until it is acknowledged, and repeats those that are not on the next connection.
class Server {
public:
    explicit Server(int seed) : _random(static_cast<std::uint64_t>(seed)) {}

    // Throws if the server refuses the connection.
    Ref<Link> Connect() {
        std::lock_guard lock(_mutex);
        if (_isFailing && OneIn(_random, 4)) {
            throw IoError("refused");
        }
        if (_link) {
            _link->Cut();
        }
        // If 7 messages were sent and 4 acknowledged, the new link begins with 5 again. Should the
        // client have seen 6 by then, Protocol drops 5 and 6 and passes on 7.
        _next = _acknowledged + 1;
        return _link = std::make_shared<Link>();
    }
    void Receive(const Ref<Link>& link, const std::string& text) {
        std::lock_guard lock(_mutex);
        if (link->IsCut) {
            throw IoError("cut");
        }
        auto number = std::stoi(text.substr(1));
        if (text[0] == 'a') {
            _acknowledged = std::max(_acknowledged, number);
        } else if (_isFailing && OneIn(_random, 10)) {
            // The server has taken the item, but its receipt is lost.
            Received.push_back(number);
        } else {
            Received.push_back(number);
            link->ToClient.Push("r" + std::to_string(number));
        }
    }
    void Work() {
        std::lock_guard lock(_mutex);
        if (!_link || _link->IsCut) {
            return;
        }
        for (int i = _random.Next(4); i > 0 && _next <= Count; i--) {
            _link->ToClient.Push("m" + std::to_string(_next++));
        }
        if (_isFailing && OneIn(_random, 15)) {
            _link->Cut();
        }
    }
    void Heal() {
        std::lock_guard lock(_mutex);
        // The last cut is needed: a writer may still wait for a receipt that was lost on this
        // link, and with the random cuts over, the server would do nothing more to wake it. The
        // exchange keeps later calls from cutting again.
        if (std::exchange(_isFailing, false) && _link) {
            _link->Cut();
        }
    }

    // Filled under _mutex. The test reads it without the lock, but only after the runner has
    // stopped.
    std::vector<int> Received;

private:
    std::mutex _mutex;
    Random _random;
    Ref<Link> _link;
    int _next = 1;
    int _acknowledged = 0;
    bool _isFailing = true;
};

struct World {
    explicit World(int seed) : Server(seed) {}
    class Server Server;
    int Seen = 0;  // the last message that the client has seen, over all connections
    Ref<Delays> Waits = Make<Delays>();
};

class Transport : public Object, public IStreamSourceHandler<std::string> {
public:
    explicit Transport(World& world) : _world(world) {}
    Task<> Start(CancellationToken token) override {
        co_await _world.Waits->Delay(100us, token);
        _link = _world.Server.Connect();
    }
    Task<> Stop(bool) override {
        if (_link) {
            _link->Cut();
        }
        return ReadyTask();
    }
    Task<std::string> ReadAsync(CancellationToken token) override { return _link->ToClient.Pop(std::move(token)); }
    Task<> WriteAsync(std::string item, CancellationToken token) override {
        // Checks that the flow controller writes one item at a time; the wait below gives a second
        // write the time to show up. Settled() lets the flag be cleared even if that wait is
        // cancelled, in which case the server gets nothing.
        EXPECT_FALSE(std::exchange(_isWriting, true));
        auto waited = co_await Settled(_world.Waits->Delay(50us, token));
        _isWriting = false;
        waited.Rethrow();
        _world.Server.Receive(_link, item);
    }
    Task<> DisposeAsync() override { return Stop(false); }

private:
    World& _world;
    Ref<Link> _link;
    bool _isWriting = false;
};

// Drops messages that it has already seen, acknowledges the rest, and waits for the receipt of each item that it
// writes.
class Protocol : public Object, public IStreamControllerHandler<std::string> {
public:
    explicit Protocol(int& seen) : _seen(seen) {}
    void Registered(Ref<IStreamControllerContext<std::string>> context) override { _context = std::move(context); }
    Task<> Start(CancellationToken) override { return ReadyTask(); }
    Task<> BeforeStreamStop(bool) override { return ReadyTask(); }
    Task<> AfterStreamStop(bool) override {
        _receipt.reset();
        return ReadyTask();
    }
    Task<> HandleWriteAsync(std::string item, CancellationToken token) override {
        // Has to exist before the item is sent, because the read loop may meet the receipt before
        // the write returns.
        _receipt = std::make_shared<CompletionSource<>>();
        auto receipt = CancelledBy(_receipt, token);
        // Receipts aren't matched by number, so a late one for an attempt that was given up may
        // complete this one. Even then the server has taken the item, because this wait ends only
        // after Receive().
        co_await _context->WriteToNextNodeAsync("s" + item, token);
        co_await receipt;
    }
    Task<> HandleReadAsync(std::string item) override {
        if (item[0] == 'r') {
            if (_receipt) {
                _receipt->TryComplete();
            }
            co_return;
        }
        auto number = std::stoi(item.substr(1));
        if (number > _seen) {
            // The order decides what a cut does. If the message can't be queued for the reader,
            // _seen stays and the message is taken when it comes again; if the acknowledgement is
            // lost, the repeat is dropped. The next message makes up for it: with 3 seen and a3
            // lost, 3 is dropped, 4 is passed on, and a4 moves the server to 4.
            co_await _context->WriteToPreviousNodeAsync(item.substr(1), {});
            _seen = number;
            co_await _context->WriteToNextNodeAsync("a" + item.substr(1), {});
        }
    }
    Task<> DisposeAsync() override { return AfterStreamStop(false); }

private:
    int& _seen;
    Ref<IStreamControllerContext<std::string>> _context;
    Ref<CompletionSource<>> _receipt;
};

using Handler = IRestartableStreamSourceHandler<std::string>;

Ref<IStream<std::string>> Resilient(World& world, Ref<Handler> handler) {
    auto loggers = std::make_shared<CorbelLoggerFactory>();
    return StreamBuilder(loggers)
        .WithSource<std::string>(std::move(handler))
        .WithDecorator([&](Ref<IRestartableStream<std::string>> inner) -> Ref<IStream<std::string>> {
            return Make<ResilientStream<std::string>>(loggers, world.Waits, std::move(inner),
                                                      ResilienceSettings{.DelayBeforeRestart = 100us});
        })
        .Build();
}

// The lower layer: a connection to the server.
class Connections : public Object, public Handler {
public:
    explicit Connections(World& world) : _world(world) {}
    Task<Ref<IStream<std::string>>> Connect(CancellationToken token) override {
        auto stream = StreamBuilder(std::make_shared<CorbelLoggerFactory>())
                          .WithSource<std::string>(Make<Transport>(_world))
                          .WithFlowController(Make<Protocol>(_world.Seen))
                          .Build();
        auto started = co_await Settled(stream->Start(token));
        // The failed stream has to be stopped and disposed before the error goes on, and a catch
        // block can't contain co_await. So the outcome is kept and rethrown afterwards.
        if (!started.IsCompleted()) {
            co_await stream->Stop(false);
            co_await stream->DisposeAsync();
        }
        started.Rethrow();
        co_return stream;
    }
    Task<Ref<IStream<std::string>>> Reconnect(CancellationToken token) override { return Connect(std::move(token)); }
    // A cut link stays cut, so the old stream can't go on.
    Task<bool> Reuse(CancellationToken) override { return ReadyTask(false); }

private:
    World& _world;
};

// The upper layer: starts its client again if it can, and otherwise makes new ones until one connects.
class Clients : public Object, public Handler {
public:
    explicit Clients(World& world) : _world(world) {}
    Task<Ref<IStream<std::string>>> Connect(CancellationToken token) override {
        while (true) {
            // A ResilientStream whose first start has failed fails all later ones the same way, so
            // each round needs a new one.
            auto client = Resilient(_world, Make<Connections>(_world));
            if ((co_await Settled(client->Start(token))).IsCompleted()) {
                co_return _client = client;
            }
            co_await client->DisposeAsync();
            token.ThrowIfCancelled();
            co_await _world.Waits->Delay(100us, token);
        }
    }
    Task<Ref<IStream<std::string>>> Reconnect(CancellationToken token) override { return Connect(std::move(token)); }
    Task<bool> Reuse(CancellationToken token) override {
        // Connect() has already started this client once, so the call restarts what is below it,
        // and a failure doesn't make the client unusable.
        co_await _client->Start(std::move(token));
        co_return true;
    }

private:
    World& _world;
    Ref<IStream<std::string>> _client;
};

class Owner : public Object {
public:
    Owner(World& world, Ref<IStream<std::string>> stream, int seed)
        : _world(world), _stream(std::move(stream)), _seed(static_cast<std::uint64_t>(seed)) {}

    Task<> Read() {
        Random random(_seed + 1);
        while (ReadItems.size() < Count) {
            CancellationSource patience;
            if (OneIn(random, 5)) {
                patience.CancelAfter(std::chrono::microseconds(random.Next(500)), *_world.Waits);
            }
            auto outcome = co_await Settled(_stream->ReadAsync(patience.Token()));
            if (outcome.IsCompleted()) {
                ReadItems.push_back(std::stoi(outcome.Value()));
            } else if (!patience.IsCancelled()) {
                // An error that the reader's own cancellation didn't cause is final. Unless the
                // run is cut short, the test then finds too few items.
                co_return;
            }
        }
    }
    Task<> Write() {
        Random random(_seed + 2);
        for (int number = 1; number <= Count;) {
            CancellationSource patience;
            if (OneIn(random, 10)) {
                patience.CancelAfter(std::chrono::microseconds(random.Next(500)), *_world.Waits);
            }
            // The number moves on only after a completed write. If 7 is cancelled when the server
            // has already taken it, 7 is written again and the server gets 7, 7.
            auto outcome = co_await Settled(_stream->WriteAsync(std::to_string(number), patience.Token()));
            if (outcome.IsCompleted()) {
                number++;
            } else if (!patience.IsCancelled()) {
                co_return;
            }
        }
    }
    // Starts, stops and cancels at random, some of it at the same time, and leaves the stream started.
    Task<> Drive() {
        Random random(_seed + 3);
        for (int i = 0; i < 25; i++) {
            std::vector<Task<>> calls;
            CancellationSource patience;
            for (int count = 1 + random.Next(3); count > 0; count--) {
                calls.push_back(OneIn(random, 2) ? _stream->Start(patience.Token()) : _stream->Stop(OneIn(random, 2)));
            }
            co_await _world.Waits->Delay(std::chrono::microseconds(random.Next(3000)), {});
            if (OneIn(random, 3)) {
                patience.Cancel();
            }
            // Blocks the thread, so that much happens at once, as on a busy machine.
            std::this_thread::sleep_for(std::chrono::microseconds(random.Next(4) * 300));
            // The outcomes don't matter here: a start may throw because the stream already runs or
            // because it was cancelled.
            for (auto& call : calls) {
                (void)co_await Settled(std::move(call));
            }
        }
        // Chance decides whether the stream runs at this point, and a start throws on a running
        // one, so a stop comes first.
        co_await _stream->Stop(false);
        co_await _stream->Start({});
    }

    std::vector<int> ReadItems;

private:
    World& _world;
    const Ref<IStream<std::string>> _stream;
    const std::uint64_t _seed;
};

}  // namespace

class RandomFaultsTests : public testing::TestWithParam<int> {};

TEST_P(RandomFaultsTests, NothingIsLostDoubledOrLeftWaiting) {
    auto seed = GetParam();
    SCOPED_TRACE(seed);
    World world(seed);
    auto runner = Make<TaskRunner>();
    auto stream = Resilient(world, Make<Clients>(world));
    auto owner = Make<Owner>(world, stream, seed);
    auto driving = runner->Run([&] { return owner->Drive(); });
    auto reading = runner->Run([&] { return owner->Read(); });
    auto writing = runner->Run([&] { return owner->Write(); });
    // In every third run, the stream is disposed in the middle of the work.
    auto isCutShort = seed % 3 == 0;
    // Seeds 3 and 6 are cut short after 30 and 60 ms. For the others, the limit only turns a hang
    // into a failed test.
    auto deadline = std::chrono::steady_clock::now() + (isCutShort ? 10ms * (seed % 10) : 2min);
    while (!(driving.IsFinished() && reading.IsFinished() && writing.IsFinished()) &&
           std::chrono::steady_clock::now() < deadline) {
        if (driving.IsFinished()) {
            world.Server.Heal();
        }
        world.Server.Work();
        std::this_thread::sleep_for(50us);
    }
    // Ends the loops that still run: their calls fail from now on, so the joins below can return.
    Join(runner->Run([&] { return stream->DisposeAsync(); })).Rethrow();
    Join(driving);
    Join(reading);
    Join(writing);
    runner->Stop();
    Workers::WaitUntilQuiet();

    // A run that was cut short may end after any number of items, but these must still be 1, 2, 3
    // and so on.
    std::vector<int> expected(isCutShort ? owner->ReadItems.size() : Count);
    std::iota(expected.begin(), expected.end(), 1);
    EXPECT_EQ(owner->ReadItems, expected);
    // The server may get a written item twice.
    auto& received = world.Server.Received;
    // Comes before the duplicates are removed, because std::unique only drops equal neighbours: 1,
    // 2, 2, 3 is a repeated write, while 1, 2, 1 is an error.
    EXPECT_TRUE(std::ranges::is_sorted(received));
    received.erase(std::unique(received.begin(), received.end()), received.end());
    expected.resize(isCutShort ? received.size() : Count);
    std::iota(expected.begin(), expected.end(), 1);
    EXPECT_EQ(received, expected);
    EXPECT_EQ(LiveCoroutines(), 0);
}

// The end of the range is exclusive, so the seeds are 1 to 8. A seed repeats the random choices,
// but not the timing of the threads.
INSTANTIATE_TEST_SUITE_P(Seeds, RandomFaultsTests, testing::Range(1, 9));

}  // namespace Corbel::V6

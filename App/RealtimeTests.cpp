/*
 * Runs a realtime client against a back end in the same process, with the system's clock and real
 * waits. The fixture builds the server, a player and the HTTP service, and Create then makes the
 * client, whose calls are posted to the runner and joined from the test's thread. The tests check
 * that messages are echoed over the transports, that disposal gives back threads and sockets, and
 * that numbers sent both ways survive random faults. For the last, the "/numbers" destination
 * collects what the client writes in a list that outlives a single test.
 */
#include <numeric>

#include <gmock/gmock.h>

#include "Backend/Players.h"
#include "Backend/Realtime.h"
#include "Backend/Server.h"
#include "Base/Random.h"
#include "Base/SystemClock.h"
#include "Base/TaskRunner.h"
#include "Base/Testing/Join.h"
#include "Base/Testing/TestFolder.h"
#include "Libraries/Corbel.V6/Auth/CorbelAuthService.h"
#include "Libraries/Corbel.V6/Connection/TimeBasedConnectRetryStrategy.h"
#include "Libraries/Corbel.V6/CorbelClientFactory.h"
#include "Libraries/Corbel.V6/Http/CorbelHttpClient.h"
#include "Libraries/Corbel.V6/Testing/SilentObserver.h"
#include "Libraries/Corbel.V6/WebSockets/EngineWebSocketFactory.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace App {

using namespace Corbel::V6;
using namespace std::chrono_literals;
using Backend::RealtimeFault;

namespace {

// Guards the list below, which the destination appends to while messages come in and the faults
// test reads at its end.
std::mutex mutex;
std::vector<int> arrived;

const Backend::RealtimeDestination numbers("/numbers", [](Backend::Realtime&, const Backend::RealtimeMessage& message) {
    const std::lock_guard lock(mutex);
    arrived.push_back(std::stoi(message.Payload));
});

}  // namespace

// A realtime client and the back end, in real time.
class RealtimeTests : public testing::Test {
protected:
    // Blocks the test's thread until the task has ended and hands back its outcome. A failure
    // shows only if the caller asks for it with Rethrow or Value.
    template <class TFunction>
    auto OnRunner(TFunction function) {
        return Join(_runner->Run(std::move(function)));
    }

    // The client goes first, as its disposal still needs the runner, the HTTP service and the
    // server. Coroutines are counted last, when nothing is left that could finish one. Tests may
    // have disposed the client or the HTTP service already, so both must bear a second call.
    ~RealtimeTests() override {
        if (_client) {
            OnRunner([&] { return _client->DisposeAsync(); }).Rethrow();
        }
        _client = nullptr;
        _http->Dispose();
        _server->Dispose();
        _runner->Stop();
        Workers::WaitUntilQuiet();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    // Replaces the client without disposing the former one, so a test that calls this repeatedly
    // has to do that itself.
    void Create(CorbelClientSettings settings, const std::string& destination) {
        auto loggers = std::make_shared<CorbelLoggerFactory>();
        auto observer = std::make_shared<SilentObserver>();
        auto httpClient = Make<CorbelHttpClient>(loggers, _http, _delays);
        // Overrides any retry strategy in the caller's settings.
        settings.ReconnectRetryStrategy = Make<TimeBasedConnectRetryStrategy>(loggers, observer, Seconds(60), _clock,
                                                                              Make<TimeoutExecutor>(loggers, _delays));
        CorbelClientServices services{.LoggerFactory = loggers,
                                      .Delays = _delays,
                                      .Clock = _clock,
                                      .AuthService = Make<CorbelAuthService>(loggers, httpClient),
                                      .WebSocketFactory = std::make_shared<EngineWebSocketFactory>(
                                          std::make_shared<NullWebSocketProxyProvider>()),
                                      .LongPollingHttpClient = httpClient,
                                      .Observer = observer};
        // No slash is added here, so the server's URL has to end in one.
        ConnectionSettings connection(_server->Url() + "realtime", destination);
        connection.AccessToken = _players.Issue(_player, Backend::TokenUse::Session);
        _client = Make<CorbelClientFactory>(std::move(services), std::move(settings))->Create(std::move(connection));
    }

    // The order of these members matters: later ones are built from earlier ones, and the folder,
    // being first, is destroyed last. The server and the store share it, which is how the server
    // knows the player created here.
    const TestFolder _folder;
    const Ref<SystemClock> _clock = Make<SystemClock>();
    const Ref<Delays> _delays = Make<Delays>();
    const Ref<Backend::Server> _server = Make<Backend::Server>(_folder.Path, _clock, _delays);
    const Backend::Store _store{_folder.Path};
    const Backend::Players _players{_store, _clock->UtcNow()};
    const std::string _player = _players.Create();
    const Ref<Veltrano::Http::IHttpService> _http = Veltrano::Http::HttpServiceBuilder(_clock, _delays).Build();
    const Ref<TaskRunner> _runner = Make<TaskRunner>();
    Ref<ICorbelClient> _client;
};

TEST_F(RealtimeTests, MessagesComeBackOverEachTransport) {
    for (auto transport : Enums::All<TransportType>()) {
        // Without fallback, a broken transport can't hide behind another one. Of the sizes below,
        // the policy says no to 1 and yes to 200 and 1048576, so both ways are covered.
        Create({.PreferredTransport = transport,
                .IsFallbackEnabled = false,
                .CompressionPolicy = [](const std::string& message) { return message.size() > 100; }},
               "/echo/" + Enums::Name(transport));
        OnRunner([&] { return _client->Start({}); }).Rethrow();
        for (auto size : {1, 200, 1 << 20}) {
            std::string text(size, 'x');
            OnRunner([&] { return _client->WriteAsync(CorbelMessage(text), {}); }).Rethrow();
            EXPECT_EQ(OnRunner([&] { return _client->ReadAsync({}); }).Value().Payload, text);
        }
        OnRunner([&] { return _client->Stop(true); }).Rethrow();
        OnRunner([&] { return _client->DisposeAsync(); }).Rethrow();
    }
}

// The client is disposed at any step, even during its first attempt to connect.
TEST_F(RealtimeTests, ADisposedClientLeavesNoThreadAndNoSocketBehind) {
    const auto countThreads = [] {
        return std::distance(std::filesystem::directory_iterator("/proc/self/task"),
                             std::filesystem::directory_iterator());
    };
    const auto countSockets = [] {
        int count = 0;
        for (const auto& file : std::filesystem::directory_iterator("/proc/self/fd")) {
            // A descriptor may be closed between listing and reading it. With an error code the
            // link then reads as an empty path, which isn't counted, instead of throwing.
            std::error_code closedMeanwhile;
            count += std::filesystem::read_symlink(file, closedMeanwhile).string().starts_with("socket:") ? 1 : 0;
        }
        return count;
    };
    // Taken before the first client exists, so that whatever the clients open counts as extra.
    const auto sockets = countSockets();
    // The server holds a poll for this long, even if its client is gone.
    _server->Realtime().SetPollingTimeout(500ms);
    // Starts, reads and writes at once without waiting for any of it, then disposes the client
    // after the given time. The calls use the member _client, so all of them are joined before the
    // next round replaces it.
    const auto dispose = [&](TransportType transport, std::chrono::microseconds life) {
        Create({.PreferredTransport = transport, .IsFallbackEnabled = false}, "/echo/disposal");
        const auto starting = _runner->Run([&] { return _client->Start({}); });
        const auto reading = _runner->Run([&] { return _client->ReadAsync({}); });
        const auto writing = _runner->Run([&] { return _client->WriteAsync(CorbelMessage("a"), {}); });
        std::this_thread::sleep_for(life);
        const auto disposal = _runner->Run([&] { return _client->DisposeAsync(); });
        // Only the disposal has to succeed. The other calls may fail, depending on how far they
        // got, but they must end, or the joins below would hang.
        EXPECT_TRUE(Join(disposal).IsCompleted());
        for (const auto& call : {starting, writing}) {
            Join(call);
        }
        Join(reading);
    };
    const auto transports = Enums::All<TransportType>();
    // Starts all worker threads before they are counted, because they stay.
    std::atomic<int> workers = 0;
    // Each task spins until four of them run at the same time, so no thread can take two. With
    // fewer than four workers this would never end.
    for (int i = 0; i < 4; i++) {
        Workers::Post([&] {
            for (workers++; workers < 4;) {
                std::this_thread::yield();
            }
        });
    }
    // One longer life per transport lets threads that start on first use appear before the count
    // is taken.
    for (auto transport : transports) {
        dispose(transport, 200ms);
    }
    const auto threads = countThreads();
    // Alternates between the first two transports, with lives from 0 to 59 * 300 = 17700
    // microseconds, to hit different steps of connecting.
    for (int i = 0; i < 60; i++) {
        dispose(transports[i % 2], i * 300us);
    }
    // The HTTP transport keeps connections open for the next request.
    _http->Dispose();
    // Sockets and threads may go a little after the disposal, so the counts are polled. The limit
    // turns a leak into a failure below instead of an endless wait.
    const auto deadline = std::chrono::steady_clock::now() + 60s;
    while ((countSockets() > sockets || countThreads() > threads) && std::chrono::steady_clock::now() < deadline) {
        std::this_thread::sleep_for(1ms);
    }
    EXPECT_LE(countSockets(), sockets);
    EXPECT_LE(countThreads(), threads);
}

class RealtimeFaultsTests : public RealtimeTests, public testing::WithParamInterface<std::tuple<TransportType, int>> {
protected:
    // Count is how many numbers the server sends, WriteCount how many the client writes.
    static constexpr int Count = 200;
    static constexpr int WriteCount = 50;

    // Reads and writes messages, as a player's client does all the time.
    class Player : public Object {
    public:
        Player(Ref<ICorbelClient> client, Ref<IDelays> delays)
            : _client(std::move(client)), _delays(std::move(delays)) {}

        // Counts duplicates as well, so a repeated number takes the place of a later one and the
        // comparison fails. A lost number leaves this waiting until the test's deadline.
        Task<> Read() {
            while (std::ssize(Numbers) < Count) {
                Numbers.push_back(std::stoi((co_await _client->ReadAsync({})).Payload));
            }
        }
        Task<> Write() {
            for (int number = 1; number <= WriteCount;) {
                // A receipt that gets lost while the connection stays good never comes, so the message is written
                // again.
                CancellationSource patience;
                patience.CancelAfter(3s, *_delays);
                // Settled keeps a failure from being thrown here, so that running out of patience
                // can be told from a real error.
                auto outcome =
                    co_await Settled(_client->WriteAsync(CorbelMessage(std::to_string(number)), patience.Token()));
                // After a timeout the same number is tried again, even if the server has already
                // got it. Any other failure ends the writing.
                if (!patience.IsCancelled()) {
                    outcome.Rethrow();
                    number++;
                }
            }
        }
        std::vector<int> Numbers;

    private:
        const Ref<ICorbelClient> _client;
        const Ref<IDelays> _delays;
    };

    // Causes a random fault, or restarts the client.
    void Disturb(Random& random) {
        const auto faults = Enums::All<RealtimeFault>();
        // Three choices follow the faults of the enum: a cut connection, status 500 and a restart.
        // With N faults these are N, N + 1 and N + 2.
        const auto choice = random.Next(static_cast<int>(faults.size()) + 3);
        if (choice < std::ssize(faults)) {
            _server->Realtime().Fail(faults[choice]);
        } else if (choice == std::ssize(faults)) {
            _server->Fail({.path = "/realtime", .cut = true});
        } else if (choice == std::ssize(faults) + 1) {
            _server->Fail({.path = "/realtime", .status = 500});
        } else {
            // The player's reads and writes go on meanwhile, so they have to survive the restart
            // too.
            OnRunner([&] { return _client->Stop(random.Next(2) == 0); }).Rethrow();
            OnRunner([&] { return _client->Start({}); }).Rethrow();
        }
    }
};

TEST_P(RealtimeFaultsTests, EveryMessageArrivesOnceAndInOrder) {
    const auto [transport, seed] = GetParam();
    Random random(seed);
    // The list is global and still holds the numbers of the previous seed.
    arrived.clear();
    _server->Realtime().SetPollingTimeout(1s);
    // The limits must not be shorter: on a busy machine threads wait for their turn, and no connection would ever last.
    Create({.PreferredTransport = transport,
            .IsFallbackEnabled = seed % 2 == 0,
            .ConnectRetryDelay = 1ms,
            .SendHeartbeatInterval = 800ms,
            .ReceiveHeartbeatInterval = 800ms,
            .RequestTimeout = 2s},
           "/numbers");
    OnRunner([&] { return _client->Start({}); }).Rethrow();
    const auto player = Make<Player>(_client, _delays);
    const auto reading = _runner->Run([&] { return player->Read(); });
    const auto writing = _runner->Run([&] { return player->Write(); });
    // A disturbance follows about one message in 20, which makes some ten per run.
    for (int number = 1; number <= Count; number++) {
        _server->Realtime().Send({_player, "/numbers", std::to_string(number)});
        if (random.Next(20) == 0) {
            Disturb(random);
        }
        std::this_thread::sleep_for(1ms);
    }
    const auto deadline = std::chrono::steady_clock::now() + 2min;
    while (!(reading.IsFinished() && writing.IsFinished()) && std::chrono::steady_clock::now() < deadline) {
        std::this_thread::sleep_for(1ms);
    }
    std::vector<int> expected(Count);
    std::iota(expected.begin(), expected.end(), 1);
    EXPECT_TRUE(reading.IsFinished() && writing.IsFinished());
    EXPECT_EQ(player->Numbers, expected);
    // A message that was written again may arrive twice.
    const std::lock_guard lock(mutex);
    // Repeats are allowed only side by side: 1, 2, 2, 3 is sorted and shrinks to 1, 2, 3 below,
    // while 1, 2, 1 fails.
    EXPECT_TRUE(std::ranges::is_sorted(arrived));
    arrived.erase(std::unique(arrived.begin(), arrived.end()), arrived.end());
    // Cuts 1 to 200 down to 1 to 50, the numbers that the client wrote.
    expected.resize(WriteCount);
    EXPECT_EQ(arrived, expected);
}

// Range leaves out its end, so the seeds are 1, 2 and 3, which makes six runs. Only seed 2 is even
// and allows fallback.
INSTANTIATE_TEST_SUITE_P(Seeds, RealtimeFaultsTests,
                         testing::Combine(testing::Values(TransportType::WebSocket, TransportType::HttpLongPolling),
                                          testing::Range(1, 4)));

}  // namespace App

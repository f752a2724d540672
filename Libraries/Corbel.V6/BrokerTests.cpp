#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "Base/Files.h"
#include "Base/Random.h"
#include "Base/SystemClock.h"
#include "Base/TaskRunner.h"
#include "Base/Testing/Join.h"
#include "Base/Testing/TestFolder.h"
#include "Libraries/Corbel.V6/Connection/TimeBasedConnectRetryStrategy.h"
#include "Libraries/Corbel.V6/CorbelClientFactory.h"
#include "Libraries/Corbel.V6/Testing/SilentObserver.h"
#include "Libraries/Corbel.V6/WebSockets/EngineWebSocketFactory.h"

namespace Corbel::V6 {

using namespace std::chrono_literals;

// A real message broker, in a folder and on ports of its own.
class Broker {
public:
    static constexpr auto Program = "/usr/lib/rabbitmq/bin/rabbitmq-server";

    Broker() {
        Files::Write(_folder.Path / "broker.conf",
                     "default_vhost = 127.0.0.1\n"
                     "listeners.tcp = none\n"
                     "stomp.listeners.tcp = none\n"
                     "stomp.default_user = guest\n"
                     "stomp.default_pass = guest\n"
                     "web_stomp.tcp.ip = 127.0.0.1\n"
                     "web_stomp.tcp.port = " +
                         std::to_string(Port) + "\nweb_stomp.ws_opts.compress = true\n");
        Files::Write(_folder.Path / "plugins", "[rabbitmq_web_stomp].");
        // The script starts the daemon through which the broker's nodes find each other, because it would outlive the
        // test if the broker started it. The loop kills the whole process group when the test program has ended,
        // however it ended.
        Files::Write(_folder.Path / "run", "cd " + _folder.Path.string() + "\nexec > output 2>&1\n(while kill -0 " +
                                               std::to_string(::getpid()) +
                                               "; do sleep 1; done; kill -9 0) &"
                                               "\nexport HOME=$PWD RABBITMQ_CONF_ENV_FILE=/dev/null"
                                               " RABBITMQ_CONFIG_FILE=$PWD/broker.conf"
                                               " RABBITMQ_ENABLED_PLUGINS_FILE=$PWD/plugins"
                                               " RABBITMQ_MNESIA_BASE=$PWD/data RABBITMQ_LOG_BASE=$PWD/log"
                                               " RABBITMQ_NODENAME=test@localhost RABBITMQ_DIST_PORT=" +
                                               std::to_string(FreePort()) +
                                               " ERL_EPMD_PORT=" + std::to_string(FreePort()) +
                                               "\nepmd -address 127.0.0.1 &\nexec " + Program + "\n");
        Start();
    }
    ~Broker() { Kill(); }

    // Returns when the broker has started completely: before that it accepts connections, but loses messages. On a very
    // busy machine the broker may give up by itself, so it is started up to three times.
    void Start() {
        for (int attempt = 0; !TryStart(); attempt++) {
            Kill();
            if (attempt == 2) {
                throw TimeoutError("The broker doesn't start: " + Files::Read(_folder.Path / "output"));
            }
        }
    }
    bool TryStart() {
        Files::Write(_folder.Path / "output", "");
        posix_spawnattr_t attributes;
        posix_spawnattr_init(&attributes);
        posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETPGROUP);
        auto script = (_folder.Path / "run").string();
        char* const arguments[] = {const_cast<char*>("sh"), script.data(), nullptr};
        ::posix_spawn(&_process, "/bin/sh", nullptr, &attributes, arguments, environ);
        posix_spawnattr_destroy(&attributes);
        const auto latest = std::chrono::steady_clock::now() + 2min;
        while (Files::Read(_folder.Path / "output").find("completed with") == std::string::npos) {
            if (std::chrono::steady_clock::now() > latest || ::waitpid(_process, nullptr, WNOHANG) == _process) {
                return false;
            }
            std::this_thread::sleep_for(50ms);
        }
        return true;
    }
    void Kill() {
        ::kill(-_process, SIGKILL);
        ::waitpid(_process, nullptr, 0);
    }

    // Returns a free port outside the range from which the system gives ports to other tests, so that no test takes it
    // while the broker isn't running.
    static int FreePort() {
        Random random;
        while (true) {
            const int port = random.Next(10'000, 30'000);
            const int listener = ::socket(AF_INET, SOCK_STREAM, 0);
            const sockaddr_in address{.sin_family = AF_INET,
                                      .sin_port = htons(static_cast<std::uint16_t>(port)),
                                      .sin_addr = {htonl(INADDR_LOOPBACK)}};
            const bool isFree = ::bind(listener, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) == 0;
            ::close(listener);
            if (isFree) {
                return port;
            }
        }
    }

    const int Port = FreePort();

private:
    const TestFolder _folder;
    pid_t _process = 0;
};

class BrokerTests : public testing::Test {
protected:
    struct Observer : SilentObserver {
        void OnConnectionInterrupted(const std::exception_ptr&) override { Interruptions++; }
        std::atomic<int> Interruptions = 0;
    };

    ~BrokerTests() override {
        _runner->Stop();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    template <class TFunction>
    auto OnRunner(TFunction function) {
        return Join(_runner->Run(std::move(function)));
    }

    Ref<ICorbelClient> Connect(int port) {
        auto loggers = std::make_shared<CorbelLoggerFactory>();
        auto delays = Make<Delays>();
        auto clock = Make<SystemClock>();
        auto retries = Make<TimeBasedConnectRetryStrategy>(loggers, _observer, Seconds(540), clock,
                                                           Make<TimeoutExecutor>(loggers, delays));
        CorbelClientServices services{.LoggerFactory = loggers,
                                      .Delays = delays,
                                      .Clock = clock,
                                      .AuthService = std::make_shared<NoAuthorization>(),
                                      .WebSocketFactory = std::make_shared<EngineWebSocketFactory>(
                                          std::make_shared<NullWebSocketProxyProvider>()),
                                      .Observer = _observer};
        CorbelClientSettings settings{.IsFallbackEnabled = false,
                                      .ConnectRetryDelay = 100ms,
                                      .ConnectRetryStrategy = retries,
                                      .ReconnectRetryStrategy = retries,
                                      .CompressionPolicy = [this](const auto& message) {
                                          // This is only called if the server accepts compressed messages.
                                          _packed++;
                                          return message.size() > 1000;
                                      }};
        auto client = Make<CorbelClientFactory>(std::move(services), std::move(settings))
                          ->Create(ConnectionSettings("http://127.0.0.1:" + std::to_string(port) + "/ws", "/queue/a"));
        OnRunner([&] { return client->Start({}); }).Rethrow();
        return client;
    }

    std::atomic<int> _packed = 0;
    const Ref<Observer> _observer = std::make_shared<Observer>();
    const Ref<TaskRunner> _runner = Make<TaskRunner>();
};

TEST_F(BrokerTests, AClientOutlivesItsServer) {
    if (::access(Broker::Program, X_OK) != 0) {
        GTEST_SKIP() << "There is no " << Broker::Program << ". ./test installs it, or says why it can't.";
    }
    Broker broker;
    auto client = Connect(broker.Port);
    auto write = [&](const std::string& text) {
        OnRunner([&] { return client->WriteAsync(CorbelMessage(text), {}); }).Rethrow();
    };
    auto read = [&] { return OnRunner([&] { return client->ReadAsync({}); }).Value().Payload; };
    for (auto size : {1, 2000, 200000}) {
        std::string text(size, 'x');
        write(text);
        EXPECT_EQ(read(), text);
    }
    EXPECT_GT(_packed, 0);

    // A message that the client has no time to acknowledge before it stops comes again. On a busy machine this may take
    // some attempts.
    std::string again;
    for (int attempt = 0; attempt < 50 && again != "twice"; attempt++) {
        std::this_thread::sleep_for(100ms);
        write("twice");
        EXPECT_EQ(read(), "twice");
        OnRunner([&] { return client->Stop(false); }).Rethrow();
        OnRunner([&] { return client->Start({}); }).Rethrow();
        write("next");
        again = read();
    }
    ASSERT_EQ(again, "twice");
    EXPECT_EQ(read(), "next");

    // A waiting read doesn't notice that the server dies and comes back.
    EXPECT_EQ(_observer->Interruptions, 0);
    auto reading = _runner->Run([&] { return client->ReadAsync({}); });
    broker.Kill();
    broker.Start();
    // The client may be connected before the broker has started completely, so the first messages may still be lost.
    do {
        write("after");
        std::this_thread::sleep_for(500ms);
    } while (!reading.IsFinished());
    EXPECT_EQ(Join(reading).Value().Payload, "after");
    EXPECT_EQ(_observer->Interruptions, 1);
    OnRunner([&] { return client->DisposeAsync(); }).Rethrow();
}

}  // namespace Corbel::V6

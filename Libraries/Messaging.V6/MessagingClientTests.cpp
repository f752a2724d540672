#include <gmock/gmock.h>

#include "Base/SystemClock.h"
#include "Base/Testing/Join.h"
#include "Libraries/Corbel.V6/Testing/TestDevice.h"
#include "Libraries/Messaging.V6/MessagingClient.h"

namespace Messaging::V6 {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

class MessagingClientTests : public testing::Test {
protected:
    // A realtime connection. What is written to it comes to the server.
    struct Connection : Object, ICorbelClient {
        Connection(MessagingClientTests& test, ConnectionSettings settings)
            : Test(test), Settings(std::move(settings)) {}
        std::string SessionId() const override { return "session"; }
        Task<> Start(CancellationToken token) override {
            Test.Log("start");
            if (IsUsedUp) {
                throw InvalidOperationError("You are trying to start already running stream");
            }
            IsUsedUp = true;
            co_await Test._server.Activation(std::move(token));
        }
        Task<> Stop(bool graceful) override {
            Test.Log(graceful ? "farewell" : "stop");
            IsUsedUp = false;
            return ReadyTask();
        }
        Task<CorbelMessage> ReadAsync(CancellationToken token) override { return Incoming.Pop(std::move(token)); }
        Task<> WriteAsync(CorbelMessage message, CancellationToken) override {
            Test.Log("write " + message.Payload);
            return ReadyTask();
        }
        Task<> DisposeAsync() override {
            Incoming.Close();
            return ReadyTask();
        }

        MessagingClientTests& Test;
        const ConnectionSettings Settings;
        AsyncQueue<CorbelMessage> Incoming;
        bool IsUsedUp = false;
    };
    struct Connections : ICorbelClientFactory {
        explicit Connections(MessagingClientTests& test) : Test(test) {}
        Ref<ICorbelClient> Create(ConnectionSettings settings) override {
            std::lock_guard lock(Test._mutex);
            return Test._connection = Make<Connection>(Test, std::move(settings));
        }
        MessagingClientTests& Test;
    };
    // The messaging service's.
    struct Matching : ICorbelHttpClient {
        explicit Matching(MessagingClientTests& test) : Test(test) {}
        Task<CorbelHttpResponse<>> SendAsync(HttpRequest request, CheckBody check, CancellationToken) override {
            Test.Log("match " + request.Method + " " + request.Url + " " +
                     request.Headers.Get("sessionToken").value_or(""));
            if (Test._matchFailures > 0) {
                Test._matchFailures--;
                return FailedTask<CorbelHttpResponse<>>(
                    std::make_exception_ptr(CorbelStatusHttpException("POST", request.Url, 500)));
            }
            check(R"({"address": "http://server/a", "destination": "player", "token": "key"})");
            return ReadyTask(CorbelHttpResponse<>());
        }
        Task<CorbelHttpResponse<>> SendBufferAsync(HttpRequest, IsWhole, CancellationToken) override { return {}; }
        MessagingClientTests& Test;
    };
    struct Host : IEventObserver, IClientStateObserver {
        explicit Host(MessagingClientTests& test) : Test(test) {}
        void OnEvent(const TelemetryEvent& event) override {
            if (event.Level <= EventLevel::Error) {
                Test.Log(event.Name + " " + event.GetReason());
            } else if (event.Name == "Heartbeat") {
                Test.Log("tick");
            }
        }
        void OnStateChanged(ClientState, ClientState current) override { Test.Log(Enums::Name(current)); }
        MessagingClientTests& Test;
    };

    MessagingClientTests() {
        _settings.ReconnectRetryDelay = 1ms;
        Build();
    }
    ~MessagingClientTests() override {
        Join(_client->DisposeAsync());
        _client = nullptr;
        Workers::WaitUntilQuiet();
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    void Build() {
        auto loggers = std::make_shared<CorbelLoggerFactory>();
        auto host = std::make_shared<Host>(*this);
        auto events = ConnectionEvents();
        std::ranges::move(MessagingEvents(), std::back_inserter(events));
        auto observer = Make<MessagingObserver>(
            loggers, Make<CorbelEventBroker>(EventSender{"vqk"}, std::move(events), FormatEventException, host), host);
        ClientParts parts{.LoggerFactory = loggers,
                          .Clock = Make<SystemClock>(),
                          .Delays = _delays,
                          .Runner = Make<TaskRunner>(),
                          .Observer = observer,
                          .Network = _device,
                          .Application = _device,
                          .MaxStartTime = _settings.MaxStartTime};
        auto matcher = Make<MessagingMatcher>(
            "http://messaging",
            [](CancellationToken) { return ReadyTask(OrderedMap<std::string, std::string>{{"sessionToken", "7"}}); },
            Seconds(10), Make<TimeoutExecutor>(loggers, _delays), std::make_shared<Matching>(*this));
        _client =
            Make<MessagingClient>(std::move(parts), _settings,
                                  MessagingClient::Services{observer, std::move(matcher),
                                                            std::make_shared<Connections>(*this), _subscriptions});
    }

    void Log(std::string line) {
        std::lock_guard lock(_mutex);
        _log.push_back(std::move(line));
    }
    // All since the last call, up to this line, for which it waits.
    std::vector<std::string> LogUntil(const std::string& line) {
        auto deadline = std::chrono::steady_clock::now() + 10s;
        while (std::chrono::steady_clock::now() < deadline) {
            std::lock_guard lock(_mutex);
            auto found = std::ranges::find(_log, line);
            if (found != _log.end()) {
                std::vector<std::string> lines(_log.begin(), found + 1);
                _log.erase(_log.begin(), found + 1);
                return lines;
            }
        }
        ADD_FAILURE() << "There is no '" << line << "' in " << testing::PrintToString(_log);
        return {};
    }
    void Receive(const std::string& type, const std::string& payload) {
        std::lock_guard lock(_mutex);
        _connection->Incoming.Push(CorbelMessage(payload, {{"message-type", type}, {"message-id", payload}}));
    }

    std::mutex _mutex;
    std::vector<std::string> _log;
    Ref<Connection> _connection;
    AsyncCondition _server{true};  // whether it lets clients in
    std::atomic<int> _matchFailures = 0;
    MessagingClientSettings _settings;
    Ref<TestDevice> _device = std::make_shared<TestDevice>();
    Ref<Delays> _delays = Make<Delays>();
    Ref<MessagingSubscriptions> _subscriptions = Make<MessagingSubscriptions>();
    Ref<MessagingClient> _client;
};

static constexpr auto Match = "match POST http://messaging/public/match 7";

TEST_F(MessagingClientTests, ConnectsUntilItSucceedsAndDelivers) {
    LogUntil("Stopped");
    _matchFailures = 2;
    auto subscription = _subscriptions->Subscribe<int>("gift",
                                                       [this](MessageContext<int> context) {
                                                           Log("gift " + std::to_string(context.Payload));
                                                           (void)context.ConfirmAsync();
                                                           return context.ConfirmAsync();
                                                       },
                                                       {.IsConfirmationEnabled = true});
    EXPECT_TRUE(Join(_client->Start({})).IsCompleted());
    EXPECT_THAT(LogUntil("Connected"),
                ElementsAre("Connecting", "tick", Match, HasSubstr("MessagingConnectFailed "), Match,
                            HasSubstr("MessagingConnectFailed "), Match, "start", "Connected"));
    EXPECT_EQ(_connection->Settings.AccessToken, "key");
    EXPECT_EQ(_connection->Settings.ExtraParams, (OrderedMap<std::string, std::string>{{"protocol-version", "2"}}));

    // One without a type is skipped.
    _connection->Incoming.Push(CorbelMessage("odd"));
    Receive("gift", "5");
    EXPECT_THAT(LogUntil(R"(write {"messageToConfirm":{"messageId":"5","messageType":"gift"}})"),
                ElementsAre("gift 5", testing::_));

    // A failed connection is replaced.
    _connection->Incoming.Close(std::make_exception_ptr(IoError("lost")));
    EXPECT_THAT(LogUntil("Connected"), ElementsAre("start", "stop", "Connecting", Match, "start", "Connected"));
    Receive("gift", "6");
    LogUntil("gift 6");
}

TEST_F(MessagingClientTests, IsConnectedFromStartToStopExceptWhilePaused) {
    LogUntil("Stopped");
    _device->Paused.Raise();
    auto started = _client->Start({});
    LogUntil("Connecting");
    EXPECT_FALSE(started.IsFinished());
    // A pause while it connects is no failure, and the start goes on afterwards.
    _server.Deactivate();
    _device->Resumed.Raise();
    LogUntil("start");
    _device->Paused.Raise();
    EXPECT_THAT(LogUntil("Stopped"), ElementsAre("Stopping", "Stopped"));
    _server.Activate();
    _device->Resumed.Raise();
    EXPECT_TRUE(Join(started).IsCompleted());
    EXPECT_THAT(LogUntil("Connected"), ElementsAre("Connecting", Match, "start", "Connected"));

    // The same connection goes on after a pause, and a new one after a stop.
    _device->Paused.Raise();
    _device->Resumed.Raise();
    EXPECT_THAT(LogUntil("Connected"), ElementsAre("Stopping", "stop", "Stopped", "Connecting", "start", "Connected"));
    Join(_client->Stop());
    EXPECT_THAT(LogUntil("Stopped"), ElementsAre("Stopping", "farewell", "Stopped"));
    EXPECT_TRUE(Join(_client->Start({})).IsCompleted());
    EXPECT_THAT(LogUntil("Connected"), ElementsAre("Connecting", "stop", Match, "start", "Connected"));
}

TEST_F(MessagingClientTests, WaitsForTheNetwork) {
    LogUntil("Stopped");
    _device->Network.Raise(false);
    auto started = _client->Start({});
    LogUntil("Connecting");
    std::this_thread::sleep_for(10ms);
    EXPECT_TRUE(_log.empty());
    _device->Network.Raise(true);
    EXPECT_TRUE(Join(started).IsCompleted());
}

TEST_F(MessagingClientTests, AStartEndsAsItsCallersSay) {
    Join(_client->DisposeAsync());
    _settings.MaxStartTime = 30ms;
    Build();
    _server.Deactivate();
    EXPECT_EQ(Describe(Join(_client->Start({})).Error()),
              "MaxStartTimeExceededException : Start exceeded '0.03 s' max start time");
    LogUntil("MessagingStartFailed Start exceeded '0.03 s' max start time");

    CancellationSource cancelling;
    auto cancelled = _client->Start(cancelling.Token());
    cancelling.Cancel();
    EXPECT_TRUE(Join(cancelled).IsCancelled());
    auto stopped = _client->Start({});
    Join(_client->Stop());
    EXPECT_TRUE(Join(stopped).IsCancelled());
    auto disposed = _client->Start({});
    Join(_client->DisposeAsync());
    EXPECT_TRUE(Join(disposed).IsCancelled());
    EXPECT_THROW((void)_client->Start({}), DisposedError);
    for (const auto& line : _log) {
        EXPECT_THAT(line, testing::Not(HasSubstr("Failed")));
    }
}

}  // namespace Messaging::V6

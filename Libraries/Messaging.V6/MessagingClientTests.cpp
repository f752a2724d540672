/*
 * These tests drive a messaging client through starting, pausing, stopping and failing, with
 * matching, connections, device and server replaced by the fixture's own. Nearly everything that
 * happens is written as a line to one shared log, and the tests compare the order of those lines.
 * LogUntil waits for a line and takes it and those before it out of the log, so each list begins
 * where the last one ended. Settings are read in Build(), so a test that changes them has to end
 * the client and build it again.
 */
#include "Libraries/Corbel.V6/Testing/ClientTest.h"
#include "Libraries/Messaging.V6/MessagingClient.h"

namespace Messaging::V6 {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

class MessagingClientTests : public ClientTest {
protected:
    MessagingClientTests() {
        // What the matching service answers. The token turns up later as the connection's access
        // token.
        _match = R"({"address": "http://server/a", "destination": "player", "token": "key"})";
        _settings.ReconnectRetryDelay = 1ms;
        Build();
    }
    // The client's helpers refer to this test, so the client has to end before the fixture's
    // members go.
    ~MessagingClientTests() override { End(_client); }

    // Writes each step of a confirmation to the test's log, where its order relative to the
    // sending can be seen.
    struct Confirmations : IExplicitConfirmationObserver {
        explicit Confirmations(MessagingClientTests& test) : Test(test) {}
        void OnConfirmationCreated(const MessagingMessage& message) override { Test.Log("created " + message.Id); }
        void OnConfirmationScheduled(const MessagingMessage& message) override { Test.Log("scheduled " + message.Id); }
        void OnConfirmationCompleted(const MessagingMessage& message) override { Test.Log("completed " + message.Id); }
        MessagingClientTests& Test;
    };

    // Puts a new client in place of the old one, which must have ended. The subscriptions are
    // shared by all clients built here, so they outlast each of them.
    void Build() {
        const auto observer =
            Make<MessagingObserver>(_loggers, MakeEventBroker(MessagingEvents()), std::make_shared<Host>(*this));
        auto parts = MakeParts(observer);
        // The start limit travels with the parts, apart from the settings given to the client, so
        // it is copied here.
        parts.MaxStartTime = _settings.MaxStartTime;
        auto matcher = Make<MessagingMatcher>(
            "http://messaging",
            [](CancellationToken) { return ReadyTask(OrderedMap<std::string, std::string>{{"sessionToken", "7"}}); },
            Seconds(10), Make<TimeoutExecutor>(_loggers, _delays), Make<Matching>(*this));
        _client =
            Make<MessagingClient>(std::move(parts), _settings,
                                  MessagingClient::Services{observer, std::move(matcher),
                                                            std::make_shared<Connections>(*this), _subscriptions});
    }
    // The payload is also the message id, so the message "5" is confirmed with messageId "5".
    void Receive(const std::string& type, const std::string& payload) {
        ClientTest::Receive(payload, {{"message-type", type}, {"message-id", payload}});
    }

    MessagingClientSettings _settings;
    Ref<MessagingSubscriptions> _subscriptions = Make<MessagingSubscriptions>();
    Ref<MessagingClient> _client;
};

// The line logged for one matching request: method, address, and the value of the sessionToken
// header.
static constexpr auto Match = "match POST http://messaging/public/match 7";

TEST_F(MessagingClientTests, ConnectsUntilItSucceedsAndDelivers) {
    LogUntil("Stopped");
    // Two failures and then a success give three matching requests, with a failure event after
    // each of the first two.
    _matchFailures = 2;
    auto subscription = _subscriptions->Subscribe<int>("gift",
                                                       [this](MessageContext<int> context) {
                                                           // Confirms twice on purpose. The second call has to
                                                           // end well without sending another reply.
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

    // A message without a type is skipped.
    _connection->Incoming.Push(CorbelMessage("odd"));
    Receive("gift", "5");
    // Exactly two lines: the message without a type has left none, and the reply comes after the
    // handler's own line.
    EXPECT_THAT(LogUntil(R"(write {"messageToConfirm":{"messageId":"5","messageType":"gift"}})"),
                ElementsAre("gift 5", testing::_));

    // The client replaces a connection that has failed.
    _connection->Incoming.Close(std::make_exception_ptr(IoError("lost")));
    // The new matching request shows that the server is looked up again. A second reply to message
    // 5 would also show up here as an extra line.
    EXPECT_THAT(LogUntil("Connected"), ElementsAre("start", "stop", "Connecting", Match, "start", "Connected"));
    // The subscription made before the failure still gets messages from the new connection.
    Receive("gift", "6");
    LogUntil("gift 6");
}

TEST_F(MessagingClientTests, AHostHearsOfConfirmations) {
    // The observer is handed over when the client is built, so the fixture's first client has to
    // make way.
    End(_client);
    _settings.ConfirmationObserver = std::make_shared<Confirmations>(*this);
    Build();
    const auto subscription = _subscriptions->Subscribe<int>(
        "gift", [](MessageContext<int> context) { return context.ConfirmAsync(); }, {.IsConfirmationEnabled = true});
    Join(_client->Start({})).Rethrow();
    LogUntil("Connected");
    Receive("gift", "5");
    // "created" comes before the handler runs, "scheduled" when it confirms, and "completed" only
    // after the reply is written.
    EXPECT_THAT(LogUntil("completed 5"), ElementsAre("created 5", "scheduled 5", HasSubstr("write "), "completed 5"));
}

TEST_F(MessagingClientTests, IsConnectedFromStartToStopExceptWhilePaused) {
    LogUntil("Stopped");
    // The client is started while paused: it says that it is connecting, but the start stays open
    // until the app resumes.
    _device->Paused.Raise();
    auto started = _client->Start({});
    LogUntil("Connecting");
    EXPECT_FALSE(started.IsFinished());
    // A pause while the client connects is no failure, and the start goes on afterwards.
    _server.Deactivate();
    _device->Resumed.Raise();
    LogUntil("start");
    _device->Paused.Raise();
    EXPECT_THAT(LogUntil("Stopped"), ElementsAre("Stopping", "Stopped"));
    _server.Activate();
    _device->Resumed.Raise();
    EXPECT_TRUE(Join(started).IsCompleted());
    // The interrupted attempt never gave a connection to keep, so the client has to ask for a
    // server again.
    EXPECT_THAT(LogUntil("Connected"), ElementsAre("Connecting", Match, "start", "Connected"));

    // After a pause the client keeps its connection, after a stop it makes a new one.
    _device->Paused.Raise();
    _device->Resumed.Raise();
    // No matching request here: the kept connection is started again.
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
    // Ten times the retry delay, enough for a client that ignored the network to log a request or
    // a failure.
    std::this_thread::sleep_for(10ms);
    EXPECT_TRUE(_log.empty());
    _device->Network.Raise(true);
    EXPECT_TRUE(Join(started).IsCompleted());
}

TEST_F(MessagingClientTests, AStartEndsAsItsCallersSay) {
    Join(_client->DisposeAsync());
    _settings.MaxStartTime = 30ms;
    Build();
    // From here on no connection succeeds, so each start below can end only through its limit, its
    // token, a stop or a disposal.
    _server.Deactivate();
    EXPECT_EQ(Describe(Join(_client->Start({})).Error()),
              "MaxStartTimeExceededException : Test Start() method exceeded '00:00:00.0300000' max start time");
    // The caller gets the error and the host gets an event. Taking the line out of the log also
    // matters for the check at the end.
    LogUntil("MessagingStartFailed Test Start() method exceeded '00:00:00.0300000' max start time");

    End(_client);
    // Zero means no limit, so the starts below can't run out of time.
    _settings.MaxStartTime = {};
    Build();
    CancellationSource cancelling;
    auto cancelled = _client->Start(cancelling.Token());
    cancelling.Cancel();
    EXPECT_TRUE(Join(cancelled).IsCancelled());
    // A cancelled start leaves the client usable: it can be started again, and once more after a
    // stop.
    auto stopped = _client->Start({});
    Join(_client->Stop());
    EXPECT_TRUE(Join(stopped).IsCancelled());
    auto disposed = _client->Start({});
    Join(_client->DisposeAsync());
    EXPECT_TRUE(Join(disposed).IsCancelled());
    // A disposed client throws from the call itself and doesn't return a failed task.
    EXPECT_THROW((void)_client->Start({}), DisposedError);
    // Ending a start on purpose is no failure, so none may be logged for the last three.
    for (const auto& line : _log) {
        EXPECT_THAT(line, testing::Not(HasSubstr("Failed")));
    }
}

}  // namespace Messaging::V6

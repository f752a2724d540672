/*
 * Runs a SkeinClient against simulated servers, pauses and failures and compares what it does with
 * an expected log. Build makes a client from _settings, and Connect starts it. State changes,
 * requests, connection starts, writes and errors become lines of one log, and LogUntil waits for a
 * line and removes everything up to it. The tests use this both to check the order of events and
 * to know when the client has got far enough for the next step.
 */
#include "Libraries/Corbel.V6/Subscriptions/MessageSubscription.h"
#include "Libraries/Corbel.V6/Testing/ClientTest.h"
#include "Libraries/Skein.V6/SkeinClient.h"
#include "Libraries/Skein.V6/SkeinExceptions.h"

namespace Skein::V6 {

using namespace std::chrono_literals;
using testing::ElementsAre;
using testing::HasSubstr;

// The log line of a request for a game. Its type and level come from the start options in Build.
static constexpr auto Match = R"(match POST http://games//match {"gameType":"tiles","params":{"level":3}})";

class SkeinClientTests : public ClientTest {
protected:
    struct Listener : ISkeinClientListener {
        explicit Listener(ClientTest& test, std::function<void(std::string)> log) : States(test), Log(std::move(log)) {}
        void OnStateChanged(ClientState previous, ClientState current) override {
            States.OnStateChanged(previous, current);
        }
        void OnClientTerminated(const std::exception_ptr& reason) override { Log("terminated " + Describe(reason)); }
        Host States;
        std::function<void(std::string)> Log;
    };

    SkeinClientTests() {
        _match = R"({"success": true, "payload":
            {"gameId": "game", "gameServerAddress": "http://server/a", "gameAccessToken": "key"}})";
        _settings.StartRetryDelay = 1ms;
        // Two delays allow three attempts to reconnect, so a test with _connectionFailures = 2
        // still succeeds, and 3 ends the session.
        _settings.Reconnects = {.Delays = {1ms, 1ms}};
        Build();
    }
    // The subscription _end and the log callback refer to this fixture, so the client ends before
    // the members go.
    ~SkeinClientTests() override { End(_client); }

    void Build() {
        if (_client) {
            End(_client);
        }
        const auto listener = std::make_shared<Listener>(*this, [this](std::string line) { Log(std::move(line)); });
        // The observer and the client share this object, so the end of a session has one place
        // from which the listener is told.
        const auto termination = Make<SkeinTermination>(listener, _delays, _settings.RecoveryTimeout);
        const auto observer = Make<SkeinObserver>(_loggers, MakeEventBroker(SkeinEvents()), termination);
        auto parts = MakeParts(observer);
        // These limits are copied into the parts, so a test that changes them has to call Build
        // again.
        parts.MaxStartTime = _settings.MaxConnectTime;
        parts.PauseDelay = _settings.PauseDeferDuration;
        auto matcher = Make<SkeinMatcher>(Make<SkeinMatchingApi>("http://games//match", Make<Matching>(*this)),
                                          SkeinStartOptions{"tiles", {{"level", 3}}});
        _client = Make<SkeinClient>(std::move(parts), _settings,
                                    SkeinClient::Services{observer, termination, std::move(matcher),
                                                          std::make_shared<Connections>(*this), _subscriptions});
        LogUntil("Stopped");
    }
    void Connect() {
        Join(_client->Start({})).Rethrow();
        LogUntil("Connected");
    }
    void Control(const std::string& control, OrderedMap<std::string, std::string> headers = {},
                 const std::string& payload = "") {
        headers["Control-Message"] = control;
        Receive(payload, std::move(headers));
    }
    // Returns when the client has handled all messages that came before.
    void ReadAll() {
        Receive("1", {{"Message-Entity-Type", "end"}});
        LogUntil("end");
    }

    SkeinClientSettings _settings;
    const Ref<SubscriptionRegistry<SkeinMessage>> _subscriptions = Make<SubscriptionRegistry<SkeinMessage>>();
    const Subscription _end =
        _subscriptions->Add(Make<MessageSubscription<SkeinMessage, int>>("end",
                                                                         [this](MessageContext<int>) {
                                                                             Log("end");
                                                                             return ReadyTask();
                                                                         }),
                            false);
    Ref<SkeinClient> _client;
};

TEST_F(SkeinClientTests, ConnectsUntilItSucceedsAndTalks) {
    // The first attempt fails at the match and the second at the connection. The third needs no
    // new match, because FindServer keeps the settings of the second.
    _matchFailures = 1;
    _connectionFailures = 1;
    // A message that is sent before the start waits for it.
    const auto early = _client->SendAsync("say", "early");
    const auto settings = Join(_client->Start({})).Value();
    EXPECT_EQ(settings.AccessToken, "key");
    EXPECT_EQ(settings.ExtraParams, (OrderedMap<std::string, std::string>{{"Migration-Mode", "v1"}}));
    EXPECT_TRUE(_client->IsConnected());
    EXPECT_TRUE(Join(early).IsCompleted());
    // The client asks for a game only once.
    EXPECT_THAT(LogUntil("write early"),
                ElementsAre("Connecting", Match, HasSubstr("SkeinConnectFailed "), Match, "start",
                            HasSubstr("SkeinConnectFailed "), "start", "write early"));

    // Malformed messages are skipped.
    Receive("{}", {});
    Receive("{}", {{"Message-Entity-Type", "unknown"}});
    // The subscription for "end" takes an int, so it can't read this object and logs nothing.
    Receive("{}", {{"Message-Entity-Type", "end"}});
    // No move has begun that could be finished, and the next two messages name no address or an
    // unusable one.
    Control("Finish-Migration");
    Control("Start-Migration");
    Control("Start-Migration", {{"Start-Migration", "nowhere"}});
    Control("Dance");
    Control("");
    ReadAll();
    Join(_client->SendAsync("say", "late")).Rethrow();
    EXPECT_THAT(LogUntil("write late"), ElementsAre("write late"));

    // Stopping waits until earlier messages are sent, and can't be undone.
    _receipts.Deactivate();
    // Without a receipt it is written but not completed, which keeps Stop waiting until _receipts
    // is activated.
    const auto last = _client->SendAsync("say", "last");
    const auto stopped = _client->Stop();
    LogUntil("write last");
    LogUntil("Stopping");
    _receipts.Activate();
    Join(stopped);
    EXPECT_TRUE(Join(last).IsCompleted());
    EXPECT_THAT(LogUntil("Stopped"), ElementsAre("farewell", "Stopped"));
    EXPECT_FALSE(_client->IsConnected());
    // After Stop a message fails. After a session that was lost it would complete, as
    // ALostSessionIsToldOnce shows.
    EXPECT_TRUE(As<SkeinClientInvalidStateException>(Join(_client->SendAsync("say", "never")).Error()));
    EXPECT_THAT(Describe(Join(_client->Start({})).Error()), HasSubstr("SKEIN Client has been stopped"));
}

TEST_F(SkeinClientTests, MovesWithTheGame) {
    Connect();
    const auto old = _connection;
    // The address is percent-encoded in the header, and the client decodes it before it connects.
    Control("Start-Migration", {{"Start-Migration", "http%3A%2F%2Fserver%2Fb"}});
    // The client answers the announcement. Waiting for this makes sure that the next message is
    // sent during the move and is held back.
    LogUntil("write ");
    const auto held = _client->SendAsync("say", "held");
    Control("Migrate-Message", {{"Message-Entity-Type", "say"}}, "back1");
    // The server begins another move instead. The client keeps what was returned to it.
    Control("Start-Migration", {{"Start-Migration", "http%3A%2F%2Fserver%2Fc"}});
    Control("Migrate-Message", {{"Message-Entity-Type", "say"}}, "back2");
    LogUntil("write ");
    // Clears the log and makes sure that both returned messages have arrived before the move is
    // finished.
    ReadAll();
    Control("Finish-Migration");
    EXPECT_TRUE(Join(held).IsCompleted());
    // The old connection is closed before the new one starts. The returned messages go first, in
    // the order of their return, and what the app sent meanwhile follows after "Connected".
    EXPECT_THAT(LogUntil("write held"),
                ElementsAre(HasSubstr("ConnectionInterrupted "), "Interrupted", "farewell", "stop", "start",
                            "write back1", "write back2", "Connected", "write held"));
    EXPECT_EQ(_connection->Settings.Address, "http://server/c");
    // MoveTo changes nothing but the address, so the game and the session stay the same.
    EXPECT_EQ(_connection->Settings.Destination, "game");
    EXPECT_EQ(_connection->Settings.SessionId, "session");
    EXPECT_NE(_connection, old);
}

TEST_F(SkeinClientTests, APauseInTheMidstOfAMoveHarmsNothing) {
    Connect();
    Control("Start-Migration", {{"Start-Migration", "http%3A%2F%2Fserver%2Fb"}});
    LogUntil("write ");
    // The new connection is started but not accepted, so the pause below comes while the client is
    // still changing servers.
    _server.Deactivate();
    Control("Finish-Migration");
    const auto sent = _client->SendAsync("say", "hello");
    LogUntil("start");
    _device->Paused.Raise();
    // The attempt was cancelled and not refused, so no SkeinReconnectFailed is logged.
    EXPECT_THAT(LogUntil("Stopped"), ElementsAre("Stopping", "Stopped"));
    _server.Activate();
    _device->Resumed.Raise();
    EXPECT_TRUE(Join(sent).IsCompleted());
    EXPECT_THAT(LogUntil("Connected"), ElementsAre("Connecting", "start", "write hello", "Connected"));
    EXPECT_EQ(_connection->Settings.Address, "http://server/b");

    // A move that was interrupted before its end is still finished.
    Control("Start-Migration", {{"Start-Migration", "http%3A%2F%2Fserver%2Fc"}});
    LogUntil("write ");
    _device->Paused.Raise();
    _device->Resumed.Raise();
    LogUntil("Connected");
    // Sending works again before Finish-Migration arrives: after the pause, the open move no
    // longer holds messages back.
    Join(_client->SendAsync("say", "hello")).Rethrow();
    Control("Finish-Migration");
    LogUntil("Connected");
    EXPECT_EQ(_connection->Settings.Address, "http://server/c");

    // A message that the old server returns late and the answer to a new move are sent on the next connection if
    // necessary. A server that accepts neither doesn't delay a pause.
    for (const auto& [control, answer] :
         {std::pair{"Migrate-Message", "write late"}, std::pair{"Start-Migration", "write "}}) {
        _receipts.Deactivate();
        Control(control, {{"Message-Entity-Type", "say"}, {"Start-Migration", "http%3A%2F%2Fserver%2Fd"}}, "late");
        LogUntil(answer);
        // Without a receipt the message counts as not sent, so each new connection writes it
        // again. Two rounds show that it isn't lost the second time either.
        for (int pauses = 0; pauses < 2; pauses++) {
            _device->Paused.Raise();
            LogUntil("Stopped");
            _device->Resumed.Raise();
            LogUntil(answer);
        }
        _receipts.Activate();
        LogUntil("Connected");
    }
}

TEST_F(SkeinClientTests, ALostSessionIsToldOnce) {
    // Closes the connection with an error that the client answers by reconnecting: a
    // CorbelConnectionException with a TransportInvalidRequestException as its cause.
    const auto lose = [this] {
        _connection->Incoming.Close(std::make_exception_ptr(CorbelConnectionException(
            "lost", std::make_exception_ptr(TransportInvalidRequestException(TransportType::WebSocket, "unknown")))));
    };
    Connect();
    _connectionFailures = 2;
    lose();
    EXPECT_THAT(LogUntil("Connected"), ElementsAre(HasSubstr("ConnectionInterrupted "), "Interrupted", "farewell",
                                                   "stop", "start", HasSubstr("SkeinReconnectFailed "), "start",
                                                   HasSubstr("SkeinReconnectFailed "), "start", "Connected"));
    // Uses up all three attempts; the last failure becomes the cause of the
    // SkeinMigrationException.
    _connectionFailures = 3;
    lose();
    LogUntil("terminated SkeinMigrationException : Migration failed ---> CorbelConnectionException : refused");
    LogUntil("Stopped");
    EXPECT_FALSE(_client->IsConnected());
    // A message that is sent after the end of the session doesn't fail.
    EXPECT_TRUE(Join(_client->SendAsync("say", "late")).IsCompleted());

    // The client can't repair a failure of another kind.
    Build();
    Connect();
    // An IoError leads to no attempt to reconnect and reaches the listener without a
    // SkeinMigrationException around it.
    _connection->Incoming.Close(std::make_exception_ptr(IoError("gone")));
    LogUntil("terminated IOException : gone");
    LogUntil("Stopped");

    // The session ends if no server is found after a pause.
    Build();
    Connect();
    _device->Paused.Raise();
    LogUntil("Stopped");
    _connectionFailures = 3;
    _device->Resumed.Raise();
    LogUntil("terminated SkeinMigrationException : Migration failed ---> CorbelConnectionException : refused");
    LogUntil("Stopped");
    // Ends the last client, whose termination has been told already and must not be told again.
    Build();
    for (const auto& line : _log) {
        EXPECT_THAT(line, testing::Not(HasSubstr("terminated")));
    }
}

TEST_F(SkeinClientTests, PausesMayBeShortButNotLong) {
    // So long that this thread surely gets its turn between Paused and Resumed.
    _settings.PauseDeferDuration = 1s;
    _settings.RecoveryTimeout = 50ms;
    Build();
    Connect();
    _device->Paused.Raise();
    _device->Resumed.Raise();
    // Longer than PauseDeferDuration, so a pause that was still pending would show in the log by
    // now.
    std::this_thread::sleep_for(1100ms);
    EXPECT_THAT(_log, testing::IsEmpty());
    // A short pause doesn't end the session, either, if the client is too busy to notice it in time.
    const auto busy =
        _subscriptions->Add(Make<MessageSubscription<SkeinMessage, int>>("busy",
                                                                         [this](MessageContext<int>) {
                                                                             Log("busy");
                                                                             // Keeps the client busy past the 1 s of
                                                                             // PauseDeferDuration, so the app has long resumed
                                                                             // when the client gets to look at the pause.
                                                                             std::this_thread::sleep_for(1100ms);
                                                                             return ReadyTask();
                                                                         }),
                            false);
    _device->Paused.Raise();
    Receive("1", {{"Message-Entity-Type", "busy"}});
    LogUntil("busy");
    _device->Resumed.Raise();
    // Outlasts the handler, which needs 1.1 s, so that a wrong reaction of the client would still
    // be logged before the check.
    std::this_thread::sleep_for(1200ms);
    EXPECT_THAT(_log, testing::IsEmpty());
    _device->Paused.Raise();
    // This time nobody resumes, so the connection is closed after 1 s, and the pause outlasts the
    // 50 ms of RecoveryTimeout.
    EXPECT_THAT(LogUntil("terminated SkeinPauseTooLongTimeoutException : Skein was in pause for too long and can't "
                         "recover anymore"),
                ElementsAre("Stopping", "stop", "Stopped", testing::_));
    _device->Resumed.Raise();
    EXPECT_FALSE(_client->IsConnected());
}

TEST_F(SkeinClientTests, WhatWaitsEndsWithTheClient) {
    _settings.MaxConnectTime = 30ms;
    Build();
    // No connection comes about now, so a start waits until something else ends it: here the limit
    // of 30 ms, further down Stop or DisposeAsync.
    _server.Deactivate();
    EXPECT_EQ(Describe(Join(_client->Start({})).Error()),
              "SkeinStartException : Skein start failed ---> MaxStartTimeExceededException : Test Start() method "
              "exceeded '00:00:00.0300000' max start time");
    _settings.MaxConnectTime = {};
    for (const auto isStopped : {true, false}) {
        Build();
        const auto started = _client->Start({});
        const auto sent = _client->SendAsync("say", "hello");
        _device->Paused.Raise();
        (void)Join(isStopped ? _client->Stop() : _client->DisposeAsync());
        EXPECT_TRUE(Join(started).IsCancelled());
        (void)Join(sent);
        _device->Resumed.Raise();
    }
    // A start that waits for the end of a pause ends as well.
    Build();
    _device->Paused.Raise();
    const auto started = _client->Start({});
    LogUntil("Connecting");
    Join(_client->Stop());
    EXPECT_FALSE(_client->IsConnected());
    EXPECT_TRUE(Join(started).IsCancelled());
    _device->Resumed.Raise();
    // Disposing the client also ends the pause between two attempts to reconnect.
    _server.Activate();
    _settings.Reconnects = {.Delays = {Seconds(60)}};
    Build();
    Connect();
    _device->Paused.Raise();
    LogUntil("Stopped");
    _connectionFailures = 1;
    _device->Resumed.Raise();
    // This attempt fails, and the fixture's destructor ends the client in the 60 s pause that
    // follows. If the pause didn't end with the client, the test would hang that long.
    LogUntil("start");
}

TEST_F(SkeinClientTests, MatchesAgainAtTheEnd) {
    // Without delays, the first failure leads straight to the extra attempt, for which Repeat
    // marks the game as lost.
    _settings.Reconnects = {.Delays = {}, .MatchesAtTheEnd = true};
    Build();
    Connect();
    _device->Paused.Raise();
    LogUntil("Stopped");
    _connectionFailures = 1;
    _device->Resumed.Raise();
    EXPECT_THAT(LogUntil("Connected"), testing::Contains(Match));
    // A new match makes new settings, so the new game isn't asked to continue the old session.
    EXPECT_EQ(_connection->Settings.SessionId, std::nullopt);

    // Without a network, the session still remembers its game.
    _device->Paused.Raise();
    LogUntil("Stopped");
    _server.Deactivate();
    _device->Resumed.Raise();
    LogUntil("start");
    _device->Network.Raise(false);
    _server.Fail(std::make_exception_ptr(CorbelConnectionException("refused")));
    LogUntil("SkeinReconnectFailed refused");
    // The game counts as lost after the failure, but FindServer replaces the settings only when a
    // new match has succeeded. Until then Start returns the old ones.
    EXPECT_EQ(Join(_client->Start({})).Value().Destination, "game");
}

TEST_F(SkeinClientTests, UnderstandsWhatTheServiceAnswers) {
    for (const auto& [answer, problem] : {
             // The status inside the answer decides the error: 401 has a type of its own, and 404
             // gives the general one.
             std::pair{R"({"success": false, "status": 401})", "CorbelUnauthorizedHttpException"},
             std::pair{R"({"success": false, "status": 404})", "CorbelStatusHttpException"},
             std::pair{R"({"success": true})", "Field 'payload' is null"},
             std::pair{R"({"success": true, "payload": {"gameServerAddress": " "}})",
                       "Field 'gameServerAddress' is blank"},
             std::pair{R"({"success": true, "payload": {"gameServerAddress": "a", "gameId": "b"}})",
                       "Field 'gameAccessToken' is null"},
         }) {
        _match = answer;
        const auto asking =
            Make<SkeinMatcher>(Make<SkeinMatchingApi>("http://games", Make<Matching>(*this)), SkeinStartOptions());
        const auto failure = Describe(Join(asking->Match({})).Error());
        EXPECT_THAT(failure, testing::StartsWith("SkeinMatchingApiException : Skein api exception ---> "));
        EXPECT_THAT(failure, HasSubstr(problem));
    }
}

}  // namespace Skein::V6

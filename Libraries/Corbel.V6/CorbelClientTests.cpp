/*
 * Tests a client from the outside, made by the real factory, against a fake server, sockets and
 * clock that live in the fixture. Start builds the client, its frames arrive in Receive, which
 * notes and answers them on the spot, and the newest socket lets a test send frames or cut the
 * connection. No real time passes: tests move the clock and compare the log of what happened.
 * Switches such as _refusals, _answers and _heartbeat must be set before the step they should
 * affect. The last test runs the retry strategy alone, with scripted attempts.
 */
#include <gmock/gmock.h>

#include "Base/SteppedClock.h"
#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"
#include "Libraries/Corbel.V6/Connection/TimeBasedConnectRetryStrategy.h"
#include "Libraries/Corbel.V6/CorbelClientFactory.h"
#include "Libraries/Corbel.V6/WebSockets/IClientWebSocket.h"
#include "Libraries/Corbel.V6/WebSockets/WebSocketExceptions.h"

namespace Corbel::V6 {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

static const auto lost = std::make_exception_ptr(IoError("lost"));

// Stands in for everything that a client talks to. _log records what happens, each time with the second in which it
// does.
class CorbelClientTests : public testing::Test {
protected:
    class Socket : public Object, public IClientWebSocket {
    public:
        explicit Socket(CorbelClientTests& test) : _test(test) {}
        // Takes one entry of _refusals per attempt: {lost, lost} fails the first two connects and
        // lets the third through. With none left, it connects at once.
        Task<WebSocketAgreement> ConnectAsync(Uri, ClientWebSocketOptions, CancellationToken token) override {
            _test.Note("connect");
            if (_test._refusals.empty()) {
                return ReadyTask(WebSocketAgreement());
            }
            auto refusal = _test._refusals.front();
            _test._refusals.pop_front();
            if (!refusal) {
                // Connecting goes on until it is cancelled.
                _open = std::make_shared<CompletionSource<WebSocketAgreement>>();
                return CancelledBy(_open, token);
            }
            return FailedTask<WebSocketAgreement>(refusal);
        }
        // If the server answers, its frame is already queued when this returns, so a test needn't
        // move the clock for a handshake or a receipt.
        Task<> SendAsync(SocketMessage message, CancellationToken) override {
            _test.Receive(*this, StompFrame::Read(message.Content));
            return ReadyTask();
        }
        Task<SocketMessage> ReceiveAsync(CancellationToken token) override { return _incoming.Pop(token); }
        Task<> CloseOutputAsync(CancellationToken) override { return ReadyTask(); }
        // Makes receiving fail with lost, which is how tests cut a connection.
        void Dispose() override { _incoming.Close(lost); }

        void Send(const StompFrame& frame) { _incoming.Push({frame.Write()}); }
        // Derives the rest from the id: "2" gives the ack header "a2" and the body "text 2".
        // Without a subscription, it takes the one that the client last asked for on this socket.
        void SendMessage(const std::string& id, const std::string& subscription = "") {
            Send({.Command = StompCommand::Message,
                  .Headers = {{"subscription", subscription.empty() ? Subscription : subscription},
                              {"message-id", id},
                              {"ack", "a" + id}},
                  .Body = "text " + id});
        }
        std::string Subscription;

    private:
        CorbelClientTests& _test;
        AsyncQueue<SocketMessage> _incoming;
        Ref<CompletionSource<WebSocketAgreement>> _open;
    };

    struct Server : ICorbelAuthService, IWebSocketFactory, ICorbelHttpClient, ICorbelObserver {
        explicit Server(CorbelClientTests& test) : Test(test) {}

        Task<AuthResponse> Authorize(ConnectionSettings, CancellationToken) override {
            Test.Note("authorize");
            return ReadyTask(AuthResponse{"s1", {{"websocket"}, {"long-polling", {{"getPollingTimeoutMs", "9000"}}}}});
        }
        Task<AuthResponse> ProlongSession(ConnectionSettings, std::string sessionId, CancellationToken) override {
            Test.Note("prolong " + sessionId);
            return ReadyTask(AuthResponse());
        }
        Ref<IClientWebSocket> Create(Ref<ICorbelLoggerFactory>) override { return Test._socket = Make<Socket>(Test); }
        // Mind the sense of _answers here: if true, the request fails at once with lost; if false,
        // it stays open until the token is cancelled, because Poll is never completed.
        Task<CorbelHttpResponse<>> SendAsync(HttpRequest, CheckBody, CancellationToken token) override {
            Test.Note("post");
            return Test._answers ? FailedTask<CorbelHttpResponse<>>(lost) : Attached(Poll->Task(), token);
        }
        Task<CorbelHttpResponse<>> SendBufferAsync(HttpRequest, IsWhole, CancellationToken token) override {
            return Attached(Poll->Task(), token);
        }

        void OnConnectCorbelCompleted() override { Test.Note("connected"); }
        void OnConnectCorbelFailed(const std::exception_ptr& error) override { Test.Note("failed: " + ErrorOf(error)); }
        void OnConnectionInterrupted(const std::exception_ptr& error) override {
            Test.Note("interrupted: " + ErrorOf(error));
        }
        void OnConnectionRecovered() override { Test.Note("recovered"); }
        void OnConnectPreferredTransport(TransportType) override {}
        void OnConnectPreferredTransportFailed(TransportType type, const std::exception_ptr& error) override {
            Test.Note(Enums::Name(type) + " failed: " + ErrorOf(error));
        }
        void OnConnectFallbackTransport(TransportType type) override { Test.Note("try " + Enums::Name(type)); }
        void OnConnectFallbackTransportFailed(TransportType type, const std::exception_ptr&) override {
            Test.Note(Enums::Name(type) + " failed");
        }
        void OnFallbackTransportConnected(TransportType, const std::exception_ptr&) override {}

        CorbelClientTests& Test;
        Ref<CompletionSource<CorbelHttpResponse<>>> Poll = std::make_shared<CompletionSource<CorbelHttpResponse<>>>();
    };

    // The ten seconds let a wait inside the disposal run out, since the clock moves only by hand.
    // The client and the socket are released before the coroutines are counted, so one that is
    // still alive then is stuck.
    ~CorbelClientTests() override {
        if (_client) {
            auto disposal = _client->DisposeAsync();
            _clock->Advance(Seconds(10));
            EXPECT_EQ(disposal.Status(), TaskStatus::Completed);
            _client = nullptr;
            _socket = nullptr;
        }
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    static std::string ErrorOf(const std::exception_ptr& error) { return As<std::exception>(error)->what(); }
    // Puts the seconds since the clock's start first, as in "0.032 Ack a2".
    void Note(const std::string& text) { _log.push_back(Text::From(ToSeconds(_clock->Elapsed())) + " " + text); }
    std::vector<std::string> TakeLog() { return std::exchange(_log, {}); }

    // Leaves out Connect and Subscribe but notes other frames even while the server is silent. A
    // heart-beat has neither id nor body, so its line ends with a space.
    void Receive(Socket& socket, const StompFrame& frame) {
        if (frame.Command != StompCommand::Connect && frame.Command != StompCommand::Subscribe) {
            Note(Enums::Name(frame.Command) + " " + frame.Header("id") + frame.Body);
        }
        if (!_answers) {
            return;
        }
        if (frame.Command == StompCommand::Connect) {
            socket.Send({.Command = StompCommand::Connected, .Headers = {{"heart-beat", _heartbeat}}});
        }
        if (frame.Command == StompCommand::Subscribe) {
            socket.Subscription = frame.Header("id");
            // The early message must go out before the receipt below, so the client gets it while
            // it still waits for the subscription to be confirmed.
            if (!_early.empty()) {
                socket.SendMessage(_early);
            }
        }
        // Confirms whatever asks for it, be it a subscription, a write or a farewell, by the
        // receipt id that the frame carries.
        if (auto receipt = frame.Header("receipt"); !receipt.empty()) {
            socket.Send({.Command = StompCommand::Receipt, .Headers = {{"receipt-id", receipt}}});
        }
    }

    // Each call makes a new client, which has no session yet and so authorizes again. The stepped
    // clock serves as both Delays and Clock, so the client's waiting follows the test's time.
    Task<> Start(CorbelClientSettings settings = {}) {
        auto server = std::make_shared<Server>(*this);
        CorbelClientServices services{.LoggerFactory = std::make_shared<CorbelLoggerFactory>(),
                                      .Delays = _clock,
                                      .Clock = _clock,
                                      .AuthService = server,
                                      .WebSocketFactory = server,
                                      .LongPollingHttpClient = server,
                                      .Observer = server};
        _client = Make<CorbelClientFactory>(std::move(services), std::move(settings))
                      ->Create(ConnectionSettings("http://server.example", "/topic"));
        return _client->Start({});
    }
    void Advance(double seconds) {
        for (int i = 0; i < seconds * 10; i++) {
            _clock->Advance(std::chrono::milliseconds(100));
        }
    }
    // Doesn't wait: an unfinished read gives "pending" and stays open in the client, where it
    // takes the next message.
    static std::string Payload(const Task<CorbelMessage>& reading) {
        return reading.IsFinished() ? Outcome(reading.State()).Value().Payload : "pending";
    }

    Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime());
    std::vector<std::string> _log;
    std::deque<std::exception_ptr> _refusals;
    // What the server offers to send and wants to get, in milliseconds; zeros turn heart-beats
    // off.
    std::string _heartbeat = "0,0";
    std::string _early;  // a message that comes before the subscription's receipt
    bool _answers = true;
    Ref<Socket> _socket;
    Ref<ICorbelClient> _client;
};

// The default is three attempts over WebSocket, a second apart, and then one over long polling,
// which follows without a pause. The session is authorized once and prolonged before each later
// attempt.
TEST_F(CorbelClientTests, ConnectingTriesEachTransportInTurn) {
    _refusals = {lost, lost, lost};
    auto started = Start();
    Advance(3);
    EXPECT_THAT(ErrorOf(started.State()->Error()), "Can't connect corbel client via HttpLongPolling");
    EXPECT_THAT(TakeLog(),
                ElementsAre("0 authorize", "0 connect", "1 prolong s1", "1 connect", "2 prolong s1", "2 connect",
                            "2 WebSocket failed: Reached maximum retry attempts count with WebSocket", "2 prolong s1",
                            "2 try HttpLongPolling", "2 post", "2 HttpLongPolling failed",
                            "2 failed: Can't connect corbel client via HttpLongPolling"));

    // What the server refuses for good isn't tried again.
    _refusals = {std::make_exception_ptr(WebSocketInvalidRequestException("no"))};
    started = Start();
    EXPECT_TRUE(IsNotRetryableException(started.State()->Error()));
    EXPECT_THAT(TakeLog(), ElementsAre("3 authorize", "3 connect", HasSubstr("WebSocket failed: Can't connect"),
                                       HasSubstr("failed: Can't connect")));

    _refusals = {lost};
    started = Start({.IsFallbackEnabled = false, .TransportConnectRetryCount = 1});
    EXPECT_TRUE(started.State()->Error());
    EXPECT_THAT(_log, Not(Contains(HasSubstr("Polling"))));
}

// Six messages arrive and three are read: the one of another subscription, the repeated one and
// the one without an id are dropped.
TEST_F(CorbelClientTests, MessagesComeOnceAndAreAcknowledgedTogether) {
    _early = "0";
    Start().State()->ThrowUnlessCompleted();
    EXPECT_EQ(_client->SessionId(), "s1");
    _socket->SendMessage("1");
    _socket->SendMessage("9", "other subscription");
    _socket->SendMessage("1");
    _socket->SendMessage("");
    _socket->SendMessage("2");
    for (auto text : {"text 0", "text 1", "text 2", "pending"}) {
        EXPECT_EQ(Payload(_client->ReadAsync({})), text);
    }
    TakeLog();
    _clock->Advance(std::chrono::milliseconds(40));
    // A single Ack, for the last id, stands for all three messages.
    EXPECT_THAT(TakeLog(), ElementsAre("0.032 Ack a2"));

    // The server may repeat a message on the next connection. The client drops it.
    _socket->Dispose();
    Advance(3);
    EXPECT_THAT(TakeLog(), ElementsAre(HasSubstr("interrupted: lost"), HasSubstr("prolong s1"), HasSubstr("connect"),
                                       HasSubstr("connected"), HasSubstr("recovered")));
    _socket->SendMessage("2");
    _socket->SendMessage("3");
    // The fourth read above is still open and takes "3". Had the client passed on "2" again, that
    // read would have got it and this one would give "text 3".
    EXPECT_EQ(Payload(_client->ReadAsync({})), "pending");
}

TEST_F(CorbelClientTests, WritesEndWithTheirReceipt) {
    Start().State()->ThrowUnlessCompleted();
    EXPECT_EQ(_client->WriteAsync(CorbelMessage("a"), {}).Status(), TaskStatus::Completed);
    _answers = false;
    // The message's own id serves as its receipt id, so the test can confirm just this write, and
    // a receipt for another id leaves it open.
    auto written = _client->WriteAsync(CorbelMessage("b", {{"message-id", "b"}}), {});
    EXPECT_FALSE(written.IsFinished());
    _socket->Send({.Command = StompCommand::Receipt, .Headers = {{"receipt-id", "other"}}});
    EXPECT_FALSE(written.IsFinished());
    _socket->Send({.Command = StompCommand::Receipt, .Headers = {{"receipt-id", "b"}}});
    EXPECT_EQ(written.Status(), TaskStatus::Completed);

    // If the server doesn't answer the farewell, a stop waits five seconds for it.
    TakeLog();
    auto stopped = _client->Stop(true);
    Advance(4.9);
    EXPECT_FALSE(stopped.IsFinished());
    Advance(0.2);
    EXPECT_EQ(stopped.Status(), TaskStatus::Completed);
    EXPECT_THAT(TakeLog(), ElementsAre(HasSubstr("Disconnect")));

    // If the connection is lost, no answer can come, so a stop ends at once.
    _answers = true;
    // A stopped client can be started again. _answers must be true by then, or the handshake would
    // not complete.
    auto started = _client->Start({});
    Advance(1);
    EXPECT_EQ(started.Status(), TaskStatus::Completed);
    _socket->Dispose();
    EXPECT_EQ(_client->Stop(true).Status(), TaskStatus::Completed);
}

TEST_F(CorbelClientTests, BothSidesHearThatTheOtherIsThere) {
    // The server sends every 2 seconds and wants a beat every 4, the client asks for 1 both ways,
    // and the slower rate wins. So the client expects something every 2 seconds and must send
    // within 4, which it does after 3.
    _heartbeat = "2000,4000";
    Start({.SendHeartbeatInterval = Seconds(1), .ReceiveHeartbeatInterval = Seconds(1)})
        .State()
        ->ThrowUnlessCompleted();
    // A missing heart-beat is noticed even if the client only writes.
    _answers = false;
    auto written = _client->WriteAsync(CorbelMessage("a"), {});
    TakeLog();
    Advance(1.9);
    // This frame at 1.9 counts as a sign of life and moves the moment of loss from 2 to 3.9.
    _socket->Send({});
    Advance(1.2);
    EXPECT_THAT(TakeLog(), ElementsAre("3 Heartbeat "));
    Advance(1);
    EXPECT_THAT(TakeLog(), ElementsAre("3.9 interrupted: Receive heartbeat lost after 2000"));
}

TEST_F(CorbelClientTests, AnErrorInTheHandshakeEndsItAtOnce) {
    _answers = false;
    // One attempt without fallback lets the handshake's own error end the start, where Describe
    // finds it among the causes.
    auto started = Start({.IsFallbackEnabled = false, .TransportConnectRetryCount = 1});
    _socket->Send({.Command = StompCommand::Error, .Body = "no such host"});
    EXPECT_THAT(Describe(started.State()->Error()), HasSubstr("Stomp received Error frame: no such host"));
    started = Start({.IsFallbackEnabled = false, .TransportConnectRetryCount = 1});
    Advance(10.2);
    EXPECT_THAT(Describe(started.State()->Error()), HasSubstr("Stomp handshake timeout"));
    // With long polling, even the request with the first frame may stay unanswered.
    started = Start({.PreferredTransport = TransportType::HttpLongPolling,
                     .IsFallbackEnabled = false,
                     .TransportConnectRetryCount = 1});
    // The post hangs because _answers is still false; otherwise it would fail with lost before the
    // limit.
    Advance(10.2);
    ASSERT_TRUE(started.IsFinished());
    EXPECT_THAT(Describe(started.State()->Error()), HasSubstr("Stomp handshake timeout"));
}

TEST_F(CorbelClientTests, ADisposalEndsAnAttemptToConnect) {
    // A null entry keeps the connect open, so only the disposal can end the start. None of the
    // three tasks needs the clock to move.
    _refusals = {nullptr};
    auto started = Start();
    auto reading = _client->ReadAsync({});
    auto disposed = _client->DisposeAsync();
    EXPECT_TRUE(started.IsFinished() && reading.IsFinished() && disposed.IsFinished());
}

TEST(TimeBasedConnectRetryStrategy, EndsWithItsTime) {
    struct Handler : ICorbelConnectRetryHandler {
        // Cancel is called before the attempt, which still runs; only its failure then counts as
        // cancelled.
        void OnRetry(ICorbelConnectRetryContext& context) override {
            Log += "retry " + Text::From(ToSeconds(context.SpentTime())) + ", ";
            if (IsGivingUp) {
                context.Cancel();
            }
        }
        void OnSuccess() override { Log += "success"; }
        void OnFailure(const std::exception_ptr& error) override { Log += "failure: " + Describe(error); }
        void OnCancelled() override { Log += "cancelled"; }
        std::string Log;
        bool IsGivingUp = false;
    };
    // How long an attempt takes, and its error; null if it succeeds.
    struct Step {
        double Seconds;
        std::exception_ptr Error;
    };
    struct Case {
        std::vector<Step> Steps;
        std::string Log;
        bool IsGivingUp = false;
    };
    auto refused = std::make_exception_ptr(TransportInvalidRequestException(TransportType::WebSocket, "refused"));
    // The limit is 10 seconds. The third case fails at 1 + 9.5 = 10.5, within the extra second, so
    // its own error is the cause. The fourth would take until 101 and is cut at 11, so the cause
    // is the cancellation.
    const Case cases[] = {
        {{{1, lost}, {2, lost}, {1, nullptr}}, "retry 0, retry 1, retry 3, success"},
        {{{1, refused}}, "retry 0, failure: TransportInvalidRequestException : refused"},
        {{{1, lost}, {9.5, lost}},
         "retry 0, retry 1, failure: CorbelConnectionException : Corbel connection was failed "
         "after '10000' ms ---> IOException : lost"},
        {{{1, lost}, {100, nullptr}},
         "retry 0, retry 1, failure: CorbelConnectionException : Corbel connection was "
         "failed after '10000' ms ---> OperationCanceledException : The operation was "
         "canceled."},
        {{{1, lost}}, "retry 0, cancelled", true},
    };
    for (const auto& test : cases) {
        auto clock = Make<SteppedClock>(UtcTime());
        auto loggers = std::make_shared<CorbelLoggerFactory>();
        auto handler = std::make_shared<Handler>();
        handler->IsGivingUp = test.IsGivingUp;
        auto strategy = Make<TimeBasedConnectRetryStrategy>(loggers, handler, Seconds(10), clock,
                                                            Make<TimeoutExecutor>(loggers, clock));
        auto steps = std::make_shared<std::deque<Step>>(test.Steps.begin(), test.Steps.end());
        auto running = strategy->Run(
            [steps, clock](CancellationToken token) {
                auto step = steps->front();
                steps->pop_front();
                // The coroutine gets its values as parameters, which are copied into its frame.
                // Captures would be gone with the temporary lambda once the coroutine is
                // suspended.
                return [](Ref<SteppedClock> time, Step next, CancellationToken cancelling) -> Task<> {
                    co_await time->Delay(Seconds(next.Seconds), cancelling);
                    if (next.Error) {
                        std::rethrow_exception(next.Error);
                    }
                }(clock, step, std::move(token));
            },
            {});
        // 15 seconds go past the limit and the extra second, so each run is over by then.
        for (int i = 0; i < 30; i++) {
            clock->Advance(Seconds(0.5));
        }
        EXPECT_EQ(handler->Log, test.Log);
        EXPECT_TRUE(running.IsFinished());
    }
    EXPECT_EQ(LiveCoroutines(), 0);
}

}  // namespace Corbel::V6

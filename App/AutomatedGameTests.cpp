/*
 * Plays the whole program through its automation server with real HTTP calls, and checks the
 * answers and that ended sessions leave no objects behind. Start() makes the server and, if
 * wanted, the game, Url() asks for the port it got, and Ask() sends a request and steps frames
 * until the answer is there, because the game works on it during these frames.
 */
#include "App/AutomatedGame.h"

#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"

namespace App {

using testing::HasSubstr;
using testing::StartsWith;

// Joins status and body, as in "200 Pong", so one comparison covers both. The transport and the
// request come by value, because the coroutine goes on after the caller's arguments are gone.
static Task<std::string> AskAsync(Ref<HttpTransport> transport, HttpRequest request) {
    auto reply = co_await transport->Send(std::move(request));
    auto text = co_await reply->ReadText();
    co_return std::to_string(reply->Status()) + " " + text;
}

// The whole program, played over HTTP.
class AutomatedGameTests : public testing::Test {
protected:
    // A test may end before Start(), so _automated can be null. The transport goes first, so no
    // call is open when the program ends.
    ~AutomatedGameTests() override {
        _transport->Dispose();
        if (_automated) {
            TestApp::End(_game, _backend, *_automated, _coroutines);
        }
    }

    void Start(bool startsGame) {
        // Port 0 lets the system choose a free port, so tests can run side by side.
        _automated =
            Make<AutomatedGame>(TestAutomation::AutomationSettings{.Port = 0}, _backend.Server->Url(), startsGame);
        _game.Step(1);
    }
    std::string Url(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(_automated->Port()) + path;
    }
    std::string Ask(std::string method, std::string path, std::string body = "", HeaderMap headers = {}) {
        auto answer = AskAsync(_transport, {.Method = std::move(method),
                                            .Url = Url(path),
                                            .Headers = std::move(headers),
                                            .Body = HttpBody{std::move(body), "application/json"}});
        // The limit goes by the real clock: empty frames are over before a busy machine has delivered the call.
        const auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(2);
        while (!answer.IsFinished() && std::chrono::steady_clock::now() < limit) {
            _game.StepFrame();
        }
        return Settle(answer).Value();
    }
    TestGame _game;
    const TestBackend _backend;
    // Counted before the transport and the program exist, as the measure for End() of what they
    // leave running.
    const std::size_t _coroutines = LiveCoroutines();
    // Has no limit of its own, which would go by the game's clock: see Ask().
    Ref<HttpTransport> _transport =
        Make<HttpTransport>(_game.Clock, _game.Clock, HttpOptions{.TimeLimit = Seconds(-1)});
    Ref<AutomatedGame> _automated;
};

TEST_F(AutomatedGameTests, AnswersWhateverComes) {
    SkipWelcomeRound();
    Start(true);
    EXPECT_EQ(Ask("GET", "/PING"), "200 Pong");
    EXPECT_EQ(Ask("GET", "/ping", "", {{"Accept-Encoding", "gzip, deflate"}}), "200 Pong");
    EXPECT_EQ(Ask("DELETE", "/ping?a=1"), R"x(404 "HttpCommand Path Not found '/PING:DELETE (arguments: a=1)'")x");
    EXPECT_THAT(Ask("POST", "/element/click?searchQuery=//Nothing"), StartsWith(R"(500 {"code":-1,"message":)"));
    // The port is taken by the running server, so a second one can't start.
    EXPECT_THROW(Make<AutomatedGame>(TestAutomation::AutomationSettings{.Port = _automated->Port()}, "", false),
                 IoError);

    const auto id = Ask("POST", "/command?name=getAppInstanceId");
    EXPECT_EQ(Ask("POST", "/command?name=getAppInstanceId"), id);
    EXPECT_EQ(Ask("POST", "/command?name=restart"), R"(200 {"status":200,"body":"ok"})");
    _game.Step(1);
    // The id holds for one start of the app: equal above, different after the restart.
    EXPECT_NE(Ask("POST", "/command?name=getAppInstanceId"), id);

    EXPECT_EQ(Ask("POST", "/command?name=syncUserState"), R"(200 {"status":200,"body":"ok"})");
    _backend.Server->Fail({.path = "/kavo-user-state", .calls = 10, .status = 503});
    EXPECT_THAT(Ask("POST", "/command?name=syncUserState"), HasSubstr(R"("status":500)"));
    _backend.Server->ForgetFailures();

    // A client that leaves before its answer holds up nobody else.
    CancellationSource leaving;
    auto left = _transport->Send({.Method = "POST",
                                  .Url = Url("/command?name=waitForNavButtonTouchable"),
                                  .Body = HttpBody{R"({"id":"offer","timeoutSeconds":1000000})", "application/json"}},
                                 leaving.Token());
    // The call has to reach the game and wait there before it is cancelled. Its timeout of 1000000
    // seconds keeps it from ending by itself.
    Workers::WaitUntilQuiet();
    _game.Step(0.5);
    leaving.Cancel();
    EXPECT_EQ(Ask("GET", "/ping"), "200 Pong");

    EXPECT_FALSE(_game.World->Find("kavo-ui-screen-lobby")) << "The terms stand before it.";
    EXPECT_EQ(Ask("POST", "/command?name=grantTermsConsent"), R"(200 {"status":200,"body":"ok"})");
    _game.Step(1);
    EXPECT_TRUE(_game.World->Find("kavo-ui-screen-lobby"));
}

TEST_F(AutomatedGameTests, TenSessionsLeaveNothingBehind) {
    AcceptTerms();
    Start(false);
    // No session has begun, so there is no game that could restart.
    EXPECT_THAT(Ask("POST", "/command?name=restart"), HasSubstr(R"("status":404)"));
    std::size_t objects = 0;
    for (int turn = 0; turn < 10; turn++) {
        EXPECT_EQ(Ask("POST", "/engine-editor/session/start", R"({"session_id":"one"})"),
                  R"(200 {"session_id":"one"})");
        // The session is stopped on the way into a new player's first round, and later in the middle of it.
        _game.Step(0.5 * turn);
        // From turn 3 on, after at least 1.5 seconds, the round's cards are there; turns 0 to 2
        // stop earlier.
        EXPECT_TRUE(turn < 3 || _game.World->Find("CardCellView.prefab"));
        EXPECT_THAT(Ask("POST", "/engine-editor/session/stop", R"({"session_id":"one"})"), StartsWith("200"));
        _game.Step(0.1);
        // The first sessions end before they have made everything that the scene keeps.
        if (turn <= 3) {
            // Renewed up to turn 3, so turns 4 to 9 are compared with a session that had come as
            // far as the cards.
            objects = Object::LiveCount();
        }
        EXPECT_EQ(Object::LiveCount(), objects) << "After session " << turn;
        EXPECT_TRUE(_game.World->Roots().empty());
    }
}

}  // namespace App

/*
 * Tests calls from an ApiClientBase down to a local test server, with the game's clock moved by
 * hand. The fixture chains a small client, the simulated network, the real HttpClient and a real
 * service, while the login and the network's availability are fakes the tests switch. A test
 * queues the server's answers first, then starts a call and steps the game, because nothing gets
 * ahead without frames. Outcome then reads how the finished call ended.
 */
#include <gmock/gmock.h>

#include "Base/Testing/TestServer.h"
#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/Network/ApiClientBase.h"
#include "Kavo/Core/Network/NetworkSimulator.h"
#include "Kavo/Core/Testing/TestLogin.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Note {
    std::string Text;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(Note, (), (Text))

class NotesClient final : public ApiClientBase {
public:
    NotesClient(Ref<IHttpClient> http, const Ref<IServerConfig>& server)
        : ApiClientBase(std::move(http), server, "notes-service") {}
    // The query is there to show that it stays out of the log, and the header to show that a
    // repeated request still carries it.
    Task<Note> ExchangeAsync(Note note, RequestOptions options, CancellationToken token = {}) {
        return PostAsync<Note>("/public/note?secret=1", std::move(note), std::move(token), std::move(options),
                               {{"Idempotency-Key", "k"}});
    }
};

class Network final : public Object, public INetworkAvailability {
public:
    bool IsAvailable() const override { return Available; }
    Event<bool>& Changed() override { return _changed; }
    // Wakes those who wait for Changed. Assigning Available directly changes the answer silently,
    // which suits a test that sets the state before its call starts.
    void Set(bool isAvailable) {
        Available = isAvailable;
        _changed.Raise(isAvailable);
    }
    bool Available = true;

private:
    Event<bool> _changed;
};

}  // namespace

class HttpClientTests : public testing::Test {
protected:
    // Logged in from the start, so only tests that call Fail meet a missing login.
    HttpClientTests() { _login->Succeed("anna"); }
    ~HttpClientTests() override { _service->Dispose(); }

    Task<Note> Exchange(RequestOptions options = RequestOptions::Default(), CancellationToken token = {}) {
        return _notes->ExchangeAsync({"hello"}, std::move(options), std::move(token));
    }
    // Returns when the requests came, in milliseconds rounded to tenths of a second.
    std::vector<int> AttemptsAfter(double seconds) {
        // Takes the server's calls after every frame, so each gets the time of the frame in which
        // it was seen. Frame 31 is 516 ms, which rounds to 500. Calls that came earlier and
        // weren't taken yet count for frame 0.
        std::vector<int> milliseconds;
        for (int frame = 0; frame < seconds * 60; frame++) {
            _game.StepFrame();
            for (std::size_t i = _server.TakeCalls().size(); i > 0; i--) {
                milliseconds.push_back((frame * 1000 / 60 + 50) / 100 * 100);
            }
        }
        return milliseconds;
    }

    // The order matters: the server and the service use the game's clock, and the client at the
    // end is built from all that stands above it.
    TestGame _game;
    TestServer _server{_game.Clock};
    const Ref<Network> _network = Make<Network>();
    const Ref<TestLogin> _login = Make<TestLogin>();
    const Ref<IHttpService> _service = Veltrano::Http::HttpServiceBuilder(_game.Clock, _game.Clock).Build();
    const Ref<NetworkSimulator> _simulator = Make<NetworkSimulator>();
    const Ref<NotesClient> _notes =
        Make<NotesClient>(Make<SimulatedNetworkHttpClient>(Make<HttpClient>(_service, _network, _login), _simulator),
                          Make<ServerConfig>(_server.Address("/")));
};

TEST_F(HttpClientTests, AFailingServerIsAskedAgainForAWhile) {
    const Annalo::CapturedLog log;
    _server.Answer({.Status = 503});
    _server.Answer({.IsCut = true});
    _server.Answer({.Status = 500});
    _server.Answer({.Body = R"({"text":"good day"})"});
    const auto note = Exchange();
    // The waits of 0.5, 1 and 2 s add up to these times. The cut connection is treated like the
    // bad statuses and moves the wait on to the next step.
    EXPECT_THAT(AttemptsAfter(5), ElementsAre(0, 500, 1500, 3500));
    EXPECT_EQ(Outcome(note.State()).Value().Text, "good day");
    // In the second line "after" follows the path directly, which would not match if the query
    // were logged.
    EXPECT_THAT(log.Lines(), ElementsAre(HasSubstr("after status 503 (attempt 1)"),
                                         HasSubstr("/public/note after NoResponseException (attempt 2)"),
                                         HasSubstr("after status 500 (attempt 3)")));
}

TEST_F(HttpClientTests, ARefusalTellsWhy) {
    // The cases go from a full answer to none: a code and message as sent, a number as code with a
    // null message, an empty body, and one that isn't JSON. Where no message can be read, one is
    // made from status, code, method and address, again without the query. The content is kept as
    // it came in every case.
    const struct {
        int Status;
        const char* Body;
        const char* Code;
        std::string Message;
    } cases[] = {
        {409, R"({"code":"taken","message":"It is taken."})", "taken", "It is taken."},
        {400, R"({"code":17,"message":null})", "17",
         "API error 400: 17 [POST](url: " + _server.Address("/notes-service/public/note") + ")."},
        {404, "", "", "API error 404:  [POST](url: " + _server.Address("/notes-service/public/note") + ")."},
        {500, "<html>", "", "API error 500:  [POST](url: " + _server.Address("/notes-service/public/note") + ")."},
    };
    for (const auto& each : cases) {
        _server.Answer({.Status = each.Status, .Body = each.Body});
        const auto note = Exchange(RequestOptions::FailFast());
        _game.Step(0.1);
        const auto error = Outcome(note.State()).Error();
        ASSERT_TRUE(As<ApiException>(error)) << Describe(error);
        EXPECT_EQ(As<ApiException>(error)->ErrorCode, each.Code);
        EXPECT_EQ(As<ApiException>(error)->Message(), each.Message);
        EXPECT_EQ(As<ApiException>(error)->ResponseContent, each.Body);
    }
}

TEST_F(HttpClientTests, TheTotalTimeHoldsForAttemptsAndWaits) {
    const Annalo::CapturedLog log;
    // Set before the call, so after the 503 it waits for a network that never comes. At 29 s it is
    // still waiting, and 2 s more take it past its 30 s. Only the one request that was sent is
    // counted.
    _network->Available = false;
    _server.Answer({.Status = 503});
    const auto offline = Exchange();
    EXPECT_THAT(AttemptsAfter(29), ElementsAre(0));
    EXPECT_FALSE(offline.IsFinished());
    _game.Step(2);
    const auto error = Outcome(offline.State()).Error();
    EXPECT_EQ(Describe(error), "HttpRequestTimeoutException : HTTP request timed out after 30s (1 attempt(s)).");

    _server.Answer({.Status = 503});
    _server.Answer({.Body = R"({"text":"again"})"});
    // The network is still away, so this call also stops after its first answer. Once the network
    // is back, the 0.5 s delay starts, and the second request comes 500 ms after Set rather than
    // at once.
    const auto back = Exchange();
    EXPECT_THAT(AttemptsAfter(3), ElementsAre(0));
    _network->Set(true);
    EXPECT_THAT(AttemptsAfter(3), ElementsAre(500));
    EXPECT_TRUE(Outcome(back.State()).IsCompleted());

    // This answer is never completed, so the call can end only by its time limit or the caller. He
    // cancels after 1 s, well within the 5 s of FailFast, and the call must end as cancelled, not
    // as timed out.
    const auto silent = _server.AnswerLater();
    CancellationSource source;
    const auto left = Exchange(RequestOptions::FailFast(), source.Token());
    _game.Step(1);
    source.Cancel();
    _game.Step(0.1);
    EXPECT_TRUE(Outcome(left.State()).IsCancelled());

    // The simulator fails the call before it reaches HttpClient, so no frame has to pass.
    _simulator->SetMode(SimulatedNetworkMode::NoNetwork);
    EXPECT_TRUE(As<NoResponseError>(Outcome(Exchange().State()).Error()));
}

// The player taps Play while the login is slow.
TEST_F(HttpClientTests, CallsWaitForTheLogin) {
    const auto refused = std::make_exception_ptr(NoResponseError("no server"));
    // Without an error the login counts as still open and calls wait for it. With one, as at the
    // end of this test, they fail.
    _login->Fail(nullptr);
    const auto late = Exchange();
    CancellationSource source;
    const auto left = Exchange(RequestOptions::Default(), source.Token());
    const auto hurried = Exchange(RequestOptions::FailFast());
    // Six seconds outlast the 5 s of the hurried call but not the 30 s of the others. No request
    // goes out, hence the 0 attempts in its message.
    EXPECT_THAT(AttemptsAfter(6), ElementsAre());
    source.Cancel();
    EXPECT_TRUE(Outcome(left.State()).IsCancelled());
    EXPECT_EQ(Describe(Outcome(hurried.State()).Error()),
              "HttpRequestTimeoutException : HTTP request timed out after 5s (0 attempt(s)).");
    EXPECT_FALSE(late.IsFinished());

    const Annalo::CapturedLog log;
    _server.Answer({.Status = 503});
    _server.Answer({.Body = R"({"text":"good day"})"});
    // The waiting call goes on by itself: it gets the 503, waits 0.5 s and is answered, all within
    // the next second.
    _login->Succeed("anna");
    _game.Step(1);
    EXPECT_EQ(Outcome(late.State()).Value().Text, "good day");
    const auto calls = _server.TakeCalls();
    ASSERT_EQ(calls.size(), 2u);
    EXPECT_EQ(calls[1]->Headers.Get("Idempotency-Key"), "k");

    _login->Fail(refused);
    // Compares the exception pointers, so the call must pass on the login's own error and not a
    // new one around it.
    EXPECT_EQ(Outcome(Exchange().State()).Error(), refused);
}

TEST_F(HttpClientTests, WhatMayHaveArrivedIsNotSentAgainForALostSession) {
    const auto answer = _server.AnswerLater();
    // FailFast leaves no retry by the options, so a second request could only come from the
    // repetition for a lost session.
    const auto call = Exchange(RequestOptions::FailFast());
    EXPECT_EQ(AttemptsAfter(0.5).size(), 1u);
    // Another call has found out that the session is lost.
    _login->Fail(nullptr);
    // The connection is cut after the request has arrived, so the server may have acted on it.
    // Though the login is back soon after, nothing may be sent again, and the caller gets the
    // NoResponseError.
    answer->TryComplete({.IsCut = true});
    _game.Step(0.5);
    _login->Succeed("anna");
    EXPECT_THAT(AttemptsAfter(1), ElementsAre());
    EXPECT_TRUE(As<NoResponseError>(Outcome(call.State()).Error()));
}

}  // namespace Kavo::Core

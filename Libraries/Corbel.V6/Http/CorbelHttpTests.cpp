/*
 * Tests the HTTP client, the session requests, the frames of long polling and the stream built on
 * them. Calls to the test server get the answers in the order in which they were queued, and its
 * clock is moved by hand, so that waits and time limits take no real time. The test of a poll's
 * end uses a real socket and the system clock instead, because it depends on pauses between
 * writes.
 */
#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include "Base/SystemClock.h"
#include "Base/Testing/Join.h"
#include "Base/Testing/Settle.h"
#include "Base/Testing/TestServer.h"
#include "Libraries/Corbel.V6/Auth/CorbelAuthService.h"
#include "Libraries/Corbel.V6/Http/CorbelHttpClient.h"
#include "Libraries/Corbel.V6/Transport/LongPollingFrame.h"
#include "Libraries/Corbel.V6/Transport/LongPollingTransport.h"

namespace Corbel::V6 {

using namespace std::string_literals;
using testing::AllOf;
using testing::HasSubstr;
using testing::Not;

// Passes requests to the transport and adds nothing.
class PlainHttpService : public Object, public Veltrano::Http::IHttpService {
public:
    explicit PlainHttpService(Ref<HttpTransport> transport) : _transport(std::move(transport)) {}
    Task<Veltrano::Http::HttpResponse> GetStringResponseAsync(HttpRequest, CancellationToken) override {
        throw NotSupportedError("Nobody asks for texts.");
    }
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, CancellationToken token) override {
        return _transport->Send(std::move(request), std::move(token));
    }
    void Dispose() override {}

private:
    const Ref<HttpTransport> _transport;
};

class CorbelHttpTests : public testing::Test {
protected:
    // Delays and time limits run on the server's clock, so they end when a test advances it. By
    // default there is one attempt and no limit, and errors come out as they are.
    Ref<CorbelHttpClient> Client(CorbelHttpClientSettings settings = {}) {
        return Make<CorbelHttpClient>(_loggers, Make<PlainHttpService>(_server.Transport), _server.Clock, settings);
    }
    // The query holds a word that must not show up in error messages.
    Task<CorbelHttpResponse<>> Get(const Ref<CorbelHttpClient>& client, CancellationToken token = {}) {
        return client->SendAsync({.Url = _server.Address("/a?secret")}, nullptr, std::move(token));
    }
    // Waits first until the started work has come to rest, so that its timer is set before the
    // clock moves; a timer set afterwards would still have its full time to run.
    void Pass(double seconds) {
        Workers::WaitUntilQuiet();
        _server.Clock->Advance(Seconds(seconds));
    }

    TestServer _server;
    Ref<ICorbelLoggerFactory> _loggers = std::make_shared<CorbelLoggerFactory>();
};

TEST_F(CorbelHttpTests, OnlyStatus200IsAnAnswer) {
    const std::string incident = "corbel-engine-incident";
    struct Case {
        HttpAnswer Answer;
        std::string Error;
        std::string IncidentCode;
    };
    // The third case sends the header twice and expects the first to count, its message cut at the
    // second '='. The last two give no incident: " errorCode" with a space is another key, and the
    // closing ';' leaves a part without '='.
    const Case cases[] = {
        {{.Status = 204}, "CorbelStatusHttpException", ""},
        {{.Status = 401}, "CorbelUnauthorizedHttpException", ""},
        {{.Status = 500, .Headers = {{incident, "message=a=b;errorCode=7"}, {incident, "x"}}}, "'500'", "7"},
        {{.Status = 500, .Headers = {{incident, "message=a; errorCode=7"}}}, "'500'", ""},
        {{.Status = 500, .Headers = {{incident, "message=a;errorCode=7;"}}}, "'500'", ""},
    };
    for (const auto& test : cases) {
        _server.Answer(test.Answer);
        auto error = Settle(Get(Client())).Error();
        EXPECT_THAT(Describe(error), AllOf(HasSubstr(test.Error), Not(HasSubstr("secret"))));
        const auto& found = As<CorbelStatusHttpException>(error)->Incident();
        EXPECT_EQ(found ? found->Code : "", test.IncidentCode);
    }
    _server.Answer({.Body = "fine"});
    EXPECT_EQ(Settle(Get(Client())).Value().Content, "fine");
    _server.Answer({.Body = "x"});
    auto refusing = Client()->SendAsync({.Url = _server.Address()}, [](auto&) { throw IoError("bad"); }, {});
    EXPECT_THAT(Describe(Settle(refusing).Error()), HasSubstr("Can't read http response ---> IOException : bad"));
}

TEST_F(CorbelHttpTests, AttemptsAreRepeatedAfterAWait) {
    auto client = Client({.Timeout = Seconds(5), .RetriesCount = 3, .RetryDelay = Seconds(1)});
    _server.Answer({.Status = 503});
    (void)_server.AnswerLater();
    _server.Answer({.Body = "third"});
    // One second passes after the 503, then five until the unanswered attempt hits its limit. The
    // third attempt starts only after another second, so nothing has completed before the last
    // Pass().
    auto sending = Get(client);
    Pass(1);
    Pass(5);
    EXPECT_FALSE(Settle(sending).IsCompleted());
    Pass(1);
    EXPECT_EQ(Settle(sending).Value().Content, "third");

    _server.Answer({.Status = 503});
    // A 404 isn't repeated: it comes out of the second attempt as it is, not wrapped in the error
    // that counts all attempts.
    _server.Answer({.Status = 404});
    sending = Get(client);
    Pass(1);
    EXPECT_THAT(Describe(Settle(sending).Error()), HasSubstr("'404'"));

    for (int i = 0; i < 3; i++) {
        _server.Answer({.Status = 500});
    }
    sending = Get(client);
    // Three attempts have only two waits between them; nothing is waited for after the last.
    Pass(1);
    Pass(1);
    auto error = Settle(sending).Error();
    EXPECT_THAT(Describe(error), HasSubstr("All 3 retries failed"));
    EXPECT_EQ(As<IRetryException>(error)->RetryExceptions().size(), 3);

    _server.Answer({.Status = 500});
    CancellationSource cancelling;
    sending = Get(client, cancelling.Token());
    // The first attempt has failed by now, so the cancellation falls into the wait of one second.
    Workers::WaitUntilQuiet();
    cancelling.Cancel();
    EXPECT_TRUE(Settle(sending).IsCancelled());
}

TEST_F(CorbelHttpTests, APollEndsWhenItsBodyIsWhole) {
    // The server announces no length, and leaves the connection open.
    int listener = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    ::bind(listener, reinterpret_cast<sockaddr*>(&address), size);
    ::listen(listener, 1);
    ::getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    auto clock = Make<SystemClock>();
    auto delays = Make<Delays>();
    auto transport = Make<HttpTransport>(clock, delays);
    auto client = Make<CorbelHttpClient>(_loggers, Make<PlainHttpService>(transport), delays);
    auto polling = client->SendBufferAsync({.Url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port))},
                                           [](const std::string& body) { return body == "one\0two\0"s; }, {});
    int connection = ::accept(listener, nullptr, nullptr);
    // Each pause of 70 ms is longer than the 50 ms of silence that end a whole body. After "one\0"
    // the body isn't whole, so the client must go on waiting for "two\0"; only then may silence
    // end the poll. The s suffix keeps the zero bytes, at which a plain literal would be cut.
    for (auto piece : {"HTTP/1.1 200 OK\r\nServer: a\r\n\r\none\0"s, "two\0"s}) {
        std::this_thread::sleep_for(std::chrono::milliseconds(70));
        EXPECT_EQ(::write(connection, piece.data(), piece.size()), piece.size());
    }
    EXPECT_EQ(Join(polling).Value().Content, "one\0two\0"s);
    transport->Dispose();
    ::close(connection);
    ::close(listener);
}

TEST_F(CorbelHttpTests, SessionsAreAskedForAndProlonged) {
    auto service = Make<CorbelAuthService>(_loggers, Client());
    auto settings = ConnectionSettings(_server.Address("/messages/?a=b"));
    settings.AccessToken = "token";
    settings.ClientInfo = {{"runtime", "r"}, {"browser", std::nullopt}};
    _server.Answer({.Body = R"({"socketSession": "s 1", "transports": [{"type": "websocket"},
                            {"type": "long-polling", "parameters": {"getPollingTimeoutMs": 9000}}]})"});
    auto session = Settle(service->Authorize(settings, {})).Value();
    EXPECT_EQ(session.SessionId, "s 1");
    EXPECT_EQ(session.Transports.at(1).type, "long-polling");
    auto call = _server.TakeCalls().at(0);
    EXPECT_EQ(call->Path + "?a=" + call->QueryValue("a").value_or(""), "/messages/auth?a=b");
    EXPECT_EQ(call->Body, R"({"client":{"runtime":"r","browser":null},"extraParams":{},"accessToken":"token"})");

    settings.SessionId = "s&1";
    _server.Answer({.Body = R"({"socketSession": "s", "transports": []})"});
    Settle(service->Authorize(settings, {})).Rethrow();
    call = _server.TakeCalls().at(0);
    // With a session id, the address's own query gives way to socket_session, and the token isn't
    // sent. The '&' comes back whole only if it was escaped on the way.
    EXPECT_EQ(call->Query.size(), 1);
    EXPECT_EQ(call->QueryValue("socket_session"), "s&1");
    EXPECT_THAT(call->Body, Not(HasSubstr("accessToken")));

    const std::pair<std::string, std::string> refused[] = {
        {R"({"transports": []})", "Field 'socketSession' is null"},
        {R"({"socketSession": " ", "transports": []})", "Field 'socketSession' is blank"},
        {R"({"socketSession": "s"})", "Field 'transports' is null"},
        {R"({"socketSession": "s", "transports": [], "tenantId": "t"})", "TenantId"},
        {"", "Empty content received"},
    };
    for (const auto& [body, reason] : refused) {
        _server.Answer({.Body = body});
        EXPECT_THAT(Describe(Settle(service->ProlongSession(settings, "s", {})).Error()),
                    AllOf(HasSubstr("Exception on 'Session prolonging'"), HasSubstr(reason)));
    }
}

TEST(LongPollingFrame, IsReadWhereItIsWhole) {
    auto text = [](std::string_view body) {
        std::string frames;
        for (const auto& frame : LongPollingFrame::ReadAll(body)) {
            frames += (frame.Kind == LongPollingFrame::Type::Close ? "close:" : "") + frame.Payload + ",";
        }
        return frames + (LongPollingFrame::IsWhole(body) ? "whole" : "part");
    };
    auto one = LongPollingFrame{.Payload = "AB"}.Write();
    EXPECT_EQ(one, "\0\0\0\1\0\0\0\2AB"s);
    EXPECT_EQ(text(""), "whole");
    // Type 7 is unknown and is skipped together with its one byte "x"; type 0 closes, with "end"
    // as its payload.
    EXPECT_EQ(text(one + "\0\0\0\7\0\0\0\1x"s + one + "\0\0\0\0\0\0\0\3end"s), "AB,AB,close:end,whole");
    // Nine bytes hold the header of eight and one of the two bytes it announces; the next case has
    // a header one byte short. Both leave the frame before them readable.
    EXPECT_EQ(text(one + one.substr(0, 9)), "AB,part");
    EXPECT_EQ(text(one + "1234567"), "AB,part");
    // A length of 0xFF000000 is an error at once, not a frame still to be completed.
    EXPECT_THROW(LongPollingFrame::ReadAll("\0\0\0\1\xFF\0\0\0"s), IoError);
}

class LongPollingTests : public CorbelHttpTests {
protected:
    Ref<IStream<std::string>> Open() {
        auto timeouts = Make<TimeoutExecutor>(_loggers, _server.Clock);
        // This client has no time limit or repeats of its own, so those seen in these tests come
        // from the transport.
        auto factory = Make<LongPollingTransportStreamFactory>(_loggers, _context, Client(), timeouts);
        OfferedTransport offer{.type = "long-polling"};
        offer.parameters["getPollingTimeoutMs"] = "5000";
        auto stream = factory->CreateTransportStream({.Uri = Uri::Parse(_server.Address("/p?s=1")), .Offer = offer});
        Settle(stream->Start({})).Rethrow();
        return stream;
    }
    void Dispose(const Ref<IStream<std::string>>& stream) { Settle(stream->DisposeAsync()).Rethrow(); }
    // Lists the calls made since it was last asked: polls by their rid, and writes, which have
    // none, by their body.
    std::string Rids() {
        std::string rids;
        for (const auto& call : _server.TakeCalls()) {
            rids += call->QueryValue("rid").value_or(call->Body) + ",";
        }
        return rids;
    }

    // Shared by the streams of one test, as the numbering of polls goes on in it when a stream is
    // opened anew.
    Ref<LongPollingContext> _context = std::make_shared<LongPollingContext>();
};

TEST_F(LongPollingTests, MessagesComeWithNumberedPolls) {
    auto stream = Open();
    auto frame = [](const std::string& text) { return LongPollingFrame{.Payload = text}.Write(); };
    _server.Answer({.Body = frame("one") + frame("two")});
    _server.Answer({.Body = ""});
    (void)_server.AnswerLater();
    _server.Answer({.Body = frame("three")});
    EXPECT_EQ(Settle(stream->ReadAsync({})).Value(), "one");
    EXPECT_EQ(Settle(stream->ReadAsync({})).Value(), "two");
    auto third = stream->ReadAsync({});
    // Poll 2 gets no answer, is given up after the 5000 ms of the offer and is repeated under the
    // same number. The empty answer to poll 1 led to a new number instead, hence "0,1,2,2,".
    Pass(5);
    EXPECT_EQ(Settle(third).Value(), "three");
    EXPECT_EQ(Rids(), "0,1,2,2,");

    _server.Answer({});
    Settle(stream->WriteAsync("AB", {})).Rethrow();
    EXPECT_EQ(Rids(), "\0\0\0\1\0\0\0\2AB,"s);

    // The polls of the next connection are numbered on from those of this one.
    _server.Answer({.Body = "\0\0\0\0\0\0\0\3end"s + frame("late")});
    EXPECT_THAT(Describe(Settle(stream->ReadAsync({})).Error()), HasSubstr("closed by a server"));
    EXPECT_THAT(Describe(Settle(stream->WriteAsync("a", {})).Error()), HasSubstr("closed by a server"));
    Dispose(stream);
    stream = Open();
    _server.Answer({.Status = 404});
    EXPECT_TRUE(IsNotRetryableException(Settle(stream->ReadAsync({})).Error()));
    // Poll 3 got the close frame and poll 4 the 404, which isn't repeated. The write to the closed
    // stream sent nothing, or its body would stand here too.
    EXPECT_EQ(Rids(), "3,4,");
    Dispose(stream);

    stream = Open();
    for (int i = 0; i < 3; i++) {
        (void)_server.AnswerLater();
    }
    auto silent = stream->ReadAsync({});
    // Three polls run out one after the other, five seconds each, before the stream gives up.
    for (int i = 0; i < 3; i++) {
        Pass(5);
    }
    EXPECT_THAT(Describe(Settle(silent).Error()), HasSubstr("All 3 retry attempts have been timed out"));
    Dispose(stream);
}

}  // namespace Corbel::V6

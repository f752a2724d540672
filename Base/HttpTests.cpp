/*
 * Runs a server and a client in one process over loopback and checks what each makes of the
 * other's messages. A test starts an exchange, lets the workers come to rest and then reads the
 * finished task. Delays and time limits follow a stepped clock, so they pass only when a test
 * advances it. The shared handler picks its answer by path and records each call, and a one-shot
 * socket server stands in where the exact bytes matter or the answer has to be broken.
 */
#include "Base/Http.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <sys/socket.h>
#include <unistd.h>

#include "Base/HttpServer.h"
#include "Base/SteppedClock.h"
#include "Base/SystemClock.h"

namespace Base {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

// Answers one connection with a fixed text, whatever is asked, and closes it.
class RawServer {
public:
    explicit RawServer(std::string answer) : _socket(::socket(AF_INET, SOCK_STREAM, 0)) {
        // The port stays 0, so bind() takes a free one, and getsockname() writes it back for
        // Address.
        sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof(address);
        ::bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
        ::listen(_socket, 1);
        ::getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        Address = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
        // The socket listens before the thread starts, so a client that connects before accept()
        // runs is queued and not refused.
        _thread = std::thread([this, answer = std::move(answer)] {
            auto connection = ::accept(_socket, nullptr, nullptr);
            char buffer[4096];
            // The header may arrive in several reads, so the search for its closing blank line
            // runs over all text gathered so far. A request body is not waited for.
            while (Request.find("\r\n\r\n") == std::string::npos) {
                Request.append(buffer, ::read(connection, buffer, sizeof(buffer)));
            }
            EXPECT_EQ(::write(connection, answer.data(), answer.size()), answer.size());
            ::close(connection);
        });
    }
    ~RawServer() {
        // Waits until the answer is written. A test has to connect once to each RawServer, or
        // accept() and this join would not return.
        _thread.join();
        ::close(_socket);
    }

    std::string Address;
    // Filled by the thread and no longer changed once the answer goes out, so a test may read it
    // after it got a reply.
    std::string Request;

private:
    int _socket;
    std::thread _thread;
};

// A server and a client in one process. Their clock stands still unless a test moves it.
class HttpTests : public testing::Test {
protected:
    // Started here and not where _server is initialised, so that _calls and its mutex, which are
    // declared later, exist before the first call arrives.
    HttpTests() { _server->Start(); }
    ~HttpTests() override {
        // Some tests have stopped the server or disposed of the transport already, so both calls
        // must bear being repeated.
        _server->Stop();
        _transport->Dispose();
        Workers::WaitUntilQuiet();
        _transport = nullptr;
        _server = nullptr;
        // Counted last: a coroutine may live on until both sides have stopped, the workers are
        // quiet and the fixture has let go of its references.
        EXPECT_EQ(LiveCoroutines(), 0);
    }

    static Task<HttpAnswer> Handle(HttpTests* test, Ref<HttpCall> call) {
        {
            // Calls are handled concurrently on the workers. The block ends the lock before the
            // first co_await, since a coroutine may go on in another thread than the one that took
            // the mutex.
            std::lock_guard lock(test->_callsMutex);
            test->_calls.push_back(call);
        }
        if (call->Path == "/echo") {
            co_return HttpAnswer{.Headers = {{"X-Method", call->Method}}, .Body = call->Body};
        }
        if (call->Path == "/redirect") {
            co_return HttpAnswer{.Status = std::stoi(*call->QueryValue("status")),
                                 .Headers = {{"Location", *call->QueryValue("to")}},
                                 .Body = "moved"};
        }
        if (call->Path == "/late") {
            // Without the hold, the client's wait would count as open work, and WaitUntilQuiet()
            // could not return while the answer is held back.
            auto hold = call->Hold();
            // Ends after 5 seconds of the stepped clock, or early when the server stops and
            // cancels the token.
            co_await test->_clock->Delay(Seconds(5), call->Token);
            if (auto to = call->QueryValue("to")) {
                co_return HttpAnswer{.Status = 302, .Headers = {{"Location", *to}}};
            }
            co_return HttpAnswer{.Body = call->QueryValue("large") ? std::string(3 << 20, 'x') : "late"};
        }
        if (call->Path == "/large") {
            co_return HttpAnswer{.Body = std::string(3 << 20, 'x')};
        }
        if (call->Path == "/packed") {
            // The length is passed because the bytes contain zeros; a string built from the
            // pointer alone would end at the first one.
            co_return HttpAnswer{.Headers = {{"Content-Encoding", "gzip"}},
                                 .Body = std::string("\037\213\010\000\000\000\000\000\002\003\053\110\114\316\116\115"
                                                     "\121\050\030\014\024\000\151\256\305\174\214\000\000\000",
                                                     30)};
        }
        if (call->Path == "/failing") {
            throw IoError("disk");
        }
        co_return HttpAnswer{.Status = 404, .Body = "nothing here"};
    }

    std::string Address(std::string path = "") { return "http://127.0.0.1:" + std::to_string(_server->Port()) + path; }

    // Starts the exchange, lets everything run until no work is open, and takes the result. An
    // exchange that failed throws its error from here, which the EXPECT_THROW checks rely on.
    Ref<HttpReply> Send(HttpRequest request) {
        auto sending = _transport->Send(std::move(request));
        Workers::WaitUntilQuiet();
        return Result(sending);
    }
    Ref<HttpReply> Get(std::string path) { return Send({.Url = Address(std::move(path))}); }
    static std::string Text(const Ref<HttpReply>& reply) {
        auto reading = reply->ReadText();
        Workers::WaitUntilQuiet();
        return Result(reading);
    }
    template <class T>
    static T Result(const Task<T>& task) {
        // Once the workers are quiet, a task that is still unfinished would need the clock or
        // another call to move on, so this throws where waiting would hang the test.
        if (!task.IsFinished()) {
            throw TimeoutError("Nothing is open, and the task is not finished.");
        }
        return Outcome<T>(task.State()).Value();
    }

    Ref<SteppedClock> _clock = Make<SteppedClock>(UtcTime());
    std::vector<std::string> _errors;
    // A plain lambda that calls the coroutine. Were it a coroutine itself, its capture would stay
    // in the lambda object and not move into the frame.
    HttpHandler _handler = [this](Ref<HttpCall> call) { return Handle(this, std::move(call)); };
    // Takes bodies up to 1 MiB, while the client below takes 4 MiB. So the 3 MiB answer of
    // "/large" passes, and a request of 2 MiB is refused. The handler is declared first because it
    // is copied here.
    Ref<HttpServer> _server = Make<HttpServer>(
        _handler, HttpServerOptions{.MaxBodySize = 1 << 20,
                                    .OnError = [this](auto& error) { _errors.push_back(Describe(error)); }});
    Ref<HttpTransport> _transport = Make<HttpTransport>(_clock, _clock, HttpOptions{.MaxBodySize = 4 << 20});
    std::mutex _callsMutex;
    std::vector<Ref<HttpCall>> _calls;
};

TEST_F(HttpTests, AnyStatusIsAReply) {
    HttpRequest request{.Method = "PUT",
                        .Url = Address("/echo?name=Ada%20L&x=1"),
                        .Headers = {{"X-Two", "2"}, {"x-one", "1"}},
                        .Body = HttpBody{"some text", "text/plain"}};
    auto reply = Send(request);
    EXPECT_EQ(reply->Status(), 200);
    EXPECT_EQ(reply->Headers().Get("x-method"), "PUT");
    EXPECT_EQ(Text(reply), "some text");
    EXPECT_THROW(Text(reply), InvalidOperationError);  // read once
    // The handler sees the query decoded: "%20" has become a space.
    EXPECT_EQ(_calls[0]->QueryValue("name"), "Ada L");
    EXPECT_EQ(_calls[0]->Headers.Get("Content-Type"), "text/plain");
    EXPECT_EQ(Text(Send(request)), "some text");  // may be sent again

    EXPECT_EQ(Text(Get("/missing")), "nothing here");
    // The exception of the handler becomes a status for the client, and its text goes to OnError
    // alone.
    EXPECT_EQ(Get("/failing")->Status(), 500);
    EXPECT_THAT(_errors, ElementsAre("IOException : disk"));
    EXPECT_EQ(Text(Get("/packed")).substr(0, 14), "packed packed ");
    auto head = Send({.Method = "HEAD", .Url = Address("/echo")});
    EXPECT_EQ(Text(head), "");
}

TEST_F(HttpTests, HeadersGoOutAsWritten) {
    RawServer server("HTTP/1.1 204 No Content\r\n\r\n");
    HttpRequest request{
        .Method = "POST", .Url = server.Address + "/a", .Headers = {{"x-B", "1"}, {"Empty", ""}, {"A", "2"}}};
    EXPECT_EQ(Send(request)->Status(), 204);
    EXPECT_THAT(server.Request, StartsWith("POST /a HTTP/1.1\r\n"));
    // Names keep their case and the order of the request, and an empty value leaves no space
    // behind the colon.
    EXPECT_THAT(server.Request, HasSubstr("x-B: 1\r\nEmpty:\r\nA: 2\r\n"));
    EXPECT_THAT(server.Request, testing::Not(HasSubstr("Content-Type")));
}

TEST(HttpBodyTests, AFormHoldsFieldsAndFiles) {
    const auto body =
        HttpBody::Multipart({{"description", "{}", "application/json", ""}, {"a\"b\n", "PK\r\n", "", "card.zip"}});
    // The boundary isn't known beforehand, so it is taken from the content type and put into the
    // expected text.
    const auto boundary = body.ContentType.substr(body.ContentType.find('=') + 1);
    EXPECT_EQ(body.ContentType, "multipart/form-data; boundary=" + boundary);
    // The quote and the line break in the second name become "%22" and "%0A", as they would
    // otherwise end the quoted name or the line. An empty type or file name leaves its part out.
    // The file's own "\r\n" stays, followed by the one that belongs to the next boundary.
    EXPECT_EQ(body.Content, "--" + boundary +
                                "\r\nContent-Disposition: form-data; name=\"description\"\r\n"
                                "Content-Type: application/json\r\n\r\n{}\r\n--" +
                                boundary +
                                "\r\nContent-Disposition: form-data; name=\"a%22b%0A\"; filename=\"card.zip\""
                                "\r\n\r\nPK\r\n\r\n--" +
                                boundary + "--\r\n");
}

// A line break in a header, a content type or a method would add lines to the request that nobody
// asked for. The last two addresses have a scheme that isn't HTTP, or no host at all.
TEST_F(HttpTests, WhatCannotBeSentAsItIsIsRefused) {
    for (const auto& request : std::vector<HttpRequest>{
             {.Url = Address(), .Headers = {{"A", "1\r\nB: 2"}}},
             {.Url = Address(), .Headers = {{"A: 1\nB", "2"}}},
             {.Url = Address(), .Body = HttpBody{"", "text/plain\r\nB: 2"}},
             {.Method = "GET / HTTP/1.1\r\nB: 2\r\n", .Url = Address()},
             {.Url = "file:///etc/passwd"},
             {.Url = "/path"},
         }) {
        EXPECT_THROW(Send(request), ArgumentError) << request.Method << request.Url;
    }
    // The first four requests name the running server, so the empty list shows that they were
    // refused before the handler saw anything.
    EXPECT_TRUE(_calls.empty());
}

TEST_F(HttpTests, PagesOfOthersAreRefused) {
    const auto port = ":" + std::to_string(_server->Port());
    for (const auto& [headers, status] : std::vector<std::pair<HeaderMap, int>>{
             {{{"Origin", "http://127.0.0.1" + port}}, 200},
             {{{"Origin", "http://LOCALHOST" + port}, {"Host", "localhost" + port}}, 200},
             {{{"Host", "[::1]" + port}}, 200},
             {{{"Origin", "http://page.example"}}, 403},
             {{{"Origin", "http://127.0.0.1:1"}}, 403},
             {{{"Origin", "null"}}, 403},
             // The owner of the page has let its host name lead to this machine.
             {{{"Origin", "http://page.example" + port}, {"Host", "page.example" + port}}, 403},
             {{{"Host", "page.example" + port}}, 403},
             // Requests for pictures carry no "Origin".
             {{{"Sec-Fetch-Site", "same-origin"}}, 200},
             {{{"Sec-Fetch-Site", "none"}}, 200},
             {{{"sec-fetch-site", "cross-site"}}, 403},
             {{{"Sec-Fetch-Site", "cross-site"}, {"Connection", "Upgrade"}, {"Upgrade", "websocket"}}, 403},
         }) {
        EXPECT_EQ(Send({.Method = "POST", .Url = Address("/echo"), .Headers = headers})->Status(), status)
            << headers.Get("Origin").value_or("") << " " << headers.Get("Host").value_or("")
            << headers.Get("Sec-Fetch-Site").value_or("");
    }
    // Five of the cases expect 200, and only those reached the handler. This has to be checked
    // before the next server starts, because that one records its calls in the same list.
    EXPECT_EQ(_calls.size(), 5u);

    // A server that listens on all addresses may be called by any host name, but not by foreign pages.
    auto open = Make<HttpServer>(_handler, HttpServerOptions{.Address = "0.0.0.0"});
    open->Start();
    const auto url = "http://127.0.0.1:" + std::to_string(open->Port()) + "/echo";
    EXPECT_EQ(Send({.Url = url, .Headers = {{"Host", "phone.example"}}})->Status(), 200);
    EXPECT_EQ(Send({.Url = url, .Headers = {{"Origin", "http://page.example"}}})->Status(), 403);
    open->Stop();
}

TEST_F(HttpTests, RedirectsAreFollowed) {
    struct Case {
        std::string Method;
        int Status;
        std::string Arrives;
        std::string Body;
    };
    // A POST turns into a GET without a body after 302 and 303. A PUT keeps method and body after
    // 302, and so does a POST after 307.
    for (const auto& [method, status, arrives, body] : std::vector<Case>{
             {"POST", 302, "GET", ""},
             {"POST", 303, "GET", ""},
             {"PUT", 302, "PUT", "text"},
             {"POST", 307, "POST", "text"},
         }) {
        // The target "echo" is relative, so from "/redirect" it leads to "/echo" on the same
        // server.
        auto reply = Send({.Method = method,
                           .Url = Address("/redirect?to=echo&status=" + std::to_string(status)),
                           .Headers = {{"Authorization", "secret"}},
                           .Body = HttpBody{"text"}});
        // "/echo" returns the method it was called with, so this is the method after the redirect.
        EXPECT_EQ(reply->Headers().Get("X-Method"), arrives) << method << status;
        EXPECT_EQ(Text(reply), body) << method << status;
        // The last recorded call is the one to "/echo". It went to the same host and port, so the
        // credentials went along.
        EXPECT_EQ(_calls.back()->Headers.Get("Authorization"), "secret");
    }
    // Another port counts as another host.
    auto other = Make<HttpServer>(_handler);
    other->Start();
    auto away = "/redirect?status=302&to=http://127.0.0.1:" + std::to_string(other->Port()) + "/echo";
    EXPECT_EQ(
        Send({.Url = Address(away), .Headers = {{"Authorization", "secret"}, {"sessionToken", "secret"}, {"X", "1"}}})
            ->Status(),
        200);
    // Both servers share the handler, so the last call is the one that arrived at the other
    // server. "Authorization" and "sessionToken" were left out on the way, while the harmless "X"
    // was kept.
    EXPECT_EQ(_calls.back()->Headers.Get("Authorization"), std::nullopt);
    EXPECT_EQ(_calls.back()->Headers.Get("sessionToken"), std::nullopt);
    EXPECT_EQ(_calls.back()->Headers.Get("X"), "1");
    other->Stop();

    // A redirect that the client won't follow is itself the reply, with its own status and body.
    EXPECT_EQ(Text(Get("/redirect?status=302&to=file:///etc/passwd")), "moved");
    // Decoded, the target is "redirect?status=302&to=http:". That first redirect is followed, and
    // the second one points to "http:", which names no host, so its 302 comes back as the reply.
    EXPECT_EQ(Get("/redirect?status=302&to=redirect%3Fstatus%3D302%26to%3Dhttp:")->Status(), 302);
}

TEST_F(HttpTests, ALimitCountsSilence) {
    // "/late" answers after 5 seconds. This request is redirected to "/late" again at 5, where the
    // next answer would come at 10, but its limit ends at 6.
    auto redirected = _transport->Send({.Url = Address("/late?to=late"), .TimeLimit = Seconds(6)});
    auto late = _transport->Send({.Url = Address("/late"), .TimeLimit = Seconds(6)});
    auto tooLate = _transport->Send({.Url = Address("/late"), .TimeLimit = Seconds(4)});
    _clock->Advance(Seconds(3.9));
    EXPECT_FALSE(tooLate.IsFinished());
    // 3.9 and 0.1 make 4 seconds, the limit of tooLate, a second before its answer is due.
    _clock->Advance(Seconds(0.1));
    EXPECT_THROW(Result(tooLate), NoResponseError);
    // The caller gets a NoResponseError as for other failures; that time ran out is found in its
    // root cause.
    EXPECT_NE(As<TimeoutError>(RootCause(tooLate.State()->Error())), nullptr);
    // Now 5 seconds have passed: the answer for late comes within its limit of 6.
    _clock->Advance(Seconds(1));
    Workers::WaitUntilQuiet();
    EXPECT_EQ(Text(Result(late)), "late");
    // A redirect isn't a reply yet, so the limit for the reply still runs.
    EXPECT_FALSE(redirected.IsFinished());
    _clock->Advance(Seconds(1));
    EXPECT_THROW(Result(redirected), NoResponseError);
}

TEST_F(HttpTests, CancellingEndsAtOnce) {
    CancellationSource source;
    auto sending = _transport->Send({.Url = Address("/late?large=")}, source.Token());
    Workers::WaitUntilQuiet();  // the server holds its answer back
    EXPECT_EQ(_calls.size(), 1u);
    source.Cancel();
    // Checked without waiting for the workers in between, so Cancel() itself has to end the task.
    EXPECT_EQ(sending.Status(), TaskStatus::Cancelled);
    // With a token that is cancelled already, the task is finished by the time Send() returns.
    EXPECT_EQ(_transport->Send({.Url = Address("/echo")}, source.Token()).Status(), TaskStatus::Cancelled);
    // The client is gone when the server answers.
    _clock->Advance(Seconds(5));
    Workers::WaitUntilQuiet();

    auto left = _transport->Send({.Url = Address("/late")});
    Workers::WaitUntilQuiet();
    // Disposing cancels what is still open, and what is sent afterwards ends as cancelled at once.
    _transport->Dispose();
    Workers::WaitUntilQuiet();
    EXPECT_EQ(left.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(_transport->Send({.Url = Address("/echo")}).Status(), TaskStatus::Cancelled);
    _server->Stop();
    // A client that leaves early is nothing the server reports to OnError.
    EXPECT_THAT(_errors, testing::IsEmpty());
}

TEST_F(HttpTests, BodiesComeInPiecesUpToALimit) {
    auto reply = Get("/large");
    std::size_t length = 0;
    while (true) {
        auto reading = reply->ReadSome();
        Workers::WaitUntilQuiet();
        auto piece = Result(reading);
        // An empty piece marks the end of the body.
        if (piece.empty()) {
            break;
        }
        length += piece.size();
    }
    EXPECT_EQ(length, 3u << 20);
    Get("/large");  // dropped unread

    // This client takes 1 MiB at most, and the body has 3 MiB. The check below accepts the error
    // from the exchange as well as from reading the text.
    auto small = Make<HttpTransport>(_clock, _clock, HttpOptions{.MaxBodySize = 1 << 20});
    auto sending = small->Send({.Url = Address("/large")});
    Workers::WaitUntilQuiet();
    EXPECT_THROW(Text(Result(sending)), NoResponseError);
}

TEST_F(HttpTests, AnAnswerThatBreaksOffIsNone) {
    // The first 22 of the 30 bytes that "/packed" sends, so the packed stream breaks off 8 bytes
    // before its end.
    const std::string packed("\037\213\010\000\000\000\000\000\002\003\053\110\114\316\116\115\121\050\030\014\024\000",
                             22);
    // The first answer promises 10 bytes and sends 4. The second gives no length, so only the
    // unfinished gzip stream shows that something is missing.
    for (const auto& answer : {std::string("HTTP/1.1 200 OK\r\nContent-Length: 10\r\n\r\nhalf"),
                               "HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Encoding: gzip\r\n\r\n" + packed}) {
        RawServer brokenBody(answer);
        // The header arrived whole, so there is a reply, and the error comes only when its body is
        // read.
        auto reply = Send({.Url = brokenBody.Address});
        EXPECT_THROW(Text(reply), NoResponseError);
    }
    std::string closed;
    // Nothing at all, a header that breaks off, and a whole header with neither a length nor
    // "Connection: close". The last one counts as no answer too, though its status arrived.
    for (const auto* answer : {"", "HTTP/1.1 200 OK\r\n", "HTTP/1.1 200 OK\r\n\r\n"}) {
        RawServer nothing(answer);
        EXPECT_THROW(Send({.Url = nothing.Address}), NoResponseError) << answer;
        closed = nothing.Address;
    }
    // The server of the last round is gone, so nobody listens at its address any more.
    EXPECT_THROW(Send({.Url = closed}), NoResponseError);
}

TEST_F(HttpTests, AProxyGetsTheWholeAddress) {
    RawServer proxy("HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nhi");
    auto transport = Make<HttpTransport>(_clock, _clock, HttpOptions{.Proxy = proxy.Address});
    auto sending = transport->Send({.Url = "http://game.example/a"});
    Workers::WaitUntilQuiet();
    EXPECT_EQ(Text(Result(sending)), "hi");
    // A proxy learns the target from the request line, which therefore holds the full address and
    // not just "/a".
    EXPECT_THAT(proxy.Request, StartsWith("GET http://game.example/a HTTP/1.1\r\n"));
}

TEST_F(HttpTests, TheServerRefusesWhatIsTooLarge) {
    // 2 MiB against the fixture's limit of 1 MiB.
    EXPECT_EQ(Send({.Method = "POST", .Url = Address("/echo"), .Body = HttpBody{std::string(2 << 20, 'x')}})->Status(),
              413);
    // 70 << 10 is 71680 bytes, above the default MaxHeaderSize of 65536.
    EXPECT_EQ(Send({.Url = Address("/echo"), .Headers = {{"X", std::string(70 << 10, 'x')}}})->Status(), 431);
    EXPECT_EQ(Get("/echo")->Status(), 200);
}

TEST_F(HttpTests, StoppingAnswersWhatIsOpen) {
    auto sending = _transport->Send({.Url = Address("/late")});
    // Lets the call reach the handler, so that Stop() finds it open.
    Workers::WaitUntilQuiet();
    _server->Stop();
    Workers::WaitUntilQuiet();
    EXPECT_EQ(Result(sending)->Status(), 503);
    // After Stop() nobody listens, so this fails to connect and gets no 503.
    EXPECT_THROW(Get("/echo"), NoResponseError);
    EXPECT_TRUE(_errors.empty());
}

TEST_F(HttpTests, WhoAsksAsTheServerStopsIsNoError) {
    for (int i = 0; i < 200; i++) {
        _server = Make<HttpServer>(
            _handler, HttpServerOptions{.OnError = [this](auto& error) { _errors.push_back(Describe(error)); }});
        _server->Start();
        Get("/echo");
        auto sending = _transport->Send({.Url = Address("/echo")});
        // The pause grows from 0 to 199 microseconds, so that Stop() meets the request at
        // different stages. How the request ends is left open; only the errors of the server
        // count.
        std::this_thread::sleep_for(std::chrono::microseconds(i));
        _server->Stop();
        Workers::WaitUntilQuiet();
    }
    EXPECT_THAT(_errors, testing::IsEmpty());
}

TEST_F(HttpTests, AProgramThatWasStartedMeanwhileKeepsNoPort) {
    const auto port = _server->Port();
    // Started while the server listens, and alive until the test ends. If the child had inherited
    // the listening socket, the port would still be taken when the new server starts on it.
    const std::unique_ptr<FILE, int (*)(FILE*)> browser(popen("cat", "w"), pclose);
    _server->Stop();
    _server = Make<HttpServer>(_handler, HttpServerOptions{.Port = port});
    _server->Start();
    EXPECT_EQ(Get("/echo")->Status(), 200);
}

TEST_F(HttpTests, OneAtATimeTellsWhenTheClientHasGone) {
    auto server = Make<HttpServer>(_handler, HttpServerOptions{.OneAtATime = true, .OnError = [](auto&) {}});
    server->Start();
    CancellationSource leaving;
    auto sending =
        _transport->Send({.Url = "http://127.0.0.1:" + std::to_string(server->Port()) + "/late"}, leaving.Token());
    // Waits by the real clock, up to a minute, because _clock stands still. The lock lasts for the
    // whole if statement but not for the sleep, so the handler can add its call in between.
    const auto comesTrue = [this](auto condition) {
        const auto limit = std::chrono::steady_clock::now() + std::chrono::minutes(1);
        while (std::chrono::steady_clock::now() < limit) {
            if (std::lock_guard lock(_callsMutex); !_calls.empty() && condition(*_calls[0])) {
                return true;
            }
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return false;
    };
    // The call has to be with the handler before the client leaves, or there would be no call to
    // mark as abandoned.
    EXPECT_TRUE(comesTrue([](HttpCall& call) { return !call.IsAbandoned(); }));
    leaving.Cancel();
    EXPECT_TRUE(comesTrue([](HttpCall& call) { return call.IsAbandoned(); }));
    server->Stop();
    Workers::WaitUntilQuiet();
}

TEST_F(HttpTests, OneAtATimeWaitsForTheCallBefore) {
    auto server = Make<HttpServer>(_handler, HttpServerOptions{.OneAtATime = true});
    server->Start();
    auto address = "http://127.0.0.1:" + std::to_string(server->Port()) + "/late";
    auto first = _transport->Send({.Url = address});
    Workers::WaitUntilQuiet();
    auto second = _transport->Send({.Url = address + "?second"});
    Workers::WaitUntilQuiet();
    // The first call still waits for the clock, so the second hasn't been given to the handler.
    EXPECT_EQ(_calls.size(), 1u);
    server->Stop();
    Workers::WaitUntilQuiet();
    EXPECT_EQ(Result(first)->Status(), 503);
    EXPECT_EQ(Result(second)->Status(), 503);
    // Stop() answered the second call without ever passing it to the handler.
    EXPECT_EQ(_calls.size(), 1u);
}

}  // namespace Base

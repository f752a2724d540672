#pragma once

#include <deque>

#include "Base/Http.h"
#include "Base/HttpServer.h"
#include "Base/SteppedClock.h"

namespace Base {

// An HTTP server with queued answers, and a client for it:
//
//     TestServer server;
//     server.Answer({.Status = 503});
//     server.Answer({.Body = R"({"userId":"7"})"});
//     auto login = Make<LoginApi>(server.Transport, server.Address())->LoginAsync();
//     EXPECT_EQ(Settle(login).Value().UserId, "7");
//     EXPECT_EQ(server.TakeCalls().at(1)->Path, "/login");
//
// In a test with a game, declare it after that and give it the game's clock. A request without an answer gets a 500 and
// fails the test.
class TestServer {
public:
    explicit TestServer(Ref<SteppedClock> clock = Make<SteppedClock>(UtcTime()));
    ~TestServer();
    TestServer(const TestServer&) = delete;
    TestServer& operator=(const TestServer&) = delete;

    // Returns the server's address, such as "http://127.0.0.1:40123", with the path behind it.
    std::string Address(std::string_view path = "") const;

    // Queues an answer for the next request. With a path, it is for the next request to that path, whatever else is
    // asked meanwhile.
    void Answer(HttpAnswer answer, std::string path = "");
    // The test completes the answer when it likes. Until then, frames and Settle() go on without it.
    Ref<CompletionSource<HttpAnswer>> AnswerLater(std::string path = "");

    // Returns the requests since the last call, in the order of arrival. Waits for requests that are on their way.
    std::vector<Ref<HttpCall>> TakeCalls();

    const Ref<SteppedClock> Clock;
    const Ref<HttpTransport> Transport;

private:
    struct Queued {
        std::string Path;
        Ref<CompletionSource<HttpAnswer>> Answer;
        bool IsLate;
    };
    std::optional<Queued> TakeAnswer(const Ref<HttpCall>& call);

    std::mutex _mutex;
    std::deque<Queued> _answers;
    std::vector<Ref<HttpCall>> _calls;
    Ref<HttpServer> _server;
};

}  // namespace Base

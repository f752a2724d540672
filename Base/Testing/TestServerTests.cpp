/*
 * Checks the queue of TestServer end to end, with real requests. Ask() puts status and body into
 * one string, so each expectation shows which queued answer a request got.
 */
#include "Base/Testing/TestServer.h"

#include <gtest/gtest.h>

#include "Base/Testing/Settle.h"

namespace Base {

static Task<std::string> Ask(Ref<HttpTransport> transport, std::string url) {
    auto reply = co_await transport->Send({.Url = std::move(url)});
    co_return std::to_string(reply->Status()) + co_await reply->ReadText();
}

TEST(TestServerTests, AnswersInOrderAndByPath) {
    TestServer server;
    auto late = server.AnswerLater("/slow");
    server.Answer({.Status = 503});
    server.Answer({.Body = " profile"}, "/me");
    server.Answer({.Body = " ok"});

    auto slow = Ask(server.Transport, server.Address("/slow"));
    // Waits first, so that the request has had its chance to finish and is held up only by its
    // answer.
    EXPECT_FALSE((Workers::WaitUntilQuiet(), slow.IsFinished()));
    EXPECT_EQ(Settle(Ask(server.Transport, server.Address("/login"))).Value(), "503");
    // The answer for "/me" is older but stays queued for its own path.
    EXPECT_EQ(Settle(Ask(server.Transport, server.Address("/login?again=1"))).Value(), "200 ok");
    EXPECT_EQ(Settle(Ask(server.Transport, server.Address("/me"))).Value(), "200 profile");
    late->TryComplete(HttpAnswer{.Status = 204});
    EXPECT_EQ(Settle(slow).Value(), "204");
    // Late answers don't change the order of arrival: "/slow" is call 0 and the first "/login" is
    // call 1.
    EXPECT_EQ(server.TakeCalls().at(2)->QueryValue("again"), "1");
}

}  // namespace Base

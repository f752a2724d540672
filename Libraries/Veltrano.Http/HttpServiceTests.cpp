/*
 * Checks the built service against a local test server whose clock the tests move by hand. Markers
 * on both sides of the retries append their names to one string, which shows the order of the
 * decorators and which of them see a repeated attempt. The published trace events show how many
 * attempts reached the transport and how they ended.
 */
#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Base/Testing/TestServer.h"
#include "Libraries/Veltrano.Http/HttpServiceBuilder.h"

namespace Veltrano::Http {

using Halcy::Beatwell::Abstractions::BeatwellManager::Instance;
using testing::ElementsAre;

namespace {

// Records its name at every call.
class Marker final : public Object, public IHttpService {
public:
    // Keeps a reference to the string, which must therefore outlive the service.
    Marker(std::string name, std::string& passed, Ref<IHttpService> inner)
        : _name(std::move(name)), _passed(passed), _inner(std::move(inner)) {}

    Task<HttpResponse> GetStringResponseAsync(HttpRequest request, CancellationToken token) override {
        _passed += _name;
        return _inner->GetStringResponseAsync(std::move(request), std::move(token));
    }
    Task<Ref<HttpReply>> SendRequestAsync(HttpRequest request, CancellationToken token) override {
        return _inner->SendRequestAsync(std::move(request), std::move(token));
    }
    void Dispose() override { _inner->Dispose(); }

private:
    std::string _name;
    std::string& _passed;
    Ref<IHttpService> _inner;
};

}  // namespace

class HttpServiceTests : public testing::Test {
protected:
    // Also runs after a test that has disposed the service itself, so a second Dispose() must do
    // no harm.
    ~HttpServiceTests() override { _service->Dispose(); }

    HttpServiceBuilder::Decorator Mark(std::string name) {
        return [this, name](Ref<IHttpService> inner) { return Make<Marker>(name, _passed, std::move(inner)); };
    }
    Task<HttpResponse> Get(const std::string& path, CancellationToken token = {}) {
        return _service->GetStringResponseAsync({.Url = _server.Address(path)}, std::move(token));
    }
    // The statuses that were traced since the last call, with 0 for a failure.
    std::vector<int> TakeTrace() {
        std::vector<int> statuses;
        const auto events = Instance().Events();
        // Begins at the old count and stores the new one. If 5 events were known and there are 6
        // now, only the one at index 5 is read.
        for (auto i = std::exchange(_traced, events.size()); i < events.size(); i++) {
            statuses.push_back(dynamic_cast<const HttpCallV2&>(*events[i]).StatusCode);
        }
        return statuses;
    }

    TestServer _server;
    std::string _passed;
    // Declared after the server and the string because it uses both. From the outside in, the
    // chain is c, the retries, b, a: "a" was added before "b" under the same number, so it is
    // nearer to the transport. A first attempt adds "cba", a repeated one only "ba".
    Ref<IHttpService> _service = HttpServiceBuilder(_server.Clock, _server.Clock)
                                     .Decorate(Mark("c"), HttpServiceBuilder::RetryOrder + 1)
                                     .Decorate(Mark("a"), HttpServiceBuilder::RetryOrder - 1)
                                     .Decorate(Mark("b"), HttpServiceBuilder::RetryOrder - 1)
                                     .RetryOnNetworkErrors()
                                     .Build();
    // The list of events is shared by all tests, so those that are already there are skipped.
    std::size_t _traced = Instance().Events().size();
};

TEST_F(HttpServiceTests, AnyStatusIsAResponseAndIsNotRepeated) {
    _server.Answer({.Status = 503, .Headers = {{"X-Reason", "tired"}}, .Body = "later"});
    const auto response = Settle(Get("/profile?token=secret")).Value();
    EXPECT_EQ(response.StatusCode, 503);
    EXPECT_EQ(response.Headers.Get("x-reason"), "tired");
    EXPECT_EQ(response.Content, "later");
    EXPECT_EQ(_passed, "cba");
    // A single event proves that the 503 wasn't sent again.
    EXPECT_THAT(TakeTrace(), ElementsAre(503));
    const auto events = Instance().Events();
    EXPECT_EQ(dynamic_cast<const HttpCallV2&>(*events.back()).Url, _server.Address("/profile"));
}

TEST_F(HttpServiceTests, WhatGetsNoResponseIsSentAgainAfterPausesThatDouble) {
    for (int i = 0; i < 3; i++) {
        _server.Answer({.IsCut = true});
    }
    _server.Answer({.Body = "here"});
    const auto response = Get("/");
    // The comma operator lets the workers finish the first attempt before the string is read. The
    // clock hasn't moved yet, so no repeat can have begun.
    EXPECT_EQ((Workers::WaitUntilQuiet(), _passed), "cba");
    _server.Clock->Advance(Seconds(0.1));
    EXPECT_EQ(_passed, "cbaba");
    _server.Clock->Advance(Seconds(0.2));
    EXPECT_EQ(_passed, "cbababa");
    _server.Clock->Advance(Seconds(0.4));
    EXPECT_EQ(Settle(response).Value().Content, "here");
    EXPECT_THAT(TakeTrace(), ElementsAre(0, 0, 0, 200));
}

TEST_F(HttpServiceTests, TheLastFailureLeaves) {
    // Four cut answers use up the first attempt and the default 3 repeats.
    for (int i = 0; i < 4; i++) {
        _server.Answer({.IsCut = true});
    }
    const auto response = Get("/");
    // Longer than all the pauses together, which are 0.1 + 0.2 + 0.4 = 0.7 seconds.
    _server.Clock->Advance(Seconds(10));
    EXPECT_THROW(Settle(response).Rethrow(), NoResponseError);
}

TEST_F(HttpServiceTests, DisposingEndsCallsAndPauses) {
    _server.Answer({.IsCut = true}, "/cut");
    _server.AnswerLater("/late");
    const auto pausing = Get("/cut");
    const auto waiting = Get("/late");
    // By now the first call has failed and is in its pause, which can't end by itself because the
    // clock stands still. The second still waits for its answer.
    Workers::WaitUntilQuiet();
    _service->Dispose();
    EXPECT_TRUE(Settle(pausing).IsCancelled());
    EXPECT_TRUE(Settle(waiting).IsCancelled());
    // A call that begins after the disposal is cancelled as well.
    EXPECT_TRUE(Settle(Get("/")).IsCancelled());
}

}  // namespace Veltrano::Http

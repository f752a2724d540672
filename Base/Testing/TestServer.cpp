/*
 * Runs a real HTTP server on this machine whose handler answers from a queue. TakeAnswer() notes
 * each call and picks its answer under the mutex; a coroutine then waits for that answer or for
 * the call's cancellation. Answer() queues a source that is complete already, AnswerLater() one
 * that the test completes.
 */
#include "Base/Testing/TestServer.h"

#include <gtest/gtest.h>

namespace Base {

TestServer::TestServer(Ref<SteppedClock> clock)
    : Clock(std::move(clock)), Transport(Make<HttpTransport>(Clock, Clock)) {
    _server = Make<HttpServer>([this](Ref<HttpCall> call) {
        auto queued = TakeAnswer(call);
        if (!queued) {
            ADD_FAILURE() << "The test has no answer for " << call->Method << " " << call->Path;
            return ReadyTask(HttpAnswer{.Status = 500});
        }
        // The coroutine gets its state as parameters, which live in its frame. Captures would die
        // with the lambda at the end of this statement.
        return [](Queued answer, Ref<HttpCall> open) -> Task<HttpAnswer> {
            // Only a late answer takes a hold, and the frame keeps it until the wait is over.
            const auto hold = answer.IsLate ? open->Hold() : Subscription();
            co_return co_await CancelledBy(answer.Answer, open->Token);
        }(std::move(*queued), std::move(call));
    });
    _server->Start();
}

TestServer::~TestServer() {
    // The handler uses this object, so the client and the server end and the workers finish before
    // any member goes.
    Transport->Dispose();
    _server->Stop();
    Workers::WaitUntilQuiet();
}

std::string TestServer::Address(std::string_view path) const {
    return "http://127.0.0.1:" + std::to_string(_server->Port()) + std::string(path);
}

void TestServer::Answer(HttpAnswer answer, std::string path) {
    auto source = std::make_shared<CompletionSource<HttpAnswer>>();
    source->TryComplete(std::move(answer));
    const std::lock_guard lock(_mutex);
    _answers.push_back({std::move(path), std::move(source), false});
}

Ref<CompletionSource<HttpAnswer>> TestServer::AnswerLater(std::string path) {
    auto source = std::make_shared<CompletionSource<HttpAnswer>>();
    const std::lock_guard lock(_mutex);
    _answers.push_back({std::move(path), source, true});
    return source;
}

std::vector<Ref<HttpCall>> TestServer::TakeCalls() {
    // Waits before locking: handlers on their way need the mutex in TakeAnswer().
    Workers::WaitUntilQuiet();
    const std::lock_guard lock(_mutex);
    return std::exchange(_calls, {});
}

std::optional<TestServer::Queued> TestServer::TakeAnswer(const Ref<HttpCall>& call) {
    const std::lock_guard lock(_mutex);
    _calls.push_back(call);
    // An answer for this very path goes before one without a path, even if that was queued
    // earlier.
    auto found = std::ranges::find(_answers, call->Path, &Queued::Path);
    if (found == _answers.end()) {
        found = std::ranges::find(_answers, "", &Queued::Path);
    }
    if (found == _answers.end()) {
        return std::nullopt;
    }
    auto queued = std::move(*found);
    _answers.erase(found);
    return queued;
}

}  // namespace Base

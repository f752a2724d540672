/*
 * Builds the answers that handlers give and brings handlers to the main thread. Results and errors
 * become JSON here, so clients find "code" and "message" in the same place for both.
 */
#include "TestAutomation/Route.h"

#include "Base/Text.h"
#include "Engine/Console.h"
#include "TestAutomation/Errors.h"

namespace TestAutomation {

using Engine::Console;

HttpAnswer TextAnswer(std::string text, int status) {
    return {.Status = status, .Headers = {}, .Body = std::move(text)};
}

HttpAnswer JsonAnswer(const JsonValue& value, int status) {
    return {.Status = status, .Headers = {{"Content-Type", "application/json"}}, .Body = Json::Write(value)};
}

HttpAnswer OkAnswer() {
    return JsonAnswer({{"code", 0}, {"message", "OK"}});
}

HttpAnswer ErrorAnswer(const std::exception_ptr& error) {
    // Only a TestAutomationException has a code of its own, such as 521; everything else is told
    // as -1.
    const auto* known = As<TestAutomationException>(error);
    return JsonAnswer({{"code", known ? known->ErrorCode() : -1}, {"message", Describe(error)}}, 500);
}

static Task<HttpAnswer> AnswerOnMain(RouteHandler handler, Ref<HttpCall> call) {
    // Taken before the switch of threads and kept in this frame until the handler has finished,
    // also if it throws.
    auto hold = call->Hold();
    co_await MainThread();
    co_return co_await handler(call);
}

RouteHandler OnMain(RouteHandler handler) {
    // Hands over a copy of the handler, so the coroutine doesn't depend on this lambda while it is
    // suspended.
    return [handler = std::move(handler)](Ref<HttpCall> call) { return AnswerOnMain(handler, std::move(call)); };
}

std::string ReadBody(const HttpCall& call) {
    Console::Info(Text::Upper(call.Path) + " request body: " + call.Body);
    return call.Body;
}

}  // namespace TestAutomation

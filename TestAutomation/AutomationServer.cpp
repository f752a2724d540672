/*
 * Runs an HTTP server in the game through which test tools call registered handlers. The
 * constructor puts the routes into a map by method and path, which isn't changed afterwards.
 * AnswerAsync looks up the handler, waits for it, turns an error into an answer, logs the start of
 * the body and packs it in a form that the client accepts.
 */
#include "TestAutomation/AutomationServer.h"

#include "Base/Compression.h"
#include "Base/Text.h"
#include "Engine/Console.h"
#include "Engine/Host/Device.h"

namespace TestAutomation {

using Engine::Console;

std::filesystem::path AutomationSettings::EditorLogsPath() const {
    return LogsPath.empty() ? Engine::Device().DataFolder() / "Logs" : LogsPath;
}

// Upper case on both sides makes "get /Status" and "GET /status" the same route.
static std::pair<std::string, std::string> KeyOf(std::string_view method, std::string_view path) {
    return {Text::Upper(method), Text::Upper(path)};
}

static HttpAnswer NotFound(const HttpCall& call) {
    std::string arguments;
    for (const auto& [name, value] : call.Query) {
        arguments += (arguments.empty() ? "" : ", ") + name + "=" + value;
    }
    auto [method, path] = KeyOf(call.Method, call.Path);
    // The path comes before the method: GET /a with x=1 and y=2 is reported as '/A:GET (arguments:
    // x=1, y=2)'.
    return JsonAnswer(
        JsonValue(Text::Format("HttpCommand Path Not found '{0}:{1} (arguments: {2})'", path, method, arguments)), 404);
}

static void Pack(const HttpCall& call, HttpAnswer& answer) {
    auto accepted = call.Headers.Get("Accept-Encoding").value_or("");
    // gzip wins if the client names both; with neither, the body is sent as it is.
    if (accepted.find("gzip") != std::string::npos) {
        answer.Body = Compression::Gzip(answer.Body);
        answer.Headers.Set("Content-Encoding", "gzip");
    } else if (accepted.find("deflate") != std::string::npos) {
        answer.Body = Compression::Deflate(answer.Body);
        answer.Headers.Set("Content-Encoding", "deflate");
    }
}

AutomationServer::AutomationServer(const AutomationSettings& settings, const Routes& routes) {
    auto handlers = std::make_shared<Handlers>();
    for (const auto& route : routes) {
        // Two routes that differ just in upper and lower case count as duplicates and make the
        // constructor throw.
        if (!handlers->try_emplace(KeyOf(route.Method, route.Path), route.Handler).second) {
            throw InvalidOperationError(
                Text::Format("{0}:{1} is already registered", Text::Upper(route.Method), Text::Upper(route.Path)));
        }
    }
    // The lambda shares the map and doesn't capture this, so an answer under way doesn't depend on
    // the AutomationServer object.
    _server = Make<HttpServer>(
        [handlers = Ref<const Handlers>(handlers)](Ref<HttpCall> call) { return AnswerAsync(handlers, call); },
        HttpServerOptions{
            .Address = settings.Address,
            .Port = settings.Port,
            .OneAtATime = true,
            // A client that goes away or sends garbage is no fault of the game.
            .OnError = [](const std::exception_ptr& error) { Console::Warning("[TestAutomation] " + Describe(error)); },
        });
}

void AutomationServer::Start() {
    _server->Start();
    Console::Info("[TestAutomation] Listens on port " + std::to_string(Port()));
}

Task<HttpAnswer> AutomationServer::AnswerAsync(Ref<const Handlers> handlers, Ref<HttpCall> call) {
    auto found = handlers->find(KeyOf(call->Method, call->Path));
    if (found == handlers->end()) {
        co_return NotFound(*call);
    }
    // Settled turns a failure of the handler's task into an outcome, so the client gets an
    // ErrorAnswer and the exception doesn't leave this coroutine.
    auto outcome = co_await Settled(found->second(call));
    if (outcome.IsFailed()) {
        Console::Warning("[TestAutomation] " + call->Method + " " + call->Path + ": " + Describe(outcome.Error()));
    }
    auto answer = outcome.IsCompleted() ? outcome.Value() : ErrorAnswer(outcome.Error());
    // Logged before Pack, which may replace the text with compressed bytes.
    Console::Info("Sent response: " + Text::Utf16Prefix(answer.Body, 100));
    Pack(*call, answer);
    co_return answer;
}

}  // namespace TestAutomation

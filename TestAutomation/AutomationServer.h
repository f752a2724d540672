#pragma once

#include <map>

#include "TestAutomation/AutomationSettings.h"
#include "TestAutomation/Route.h"

namespace TestAutomation {

// Lets a program outside play the game over HTTP: one request after the other. It outlives the game that it drives.
// Answers are compressed for clients that accept that. A request that fails is answered with {"code", "message"}, and
// with a warning in the log.
class AutomationServer : public Object {
public:
    // Throws if two routes are the same.
    AutomationServer(const AutomationSettings& settings, const Routes& routes);

    // Throws an IoError when the port is taken.
    void Start();
    std::uint16_t Port() const { return _server->Port(); }
    void Dispose() override { _server->Stop(); }

private:
    using Handlers = std::map<std::pair<std::string, std::string>, RouteHandler>;
    static Task<HttpAnswer> AnswerAsync(Ref<const Handlers> handlers, Ref<HttpCall> call);

    Ref<HttpServer> _server;
};

}  // namespace TestAutomation

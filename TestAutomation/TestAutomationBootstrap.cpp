/*
 * Wires the automation server together: makes the services, joins the routes of all groups into
 * one list and starts the server with it.
 */
#include "TestAutomation/TestAutomationBootstrap.h"

#include "TestAutomation/Commands/CommandRoute.h"
#include "TestAutomation/Handlers/SessionRoutes.h"
#include "TestAutomation/Input/InputRoutes.h"
#include "TestAutomation/SDK/ElementRoutes.h"

namespace TestAutomation {

Ref<AutomationServer> StartAutomation(const AutomationSettings& settings, Ref<IMainScene> game,
                                      AutomationCommandSource commands) {
    auto marks = Make<VisualFxService>();
    auto session = Make<EndToEndSessionService>(settings.EditorLogsPath());
    Routes routes;
    // A braced list is evaluated from left to right, so the input routes get `game` before the
    // session routes take it by move. Both kinds of input share `marks`, and with it one canvas.
    for (auto& group : {ElementRoutes(Make<GestureSimulationService>(marks)),
                        InputRoutes(Make<InputSimulationService>(marks), game),
                        SessionRoutes(settings, session, std::move(game)),
                        {CommandRoute(std::move(commands))}}) {
        routes.insert(routes.end(), group.begin(), group.end());
    }
    auto server = Make<AutomationServer>(settings, routes);
    server->Start();
    return server;
}

}  // namespace TestAutomation

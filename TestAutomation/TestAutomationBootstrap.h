#pragma once

#include "TestAutomation/AutomationServer.h"
#include "TestAutomation/Commands/IAutomationCommand.h"
#include "TestAutomation/Services/IMainScene.h"

namespace TestAutomation {

// Starts the server with all its routes. Throws an IoError if the port is taken, as clients would then drive another
// game.
Ref<AutomationServer> StartAutomation(const AutomationSettings& settings, Ref<IMainScene> game,
                                      AutomationCommandSource commands);

}  // namespace TestAutomation

#pragma once

#include "TestAutomation/AutomationServer.h"
#include "TestAutomation/Commands/IAutomationCommand.h"
#include "TestAutomation/Services/IMainScene.h"

namespace TestAutomation {

// The server with all its routes. Throws an IoError when the port is taken: a client would drive whichever game has it.
Ref<AutomationServer> StartAutomation(const AutomationSettings& settings, Ref<IMainScene> game,
                                      AutomationCommandSource commands);

}  // namespace TestAutomation

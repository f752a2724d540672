#pragma once

#include "TestAutomation/Commands/IAutomationCommand.h"
#include "TestAutomation/Route.h"

namespace TestAutomation {

// POST /command?name=… with the parameters as JSON. Always answered with 200: the command's own status stands inside.
Route CommandRoute(AutomationCommandSource commands);

}  // namespace TestAutomation

#pragma once

#include "TestAutomation/Input/InputSimulationService.h"
#include "TestAutomation/Route.h"
#include "TestAutomation/Services/IMainScene.h"

namespace TestAutomation {

// Routes for presses and drags: on objects, given by XPath or by their names from the root down, or at any point. They
// are refused while no game runs.
Routes InputRoutes(Ref<InputSimulationService> input, Ref<IMainScene> game);

}  // namespace TestAutomation

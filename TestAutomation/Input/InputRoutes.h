#pragma once

#include "TestAutomation/Input/InputSimulationService.h"
#include "TestAutomation/Route.h"

namespace TestAutomation {

// Presses and drags, on objects by XPath or by the names from the root down, or anywhere.
Routes InputRoutes(Ref<InputSimulationService> input);

}  // namespace TestAutomation

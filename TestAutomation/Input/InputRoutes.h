#pragma once

#include "TestAutomation/Input/InputSimulationService.h"
#include "TestAutomation/Route.h"
#include "TestAutomation/Services/IMainScene.h"

namespace TestAutomation {

// Presses and drags, on objects by XPath or by the names from the root down, or anywhere. Without a game they are
// refused.
Routes InputRoutes(Ref<InputSimulationService> input, Ref<IMainScene> game);

}  // namespace TestAutomation

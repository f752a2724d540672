#pragma once

#include "TestAutomation/Route.h"
#include "TestAutomation/SDK/ElementTree.h"
#include "TestAutomation/SDK/GestureSimulationService.h"

namespace TestAutomation {

enum class SwipeDirection : std::uint8_t { Right, Left, Down, Up };

// Routes that list, click, swipe, drag and change elements, given by XPath.
Routes ElementRoutes(Ref<GestureSimulationService> gestures);

}  // namespace TestAutomation

#pragma once

#include "TestAutomation/Route.h"
#include "TestAutomation/SDK/ElementTree.h"
#include "TestAutomation/SDK/GestureSimulationService.h"

namespace TestAutomation {

enum class SwipeDirection : std::uint8_t { Right, Left, Down, Up };

// Elements by XPath: listed, clicked, swiped, dragged, changed.
Routes ElementRoutes(Ref<GestureSimulationService> gestures);

}  // namespace TestAutomation

#pragma once

#include "TestAutomation/AutomationSettings.h"
#include "TestAutomation/Route.h"
#include "TestAutomation/Services/EndToEndSessionService.h"
#include "TestAutomation/Services/IMainScene.h"

namespace TestAutomation {

// A sign of life, the speed of time, and sessions: the game is started for one, and ended with it.
Routes SessionRoutes(const AutomationSettings& settings, Ref<EndToEndSessionService> session, Ref<IMainScene> game);

}  // namespace TestAutomation

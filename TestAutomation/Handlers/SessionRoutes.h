#pragma once

#include "TestAutomation/AutomationSettings.h"
#include "TestAutomation/Route.h"
#include "TestAutomation/Services/EndToEndSessionService.h"
#include "TestAutomation/Services/IMainScene.h"

namespace TestAutomation {

// Routes for a sign of life, for the speed of time, and for sessions: a session starts the game, and its end ends the
// game.
Routes SessionRoutes(const AutomationSettings& settings, Ref<EndToEndSessionService> session, Ref<IMainScene> game);

}  // namespace TestAutomation

#pragma once

#include "TestAutomation/Commands/IAutomationCommand.h"

namespace Kavo::Cheats {

// Lets a command wait for a condition. False if that doesn't come true within so many seconds of real time. Ends as
// cancelled when the client that sent the command has gone.
Task<bool> ComesTrue(std::function<bool()> condition, double seconds, TestAutomation::CommandRequest request);

}  // namespace Kavo::Cheats

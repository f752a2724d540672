#pragma once

#include "TestAutomation/Commands/IAutomationCommand.h"

namespace Kavo::Cheats {

// For commands that wait: whether it came true in time, by the real clock. Ends as cancelled when the client has gone.
Task<bool> ComesTrue(std::function<bool()> condition, double seconds, TestAutomation::CommandRequest request);

}  // namespace Kavo::Cheats

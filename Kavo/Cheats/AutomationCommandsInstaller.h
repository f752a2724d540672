#pragma once

namespace Kavo::Cheats {

// Registers the commands that a program outside can give the game, beside looking and tapping. Install it last in the
// app scope, as the commands use all of its services; they are created when the first one is called.
struct AutomationCommandsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Cheats

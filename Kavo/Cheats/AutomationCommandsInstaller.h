#pragma once

namespace Kavo::Cheats {

// What a program outside can ask of the game beside looking and tapping. Last in the app scope, as the commands use all
// of its services; each is made when the first one is called.
struct AutomationCommandsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Cheats

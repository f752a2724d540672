#pragma once

namespace Kavo::Core {

// Sets up the log of the game, as the last registration of the root scope, so that whatever comes after it can log:
// Info and above go to the engine's console, to standard output and into the memory that support reports read.
struct LoggingInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

#pragma once

namespace Kavo::Core {

// Countdowns, waits for the server's clock, and the device's own clock as IClock.
struct TimerServiceInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

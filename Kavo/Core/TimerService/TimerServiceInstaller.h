#pragma once

namespace Kavo::Core {

// Countdowns, waits for the server's clock, and the device's own clock as IClock, with its waits as IDelays.
struct TimerServiceInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

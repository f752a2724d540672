#pragma once

namespace Kavo::Core {

// The servers' messages, and whether the player is online.
struct MessagingInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

#pragma once

namespace Kavo::Core {

// Registers what logs the player in and knows who he is. Needs the network and the user service.
struct LoginInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

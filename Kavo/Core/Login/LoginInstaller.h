#pragma once

namespace Kavo::Core {

// Who plays, and whether the back end knows it. Needs the network and the user service.
struct LoginInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

#pragma once

namespace Kavo::Core {

// The registry that tabs of the developers' panel enter. The panel itself comes only with DeveloperPanelInstaller.
struct CheatsInstaller {
    void Install(ContainerBuilder& builder);
};

// The panel, and what lets testers worsen the network and send the game to the background. Install it after all
// features.
struct DeveloperPanelInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

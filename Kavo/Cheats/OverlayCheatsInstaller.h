#pragma once

namespace Kavo::Cheats {

// Registers the scenarios that developers can make features play, in the order in which their tab lists them. Install
// it after all features.
struct OverlayCheatsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Cheats

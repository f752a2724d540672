#pragma once

namespace Kavo::Cheats {

// The scenarios that developers can have features play, in the order in which their tab lists them. After all features.
struct OverlayCheatsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Cheats

#pragma once

namespace Kavo::Features::SkuSystem {

// What the player owns, what he wins, and the widgets that show it; for the app's scope.
struct SkuSystemInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::SkuSystem

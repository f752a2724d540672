#pragma once

namespace Kavo::Core {

// Needs an IAttributionClient above.
struct AppsFlyerInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

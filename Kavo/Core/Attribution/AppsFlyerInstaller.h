#pragma once

namespace Kavo::Core {

// Registers what handles the links that bring players here. Needs an IAttributionClient.
struct AppsFlyerInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

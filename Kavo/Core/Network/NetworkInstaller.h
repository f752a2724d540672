#pragma once

namespace Kavo::Core {

// Registers what reaches the back end, for the app's scope.
struct NetworkInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

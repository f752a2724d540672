#pragma once

namespace Kavo::Core {

// Begins the tree of scopes: the scope it installs into becomes the root.
struct ScopesInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

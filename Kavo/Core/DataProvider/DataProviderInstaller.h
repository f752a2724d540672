#pragma once

namespace Kavo::Core {

// Needs what the StorageInstaller registers.
struct DataProviderInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

#pragma once

namespace Kavo::Core {

// After the StorageInstaller.
struct DataProviderInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

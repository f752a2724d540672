#pragma once

namespace Kavo::Core {

// The state store and its database. Neither is opened before it is used.
struct StorageInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

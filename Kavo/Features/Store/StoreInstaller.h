#pragma once

namespace Kavo::Features::Store {

// Registers what the whole app uses of the store. Each opened store has a scope of its own, too.
struct StoreInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Store

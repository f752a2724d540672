#pragma once

namespace Kavo::Features::Store {

// What the store has for all of the app; each time that it is opened it has a scope of its own.
struct StoreInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Store

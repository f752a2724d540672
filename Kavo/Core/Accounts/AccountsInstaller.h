#pragma once

namespace Kavo::Core {

// Linking accounts and coming back to them. Needs the login, and a PendingRestoreAccount above the app's scope.
struct AccountsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

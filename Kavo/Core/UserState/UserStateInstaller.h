#pragma once

namespace Kavo::Core {

// The back end's copy of what the player owns. Needs the store, the features and the login.
struct UserStateInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

#pragma once

namespace Kavo::Core {

// The foundation of the game: the first installer of each app scope, so that all of it begins anew with every restart.
struct CoreInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

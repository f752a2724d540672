#pragma once

namespace Kavo::Core {

// Game sessions, for the scope of a game that needs them.
struct SkeinInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

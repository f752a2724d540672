#pragma once

namespace Kavo::Core {

// What can be played, and how loud each kind of sound is, for as long as the program runs.
struct AudioSettingsInstaller {
    void Install(ContainerBuilder& builder);
};

// The players of an app scope.
struct AudioInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

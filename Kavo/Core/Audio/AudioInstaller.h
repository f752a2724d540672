#pragma once

namespace Kavo::Core {

// Registers the catalogue of sounds, and sets how loud each kind of sound is. Both hold for as long as the program
// runs.
struct AudioSettingsInstaller {
    void Install(ContainerBuilder& builder);
};

// Registers the services that play sounds and music, for one app scope.
struct AudioInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

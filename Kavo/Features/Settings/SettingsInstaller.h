/*
 * Declares the installer that adds the settings' services to a container.
 */
#pragma once

namespace Kavo::Features::Settings {

struct SettingsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Features::Settings

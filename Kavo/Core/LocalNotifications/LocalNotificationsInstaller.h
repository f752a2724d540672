/*
 * Adds the device's reminders to a container.
 */
#pragma once

namespace Kavo::Core {

struct LocalNotificationsInstaller {
    void Install(ContainerBuilder& builder);
};

}  // namespace Kavo::Core

/*
 * Registers the reminders and their retention handler as singletons. The handler schedules nothing
 * until its Initialize is called.
 */
#include "Kavo/Core/LocalNotifications/LocalNotificationsInstaller.h"

#include "Kavo/Core/LocalNotifications/UserRetentionLocalNotificationHandler.h"

namespace Kavo::Core {

void LocalNotificationsInstaller::Install(ContainerBuilder& builder) {
    builder.Register<LocalNotifications>(Lifetime::Singleton);
    builder.Register<UserRetentionLocalNotificationHandler>(Lifetime::Singleton);
}

}  // namespace Kavo::Core

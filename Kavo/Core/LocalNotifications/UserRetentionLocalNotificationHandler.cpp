/*
 * Schedules the retention reminder anew at each start, for a local hour some days ahead.
 */
#include "Kavo/Core/LocalNotifications/UserRetentionLocalNotificationHandler.h"

#include "Kavo/Core/Utility/LocalTime.h"

namespace Kavo::Core {

Task<> UserRetentionLocalNotificationHandler::InternalInitializeAsync(CancellationToken token) {
    // NotificationConfig() dereferences a null pointer until the base has loaded the settings.
    co_await LocalNotificationHandlerBase::InternalInitializeAsync(std::move(token));
    const auto& config = NotificationConfig();
    RescheduleNotification(AtLocalHour(_clock->UtcNow(), config.DaysToAppear, config.AppearingHour));
}

}  // namespace Kavo::Core

#include "Kavo/Core/LocalNotifications/UserRetentionLocalNotificationHandler.h"

#include <ctime>

namespace Kavo::Core {

// The hour of the player's own day, also when the clocks change until then.
static UtcTime LocalHour(UtcTime today, int daysLater, int hour) {
    const auto seconds = std::chrono::floor<std::chrono::seconds>(today).time_since_epoch().count();
    std::tm local{};
    localtime_r(&seconds, &local);
    local.tm_mday += daysLater;
    local.tm_hour = hour;
    local.tm_min = 0;
    local.tm_sec = 0;
    local.tm_isdst = -1;
    return UtcTime(std::chrono::seconds(std::mktime(&local)));
}

Task<> UserRetentionLocalNotificationHandler::InternalInitializeAsync(CancellationToken token) {
    co_await LocalNotificationHandlerBase::InternalInitializeAsync(std::move(token));
    const auto& config = NotificationConfig();
    RescheduleNotification(LocalHour(_clock->UtcNow(), config.DaysToAppear, config.AppearingHour));
}

}  // namespace Kavo::Core

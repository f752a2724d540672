/*
 * Keeps the local notification in step with the service's next reward time. Initialization lets
 * the base class finish, then subscribes to that time. Each change goes through Schedule(), which
 * moves it into the allowed hours and then reschedules or cancels.
 */
#include "Kavo/Features/DailyReward/DailyRewardLocalNotificationHandler.h"

#include "Kavo/Core/Utility/LocalTime.h"

namespace Kavo::Features::DailyReward {

UtcTime DailyRewardLocalNotificationHandler::AppearTime(UtcTime time, int fromHour, int tillHour) {
    if (const auto start = AtLocalHour(time, 0, fromHour); time < start) {
        return start;
    }
    // The end hour is already too late: with 8 and 20, 19:59 stays, but 20:00 becomes 08:00
    // tomorrow.
    return time < AtLocalHour(time, 0, tillHour) ? time : AtLocalHour(time, 1, fromHour);
}

Task<> DailyRewardLocalNotificationHandler::InternalInitializeAsync(CancellationToken token) {
    co_await LocalNotificationHandlerBase::InternalInitializeAsync(std::move(token));
    _timeChanged =
        _service->NextAvailableTime().Changed().Subscribe(this, &DailyRewardLocalNotificationHandler::Schedule);
    // The time may have been set before the subscription, so the present value is taken up here.
    Schedule(_service->NextAvailableTime().Value());
}

void DailyRewardLocalNotificationHandler::Schedule(UtcTime time) {
    // SmallestTime means that nobody knows the time. The device's calendar may not reach back that far.
    if (time > SmallestTime) {
        const auto& config = NotificationConfig();
        time = AppearTime(time, config.FromHourAppearing, config.TillHourAppearing);
    }
    // An unknown time comes here unchanged and lies in the past, so it cancels too.
    if (time > _clock->UtcNow()) {
        RescheduleNotification(time);
    } else {
        CancelAllNotifications();
    }
}

}  // namespace Kavo::Features::DailyReward

#pragma once

#include "Kavo/Core/LocalNotifications/LocalNotificationHandlerBase.h"
#include "Kavo/Features/DailyReward/DailyRewardService.h"

namespace Kavo::Features::DailyReward {

struct DailyRewardLocalNotificationConfig : LocalNotificationConfig {
    // Notifications come between these hours of the player's day.
    std::int32_t FromHourAppearing = 8;
    std::int32_t TillHourAppearing = 20;
};
BOOST_DESCRIBE_STRUCT(DailyRewardLocalNotificationConfig, (LocalNotificationConfig),
                      (FromHourAppearing, TillHourAppearing))

// Notifies the player when the next reward is there, but not at night.
class DailyRewardLocalNotificationHandler final
    : public LocalNotificationHandlerBase<DailyRewardLocalNotificationConfig> {
public:
    DailyRewardLocalNotificationHandler(Ref<IDailyRewardService> service, Ref<IClock> clock)
        : LocalNotificationHandlerBase("DailyReward"), _service(std::move(service)), _clock(std::move(clock)) {}

    void Dispose() override {
        _timeChanged.Reset();
        LocalNotificationHandlerBase::Dispose();
    }

    // Returns `time` itself if its hour lies between `fromHour` and `tillHour`, otherwise the next time that does.
    static UtcTime AppearTime(UtcTime time, int fromHour, int tillHour);

private:
    Task<> InternalInitializeAsync(CancellationToken token) override;
    void Schedule(UtcTime time);

    Ref<IDailyRewardService> _service;
    Ref<IClock> _clock;
    Subscription _timeChanged;
};

}  // namespace Kavo::Features::DailyReward

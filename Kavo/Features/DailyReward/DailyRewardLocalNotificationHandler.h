#pragma once

#include "Kavo/Core/LocalNotifications/LocalNotificationHandlerBase.h"
#include "Kavo/Features/DailyReward/DailyRewardService.h"

namespace Kavo::Features::DailyReward {

struct DailyRewardLocalNotificationConfig : LocalNotificationConfig {
    // Hours of the player's day between which he may be called.
    std::int32_t FromHourAppearing = 8;
    std::int32_t TillHourAppearing = 20;
};
BOOST_DESCRIBE_STRUCT(DailyRewardLocalNotificationConfig, (LocalNotificationConfig),
                      (FromHourAppearing, TillHourAppearing))

// Calls the player back when the next reward is there, but not at night.
class DailyRewardLocalNotificationHandler final
    : public LocalNotificationHandlerBase<DailyRewardLocalNotificationConfig> {
public:
    DailyRewardLocalNotificationHandler(Ref<IDailyRewardService> service, Ref<IClock> clock)
        : LocalNotificationHandlerBase("DailyReward"), _service(std::move(service)), _clock(std::move(clock)) {}

    void Dispose() override {
        _timeChanged.Reset();
        LocalNotificationHandlerBase::Dispose();
    }

    // The time itself, or the next one between the two hours.
    static UtcTime AppearTime(UtcTime time, int fromHour, int tillHour);

private:
    Task<> InternalInitializeAsync(CancellationToken token) override;
    void Schedule(UtcTime time);

    Ref<IDailyRewardService> _service;
    Ref<IClock> _clock;
    Subscription _timeChanged;
};

}  // namespace Kavo::Features::DailyReward

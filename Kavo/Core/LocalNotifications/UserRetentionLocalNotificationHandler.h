#pragma once

#include "Kavo/Core/LocalNotifications/LocalNotificationHandlerBase.h"

namespace Kavo::Core {

struct UserRetentionLocalNotificationConfig : LocalNotificationConfig {
    std::int32_t AppearingHour = 0;
    std::int32_t DaysToAppear = 0;
};
BOOST_DESCRIBE_STRUCT(UserRetentionLocalNotificationConfig, (LocalNotificationConfig), (AppearingHour, DaysToAppear))

// Calls back players who stay away: each start of the game puts the reminder off by some days.
class UserRetentionLocalNotificationHandler final
    : public LocalNotificationHandlerBase<UserRetentionLocalNotificationConfig> {
public:
    explicit UserRetentionLocalNotificationHandler(Ref<IClock> clock)
        : LocalNotificationHandlerBase("UserRetention"), _clock(std::move(clock)) {}

private:
    Task<> InternalInitializeAsync(CancellationToken token) override;

    Ref<IClock> _clock;
};

}  // namespace Kavo::Core

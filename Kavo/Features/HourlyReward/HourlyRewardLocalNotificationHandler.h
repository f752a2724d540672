/*
 * Keeps the local notification in step with the reward's next claim time. After the base class has
 * initialised, the handler subscribes to that time and also passes its current value to the same
 * method, so a time set earlier isn't missed.
 */
#pragma once

#include "Kavo/Core/LocalNotifications/LocalNotificationHandlerBase.h"
#include "Kavo/Features/HourlyReward/HourlyRewardService.h"

namespace Kavo::Features::HourlyReward {

// Notifies the player when he can claim again.
class HourlyRewardLocalNotificationHandler final : public LocalNotificationHandlerBase<> {
public:
    HourlyRewardLocalNotificationHandler(Ref<IHourlyRewardService> service, Ref<IClock> clock)
        : LocalNotificationHandlerBase("HourlyReward"), _service(std::move(service)), _clock(std::move(clock)) {}

    void Dispose() override {
        // The subscription calls into this object, so it ends before the base class is disposed.
        _claimTimeChanged.Reset();
        LocalNotificationHandlerBase::Dispose();
    }

private:
    Task<> InternalInitializeAsync(CancellationToken token) override {
        co_await LocalNotificationHandlerBase::InternalInitializeAsync(std::move(token));
        _claimTimeChanged =
            _service->NextClaimTimeUtc().Changed().Subscribe(this, &HourlyRewardLocalNotificationHandler::Schedule);
        Schedule(_service->NextClaimTimeUtc().Value());
    }
    void Schedule(UtcTime time) {
        // A time that has passed is skipped. Before the first claim, for example, the claim time
        // lies in the far past.
        if (time > _clock->UtcNow()) {
            RescheduleNotification(time);
        }
    }

    Ref<IHourlyRewardService> _service;
    Ref<IClock> _clock;
    Subscription _claimTimeChanged;
};

}  // namespace Kavo::Features::HourlyReward

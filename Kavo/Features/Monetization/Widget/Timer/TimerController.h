#pragma once

#include "Kavo/Core/Controllers/ViewController.h"
#include "Kavo/Core/FeatureManager/FeatureRetirementState.h"
#include "Kavo/Core/FeatureManager/IFeatureConfiguration.h"
#include "Kavo/Core/TimerService/ITimerService.h"
#include "Kavo/Features/Monetization/Widget/Timer/TimerView.h"

namespace Kavo::Features::Monetization {

// Shows how long one event of a feature still runs. Without an end, or before it has begun, there is nothing to see.
// Features derive their own controller, and register it for the timers of their scope:
//
//     class InviteFriendsTimerController final : public TimerController {
//     public:
//         InviteFriendsTimerController(Ref<InviteFriendsFeatureConfiguration> configuration, Ref<ITimerService> timers)
//             : TimerController(configuration, EventIdOf(configuration->GetActiveEntry()), std::move(timers)) {}
//     };
//
//     RegisterViewController<InviteFriendsTimerController, TimerView>(builder);
class TimerController : public ViewController<TimerView>, public IInitializable {
public:
    // Empty if `entry` is null.
    static std::string EventIdOf(const Ref<IFeatureConfigurationEntry>& entry) { return entry ? entry->EventId : ""; }

    // `onEnded` is called when the time is over, unless `retirement` says that the player has finished the event
    // before. Both may be empty.
    TimerController(Ref<IFeatureConfiguration> configuration, std::string eventId, Ref<ITimerService> timers,
                    std::function<void()> onEnded = {}, Ref<IFeatureRetirement> retirement = nullptr)
        : _configuration(std::move(configuration)),
          _eventId(std::move(eventId)),
          _timers(std::move(timers)),
          _onEnded(std::move(onEnded)),
          _retirement(std::move(retirement)) {}

    void Initialize() override;
    void Dispose() override;

private:
    bool IsRetired() const { return _retirement && _retirement->IsRetired(_eventId); }
    void Bind(IFeatureConfigurationEntry& entry);
    void Unbind();
    void ShowSeconds(std::int64_t seconds);
    void End();
    void OnConfigurationChanged();
    void OnRetirementChanged();

    Ref<IFeatureConfiguration> _configuration;
    std::string _eventId;
    Ref<ITimerService> _timers;
    std::function<void()> _onEnded;
    Ref<IFeatureRetirement> _retirement;
    Ref<Timer> _timer;
    Subscription _ticked;
    Subscription _configurationChanged;
    Subscription _retirementChanged;
};

}  // namespace Kavo::Features::Monetization

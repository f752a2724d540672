#pragma once

#include "Kavo/Core/FeatureManager/IFeatureConfiguration.h"
#include "Kavo/Core/FeatureManager/IFeatureRefreshRequester.h"
#include "Kavo/Core/TimerService/ITimerService.h"

namespace Kavo::Core {

// Tells the features when their events begin and end by the server's clock, also when that is corrected, and asks the
// server what comes after an end. While an event with an end runs, the timer service has its countdown.
class FeatureLifetimeTracker final : public Object {
public:
    FeatureLifetimeTracker(std::vector<Ref<IFeatureConfiguration>> configurations, Ref<ITimerService> timers,
                           Ref<IFeatureRefreshRequester> refreshes)
        : _configurations(std::move(configurations)), _timers(std::move(timers)), _refreshes(std::move(refreshes)) {}

    // Call this once the configurations are restored.
    void Start();
    void Dispose() override;

private:
    enum class Phase : std::uint8_t { Upcoming, Running, Over };
    using EndTimes = std::map<std::string, std::int64_t>;
    struct Tracked {
        Ref<IFeatureConfiguration> Configuration;
        std::map<std::string, Phase> Phases;  // by event id
        EndTimes Countdowns;                  // by timer id
        Subscription Changed;
    };

    static std::map<std::string, Phase> PhasesOf(const IFeatureConfiguration& configuration);
    void Tick();
    void Update(Tracked& tracked);
    void SyncCountdowns(Tracked& tracked);

    const std::vector<Ref<IFeatureConfiguration>> _configurations;
    const Ref<ITimerService> _timers;
    const Ref<IFeatureRefreshRequester> _refreshes;
    std::deque<Tracked> _tracked;
    std::int64_t _lastSecond = 0;
    Subscription _frames;
};

}  // namespace Kavo::Core

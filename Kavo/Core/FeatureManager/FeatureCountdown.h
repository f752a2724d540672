#pragma once

#include "Kavo/Core/FeatureManager/IFeatureConfiguration.h"
#include "Kavo/Core/TimerService/ITimerService.h"

namespace Kavo::Core {

// Tells a view what is left of the running event, each second and whenever the event changes, until it is disposed.
class FeatureCountdown final : public Object {
public:
    // As text; empty for an event without an end, and when none runs.
    using Show = std::function<void(const std::string& timeLeft)>;

    FeatureCountdown(Ref<IFeatureConfiguration> configuration, Ref<ITimerService> timers, Show show)
        : _configuration(std::move(configuration)), _timers(std::move(timers)), _show(std::move(show)) {}

    void Created() override;
    void Dispose() override;

private:
    void Bind();
    void OnTicked(std::int64_t seconds);

    Ref<IFeatureConfiguration> _configuration;
    Ref<ITimerService> _timers;
    Show _show;
    Ref<Timer> _timer;
    Subscription _ticked;
    Subscription _changed;
};

}  // namespace Kavo::Core

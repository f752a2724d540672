/*
 * Notices when events begin or end by the clock alone, and keeps a countdown timer for each
 * running event with an end. Once a second Tick compares the phases with the stored ones. If they
 * differ, it notifies the configuration, and requests a refresh if an event has ended; otherwise
 * it only corrects the timers. Changes from elsewhere arrive through BeforeChanged, and Update
 * then takes the phases and timers anew.
 */
#include "Kavo/Core/FeatureManager/FeatureLifetimeTracker.h"

#include "Engine/Frames/FrameLoop.h"
#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Core {

void FeatureLifetimeTracker::Start() {
    for (const auto& configuration : _configurations) {
        // The handler below holds this reference, so the element must stay where it is while
        // subscribed.
        auto& tracked = _tracked.emplace_back(configuration);
        // The countdowns change before the features hear of the change, because features show them.
        tracked.Changed = configuration->BeforeChanged().Subscribe(
            this, [&tracked](FeatureLifetimeTracker* self) { self->Update(tracked); });
        Update(tracked);
    }
    _lastSecond = ServerTime::UnixSeconds();
    _frames = FrameLoop::Current().Add(Stage::Update, this, &FeatureLifetimeTracker::Tick);
}

void FeatureLifetimeTracker::Dispose() {
    _frames.Reset();
    for (auto& tracked : _tracked) {
        tracked.Changed.Reset();
        // Emptying the list as well keeps a second Dispose from removing the timers again.
        for (const auto& [timerId, endTime] : std::exchange(tracked.Countdowns, {})) {
            _timers->RemoveTimer(timerId, false);
        }
    }
}

std::map<std::string, FeatureLifetimeTracker::Phase> FeatureLifetimeTracker::PhasesOf(
    const IFeatureConfiguration& configuration) {
    std::map<std::string, Phase> phases;
    for (const auto& entry : configuration.GetEntries()) {
        if (entry->Data) {
            phases[entry->EventId] = entry->IsExpired()    ? Phase::Over
                                     : entry->IsUpcoming() ? Phase::Upcoming
                                                           : Phase::Running;
        }
    }
    return phases;
}

void FeatureLifetimeTracker::Tick() {
    const auto second = ServerTime::UnixSeconds();
    // Times are in whole seconds, so further frames within the same second are skipped. A clock
    // that was set back also counts as a new second.
    if (std::exchange(_lastSecond, second) == second) {
        return;
    }
    for (auto& tracked : _tracked) {
        RunReporting([&] {
            // The new phases are stored before anyone is told, so the same step isn't announced
            // again a second later.
            const auto before = std::exchange(tracked.Phases, PhasesOf(*tracked.Configuration));
            if (before == tracked.Phases) {
                SyncCountdowns(tracked);
                return;
            }
            const auto hasEnded = std::ranges::any_of(tracked.Phases, [&](const auto& event) {
                return event.second == Phase::Over && before.at(event.first) != Phase::Over;
            });
            // Asks once for each end: a second later the event is over in both maps.
            if (hasEnded) {
                _refreshes->RequestRefresh(tracked.Configuration->Key(), RefreshMode::Enforce);
            }
            tracked.Configuration->NotifyChanged();
        });
    }
}

void FeatureLifetimeTracker::Update(Tracked& tracked) {
    tracked.Phases = PhasesOf(*tracked.Configuration);
    SyncCountdowns(tracked);
}

void FeatureLifetimeTracker::SyncCountdowns(Tracked& tracked) {
    EndTimes running;
    for (const auto& entry : tracked.Configuration->GetEntries()) {
        // An end of 0 means none, so such an event gets no countdown.
        if (entry->IsRunning() && entry->EndTimeSec.value_or(0) > 0) {
            running[entry->CountdownTimerId()] = *entry->EndTimeSec;
        }
    }
    // Goes only through the timers kept from the last call, so those of others are left alone.
    for (const auto& [timerId, endTime] : tracked.Countdowns) {
        if (!running.contains(timerId)) {
            _timers->RemoveTimer(timerId, false);
        }
    }
    for (const auto& [timerId, endTime] : running) {
        // A timer may be one second off: at 60 with 59 left it stays, at 60 with 58 left it is set
        // to 58.
        const auto left = ServerTime::SecondsUntil(endTime);
        const auto timer = _timers->GetTimer(timerId);
        if (!timer || timer->HasTimerEnded()) {
            // An event whose end was moved may run on after its timer has ended; the old one makes
            // way for a new one.
            _timers->RemoveTimer(timerId, false);
            _timers->CreateTimer(timerId, TimerType::Unscaled, left);
        } else if (std::abs(timer->RemainingTimeInSeconds() - left) > 1) {
            // The end has moved, the server's clock was corrected, or the countdown has lost a second over the minutes.
            timer->ChangeDuration(left);
        }
    }
    tracked.Countdowns = std::move(running);
}

}  // namespace Kavo::Core

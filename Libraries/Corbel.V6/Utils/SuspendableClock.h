#pragma once

#include "Base/Clock.h"
#include "Libraries/Corbel.V6/Threading/AsyncCondition.h"

namespace Corbel::V6 {

// The time since it was made, less that for which it was paused. Any thread may use it.
class SuspendableClock : public Object {
public:
    explicit SuspendableClock(Ref<IClock> clock) : _clock(std::move(clock)), _created(_clock->Elapsed()) {}

    TimeSpan Time() const;
    // A second pause keeps the moment of the first.
    void Pause();
    void Resume();
    // At once unless it is paused.
    Task<> UntilRunning(CancellationToken token) { return _isRunning.Activation(std::move(token)); }

private:
    const Ref<IClock> _clock;
    const TimeSpan _created;
    mutable std::mutex _mutex;
    std::optional<TimeSpan> _paused;
    TimeSpan _totalPaused = TimeSpan::zero();
    AsyncCondition _isRunning{true};
};

// Gives operations a time limit that such a clock measures: while the app is paused, it doesn't run out.
class SuspendableTimeoutExecutor : public Object {
public:
    using Action = std::function<Task<>(CancellationToken token)>;

    SuspendableTimeoutExecutor(Ref<IDelays> delays, Ref<SuspendableClock> clock)
        : _delays(std::move(delays)), _clock(std::move(clock)) {}

    // The action's outcome, or a TimeoutError as soon as the time is up: then the action is cancelled and left alone.
    Task<> Execute(Action action, TimeSpan timeout, CancellationToken token);
    void Pause() { _clock->Pause(); }
    void Resume() { _clock->Resume(); }

private:
    Task<> CancelWhenOver(Ref<CancellationSource> waiting, TimeSpan timeout, CancellationToken token);

    const Ref<IDelays> _delays;
    const Ref<SuspendableClock> _clock;
};

}  // namespace Corbel::V6

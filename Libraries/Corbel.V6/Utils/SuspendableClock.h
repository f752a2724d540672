#pragma once

#include "Base/Clock.h"
#include "Libraries/Corbel.V6/Threading/AsyncCondition.h"

namespace Corbel::V6 {

// Measures the time since it was made, without the time during which it was paused. Any thread may use it.
class SuspendableClock : public Object {
public:
    explicit SuspendableClock(Ref<IClock> clock) : _clock(std::move(clock)), _created(_clock->Elapsed()) {}

    TimeSpan Time() const;
    // Does nothing if the clock is already paused.
    void Pause();
    void Resume();
    // Ends at once unless the clock is paused.
    Task<> UntilRunning(CancellationToken token) { return _isRunning.Activation(std::move(token)); }

private:
    const Ref<IClock> _clock;
    const TimeSpan _created;
    mutable std::mutex _mutex;
    std::optional<TimeSpan> _paused;
    TimeSpan _totalPaused = TimeSpan::zero();
    AsyncCondition _isRunning{true};
};

// Gives operations a time limit that a SuspendableClock measures, so that it doesn't run out while the clock is paused.
class SuspendableTimeoutExecutor : public Object {
public:
    using Action = std::function<Task<>(CancellationToken token)>;

    SuspendableTimeoutExecutor(Ref<IDelays> delays, Ref<SuspendableClock> clock)
        : _delays(std::move(delays)), _clock(std::move(clock)) {}

    // Returns the outcome of the action. When the time is up, cancels the action and throws a TimeoutError without
    // waiting for it to end.
    Task<> Execute(Action action, TimeSpan timeout, CancellationToken token);
    void Pause() { _clock->Pause(); }
    void Resume() { _clock->Resume(); }

private:
    Task<> CancelWhenOver(Ref<CancellationSource> waiting, TimeSpan timeout, CancellationToken token);

    const Ref<IDelays> _delays;
    const Ref<SuspendableClock> _clock;
};

}  // namespace Corbel::V6

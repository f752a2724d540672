#pragma once

namespace Kavo::Core {

// What a timer counts: game time, or real time, which also passes while the app is paused.
enum class TimerType : std::int32_t { Scaled, Unscaled };
BOOST_DESCRIBE_ENUM(TimerType, Scaled, Unscaled)

// A countdown of whole seconds, driven by the timer service. A default one is over and stays so.
class Timer final : public Object {
public:
    Timer() = default;
    Timer(std::string timerId, TimerType type, std::int64_t seconds);

    // Raised with the seconds left, each second, but only once if several have passed.
    Event<std::int64_t> TimerTicked;
    // Raised with the id. A timer that is removed early raises it only if RemoveTimer() is told to.
    Event<std::string> TimerEnded;

    const std::string& TimerId() const { return _timerId; }
    std::int64_t RemainingTimeInSeconds() const { return _remainingSeconds; }
    bool HasTimerEnded() const { return _remainingSeconds < 1; }
    // Only works while the timer runs.
    void ChangeDuration(std::int64_t seconds);

    // The timer service calls this once a frame.
    void Tick();

private:
    double Now() const;

    std::string _timerId;
    TimerType _type = TimerType::Scaled;
    std::int64_t _remainingSeconds = 0;
    double _countedUntil = 0;
};

}  // namespace Kavo::Core

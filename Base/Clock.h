#pragma once

#include <functional>

#include "Base/Cancellation.h"
#include "Base/Task.h"
#include "Base/Time.h"

namespace Base {

class IClock {
public:
    virtual ~IClock() = default;
    virtual UtcTime UtcNow() const = 0;
    // Since some fixed moment; never jumps.
    virtual TimeSpan Elapsed() const = 0;
};

// Lets libraries wait. The waits end on a worker thread; one with a negative duration ends only by cancellation.
class IDelays {
public:
    virtual ~IDelays() = default;
    virtual Task<> Delay(TimeSpan duration, CancellationToken token = {}) = 0;
    // Calls the action at each interval, without waiting for its previous call.
    [[nodiscard]] virtual Subscription Every(TimeSpan interval, std::function<void()> action) = 0;
    // Calls a method of the object at each interval. The object is held weakly.
    template <class TObject, class TFunction>
        requires std::invocable<TFunction&, TObject*>
    [[nodiscard]] Subscription Every(TimeSpan interval, TObject* object, TFunction function) {
        return Every(interval, [weak = Weak<TObject>(Self(object)), function = std::move(function)]() mutable {
            if (auto held = weak.lock()) {
                std::invoke(function, held.get());
            }
        });
    }
};

enum class Phase : std::uint8_t { Update, LateUpdate, EndOfFrame };

// The clock of the running frame loop. The functions at the end of this file wait with it.
class IFrameClock {
public:
    virtual ~IFrameClock() = default;

    // Game time in seconds. It runs at TimeScale, and stands still while the app is paused.
    virtual double Scaled() const = 0;
    virtual float ScaledDelta() const = 0;
    virtual double Unscaled() const = 0;
    virtual float UnscaledDelta() const = 0;
    // Goes on through pauses and device sleep. It is read afresh at each call.
    virtual double Real() const = 0;
    // The first frame has number 1.
    virtual std::uint64_t FrameNumber() const = 0;

    virtual Task<> Delay(double seconds, CancellationToken token, Time time) = 0;
    virtual Task<> NextFrame(Phase phase, CancellationToken token) = 0;
    virtual Task<> WaitUntil(std::function<bool()> condition, CancellationToken token) = 0;
};

// The frame clock of this process; throws without one. The engine sets it while its loop lives.
IFrameClock& FrameClockOfProcess();
void SetFrameClock(IFrameClock* clock);

// Zero is over at once, without a frame. Scaled and unscaled time stand still while the app is paused.
inline Task<> Delay(double seconds, CancellationToken token = {}, Time time = Time::Scaled) {
    return FrameClockOfProcess().Delay(seconds, std::move(token), time);
}
inline Task<> NextFrame(Phase phase = Phase::Update, CancellationToken token = {}) {
    return FrameClockOfProcess().NextFrame(phase, std::move(token));
}
inline Task<> NextFrame(CancellationToken token) {
    return NextFrame(Phase::Update, std::move(token));
}
// Checks the condition for the first time in the next Update.
inline Task<> WaitUntil(std::function<bool()> condition, CancellationToken token = {}) {
    return FrameClockOfProcess().WaitUntil(std::move(condition), std::move(token));
}

}  // namespace Base

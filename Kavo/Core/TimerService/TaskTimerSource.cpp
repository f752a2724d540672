/*
 * Waits for a server time in a task of its own for each callback. The subscription shares the
 * cancellation source with the task, so ending it cancels the wait.
 */
#include "Kavo/Core/TimerService/TaskTimerSource.h"

#include "Kavo/Core/TimerService/ServerTime.h"

namespace Kavo::Core {

static const ClassLogger Log("TaskTimerSource");

// The server's clock may be corrected during a wait, so long waits look at it again.
static constexpr TimeSpan LongestWait = std::chrono::minutes(5);

Subscription TaskTimerSource::ScheduleAt(UtcTime deadline, std::function<void()> onReached) {
    auto waiting = std::make_shared<CancellationSource>();
    Forget(WaitAsync(deadline, std::move(onReached), waiting->Token()), Log, waiting->Token());
    return Subscription([waiting] { waiting->Cancel(); });
}

Task<> TaskTimerSource::WaitAsync(UtcTime deadline, std::function<void()> onReached, CancellationToken token) {
    // Keeps the promise that nothing is called before the next frame, even for a deadline that is
    // past.
    co_await NextFrame(token);
    // With 12 minutes left it waits 5, 5 and 2 minutes, and asks for the server's time after each.
    // If that was set back meanwhile, it waits again.
    for (auto left = deadline - ServerTime::UtcNow(); left > TimeSpan::zero(); left = deadline - ServerTime::UtcNow()) {
        co_await Delay(ToSeconds(std::min(left, LongestWait)), token, Time::Real);
    }
    onReached();
}

}  // namespace Kavo::Core

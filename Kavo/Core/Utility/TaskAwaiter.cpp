/*
 * Puts a limit on waits for work that may never end. EndsInTime races one task against a delay,
 * while TrackedTasks polls a shared list and starts its patience anew whenever that list changes.
 */
#include "Kavo/Core/Utility/TaskAwaiter.h"

namespace Kavo::Core {

static void ReportEndless(const std::string& name) {
    ReportUnhandled(std::make_exception_ptr(
        TimeoutError(Text::Format("{0} hasn't ended after {1} seconds; the game goes on.", name, PatienceSeconds))));
}

Task<bool> EndsInTime(Task<> showing, std::string name, CancellationToken token) {
    CancellationSource waiting(token);
    // Settled turns a failure or a cancellation into a plain end, so both count as ended.
    auto end = [](Task<> task) -> Task<> { (void)co_await Settled(std::move(task)); }(std::move(showing));
    const bool isInTime = co_await WhenAny(std::move(end), Delay(PatienceSeconds, waiting.Token())) == 0;
    waiting.Cancel();
    // A cancelled token ends the delay early too, which is no timeout to report.
    if (!isInTime && !token.IsCancelled()) {
        ReportEndless(name);
    }
    co_return isInTime;
}

Subscription TrackedTasks::Add(std::string adder) {
    // Changes only grows, so no id comes twice.
    const int id = ++_running->Changes;
    _running->Adders.emplace(id, std::move(adder));
    // Shares ownership of the list, so a task may end after its awaiter is gone.
    return Subscription([running = _running, id] {
        running->Changes++;
        running->Adders.erase(id);
    });
}

static Task<> QuietEnd(Task<> wait) {
    co_await Quietly(std::move(wait));
}

Task<> TrackedTasks::WaitAllAsync(CancellationToken token) const {
    // No count is -1, so the first look always sets `since`. If a task ends 15 seconds later, the
    // limit moves from 20 to 35.
    auto areOver = [running = _running, seen = -1, since = 0.0]() mutable {
        const double now = FrameClockOfProcess().Scaled();
        if (std::exchange(seen, running->Changes) != running->Changes) {
            since = now;
        }
        if (now - since >= PatienceSeconds) {
            for (const auto& [id, adder] : std::exchange(running->Adders, {})) {
                ReportEndless(adder);
            }
        }
        return running->Adders.empty();
    };
    return QuietEnd(WaitUntil(std::move(areOver), std::move(token)));
}

}  // namespace Kavo::Core

/*
 * Collects named steps and runs them in order, each awaited before the next begins, with a log
 * line around each. WithVoid turns plain functions into tasks, so RunAsync knows just one kind of
 * step. The first step that doesn't complete ends the run by rethrowing.
 */
#include "Kavo/Core/Utility/Flow.h"

#include "Engine/Frames/FrameLoop.h"

namespace Kavo::Core {

static const ClassLogger Log("Flow");

namespace {

// Counts from its construction on the process's real clock, rounded to whole milliseconds.
class Stopwatch {
public:
    std::int64_t Milliseconds() const { return RoundToInt<std::int64_t>((Now() - _start) * 1000); }

private:
    static double Now() { return FrameClockOfProcess().Real(); }
    double _start = Now();
};

}  // namespace

Flow& Flow::WithTask(std::function<Task<>()> step, std::string name) {
    // The number is the count of steps added before, named ones included: an unnamed step after
    // one named step is "Step #1".
    _steps.push_back({name.empty() ? "Step #" + Text::From(_steps.size()) : std::move(name), std::move(step)});
    return *this;
}

Flow& Flow::WithVoid(std::function<void()> step, std::string name) {
    return WithTask(
        [step = std::move(step)] {
            step();
            return ReadyTask();
        },
        std::move(name));
}

// Static and with its arguments by value, so the coroutine owns all it needs and doesn't touch the
// Flow.
Task<> Flow::RunAsync(CancellationToken token, std::string name, std::vector<Step> steps) {
    const Stopwatch whole;
    Log->Info("Flow '" + name + "' started");
    for (const auto& step : steps) {
        if (token.IsCancelled()) {
            Log->Info("Flow '" + name + "' canceled");
            break;
        }
        Log->Info("Flow '" + name + "' step '" + step.Name + "' started");
        const Stopwatch single;
        // Called in a coroutine, so that a step that throws before it returns its task fails like any other.
        auto outcome = co_await Settled([](std::function<Task<>()> run) -> Task<> { co_await run(); }(step.Run));
        // A step that was cancelled is not reported, but it ends the flow through the rethrow
        // below.
        if (outcome.IsFailed()) {
            ErrorHandler::Report(
                Errors::Flow::StepFailedError,
                Text::Format("Flow '{0}' step '{1}' failed after {2}ms", name, step.Name, single.Milliseconds()),
                outcome.Error());
        }
        outcome.Rethrow();
        Log->InfoFormat("Flow '{0}' step '{1}' completed after {2}ms", name, step.Name, single.Milliseconds());
    }
    Log->InfoFormat("Flow '{0}' completed after {1}ms", name, whole.Milliseconds());
}

}  // namespace Kavo::Core

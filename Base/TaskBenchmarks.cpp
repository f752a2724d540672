/*
 * Measures the cost of a coroutine that never suspends, of one that is suspended and then resumed
 * by its source, and of raising an event with ten handlers.
 */
#include <benchmark/benchmark.h>

#include "Base/Event.h"
#include "Base/Task.h"

namespace Base {

class Counter : public Object {
public:
    Task<int> Next(int by) { co_return _count += by; }
    void Add(int by) { _count += by; }

private:
    int _count = 0;
};

// Goal: under 100 ns.
static void CoroutineThatEndsAtOnce(benchmark::State& state) {
    // Next() locks a shared reference to its object, so the counter can't lie on the stack.
    auto counter = Make<Counter>();
    for (auto _ : state) {
        benchmark::DoNotOptimize(counter->Next(1));
    }
}
BENCHMARK(CoroutineThatEndsAtOnce);

static void AwaitingAndCompleting(benchmark::State& state) {
    for (auto _ : state) {
        CompletionSource<int> source;
        // The source has no outcome yet, so this suspends. TryComplete() then resumes it within
        // the call.
        auto waiting = [](Task<int> task) -> Task<int> { co_return co_await std::move(task); }(source.Task());
        source.TryComplete(1);
        benchmark::DoNotOptimize(waiting.IsFinished());
    }
}
BENCHMARK(AwaitingAndCompleting);

static void EventWithTenHandlers(benchmark::State& state) {
    auto counter = Make<Counter>();
    Event<int> event;
    // Holds the subscriptions, since a handler ends with its own.
    std::vector<Subscription> subscriptions;
    for (int i = 0; i < 10; i++) {
        subscriptions.push_back(event.Subscribe(counter.get(), &Counter::Add));
    }
    for (auto _ : state) {
        event.Raise(1);
    }
}
BENCHMARK(EventWithTenHandlers);

}  // namespace Base

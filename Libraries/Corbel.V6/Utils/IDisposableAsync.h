#pragma once

#include "Base/Task.h"

namespace Corbel::V6 {

using namespace Base;

// The base of all that is stopped or ended here: streams, clients, loops, strategies. Wherever something waits for one
// of them, this holds:
//
// - A stop or a disposal ends every wait, whether it succeeds or fails itself: for items, for receipts, for a start, at
//   a gate. They end with a StoppedException; only who cancelled his own token sees an OperationCanceled.
// - It runs once. Who asks for it again, meanwhile or later, gets what the first one came to, its failure too.
// - What is received by then is still delivered, and after that the failure.
class IDisposableAsync {
public:
    virtual ~IDisposableAsync() = default;
    // For good.
    virtual Task<> DisposeAsync() = 0;
};

// For stops and disposals: the action begins with the first call, and everybody gets what it comes to.
//     Task<> DisposeAsync() override { return RunOnce(_disposal, [this] { return End(); }); }
template <class TAction>
Task<> RunOnce(Task<>& run, TAction action) {
    if (run) {
        return run;
    }
    auto outcome = std::make_shared<CompletionSource<>>();
    auto shared = run = outcome->Task();
    Forget([](Task<> running, Ref<CompletionSource<>> waiting) -> Task<> {
        auto ending = co_await Settled(std::move(running));
        if (ending.IsCompleted()) {
            waiting->TryComplete();
        } else {
            waiting->TryFail(ending.Error());
        }
    }(action(), std::move(outcome)));
    return shared;
}

}  // namespace Corbel::V6

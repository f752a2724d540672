#pragma once

#include "Base/Task.h"

namespace Corbel::V6 {

using namespace Base;

// The base of everything here that can be stopped or disposed: streams, clients, handlers. These rules hold for all of
// them:
//
// - A stop or a disposal ends every wait for items, for receipts, for a start or at a gate, even if it fails itself.
//   The waits end with a StoppedException; only a caller that cancelled its own token gets an OperationCanceled.
// - It runs once. Further calls, meanwhile or later, get the outcome of the first one, also its failure.
// - Items that were received before it are still delivered, and then the failure.
//
// A ResilientStream can be started again after a stop. There, reads and writes wait for the next start instead.
class IDisposableAsync {
public:
    virtual ~IDisposableAsync() = default;
    // Ends the object for good.
    virtual Task<> DisposeAsync() = 0;
};

// For stops and disposals: the first call runs the action, and all callers get its outcome.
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

#pragma once

#include "Base/AsyncLock.h"
#include "Base/Cancellation.h"

namespace Corbel::V6 {

using namespace Base;

// Lets many callers share one run of an action: the first one runs it, all get its outcome, and that stays until
// Reset(). For one thread, as that of a TaskRunner.
class CriticalSectionRunner : public Object {
public:
    using Action = std::function<Task<>(CancellationToken token)>;

    // The outcome of the action that runs now or has run, else of this one. The token cancels a run only for the caller
    // that began it; others end as cancelled when it is over.
    Task<> RunAsync(Action action, CancellationToken token);
    // The current outcome, or the next one.
    Task<> Result() const { return _run->Outcome.Task(); }
    // Cancels a run that has not ended, and whoever waits for it. The next call runs its action.
    void Reset();

private:
    // A run that is overtaken by a reset keeps its outcome to itself.
    struct Run {
        CompletionSource<> Outcome;
        CancellationSource Cancelling;
    };

    AsyncLock _lock;
    Ref<Run> _run = std::make_shared<Run>();
};

}  // namespace Corbel::V6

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

    // Returns the outcome of the action that is running or has run; if there is none, runs this one. Only the token of
    // the caller whose action runs cancels the run. A waiting caller whose token is cancelled ends as cancelled when
    // the run is over.
    Task<> RunAsync(Action action, CancellationToken token);
    // Ends with the outcome of the current run, or of the next one.
    Task<> Result() const { return _run->Outcome.Task(); }
    // Cancels a run that has not ended, and the tasks that Result() has returned for it. The next caller then runs its
    // own action, even if it was already waiting for the old run.
    void Reset();

private:
    // Reset() replaces it, so a run that is still ending can't change the outcome of the next one.
    struct Run {
        CompletionSource<> Outcome;
        CancellationSource Cancelling;
    };

    AsyncLock _lock;
    Ref<Run> _run = std::make_shared<Run>();
};

}  // namespace Corbel::V6

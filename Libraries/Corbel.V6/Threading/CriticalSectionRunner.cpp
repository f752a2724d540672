/*
 * Lines callers up at a lock, where the first runs its action and stores the outcome, and those
 * after it find the run finished and take over that outcome.
 */
#include "Libraries/Corbel.V6/Threading/CriticalSectionRunner.h"

namespace Corbel::V6 {

Task<> CriticalSectionRunner::RunAsync(Action action, CancellationToken token) {
    token.ThrowIfCancelled();
    auto turn = co_await _lock.Enter();
    // The token may have been cancelled while this caller waited for its turn.
    token.ThrowIfCancelled();
    // Holds on to this run, as Reset() may replace _run while the action is suspended.
    auto run = _run;
    if (!run->Outcome.IsFinished()) {
        CancellationSource cancelling(token, run->Cancelling.Token());
        std::exception_ptr error;
        try {
            co_await action(cancelling.Token());
        } catch (...) {
            error = std::current_exception();
        }
        if (error) {
            run->Outcome.TryFail(error);
            std::rethrow_exception(error);
        }
        run->Outcome.TryComplete();
        co_return;
    }
    co_await run->Outcome.Task();
}

void CriticalSectionRunner::Reset() {
    // Replaced before the cancelling, since callers that this resumes must find the new run.
    auto run = std::exchange(_run, std::make_shared<Run>());
    if (run->Outcome.IsFinished()) {
        return;
    }
    run->Cancelling.Cancel();
    run->Outcome.TryCancel();
}

}  // namespace Corbel::V6

/*
 * Starts a queue pass on each idle signal or request, and never two at once: requests during a run
 * set a flag that the loop in RunAsync reads.
 */
#include "Kavo/Core/Utility/IdleQueueRunner.h"

namespace Kavo::Core {

static const ClassLogger Log("IdleQueueRunner");

void IdleQueueRunner::Initialize() {
    _idled = _idleState->Idled().Subscribe(this, &IdleQueueRunner::RequestProcessing);
}

void IdleQueueRunner::Dispose() {
    _idled.Reset();
    _lifetime.Cancel();
}

void IdleQueueRunner::RequestProcessing() {
    if (_lifetime.IsCancelled() || !_idleState->IsIdle()) {
        return;
    }
    if (_isRunning) {
        // Several requests during one pass lead to a single further pass.
        _isRerunRequested = true;
    } else {
        Forget(RunAsync(), Log, _lifetime.Token());
    }
}

Task<> IdleQueueRunner::RunAsync() {
    _isRunning = true;
    do {
        // Cleared before the pass, so that a request made during it isn't lost.
        _isRerunRequested = false;
        auto pass = co_await Settled(_queue->ProcessAsync(_lifetime.Token()));
        if (pass.IsFailed()) {
            // Must be cleared before the throw, or no later request could start a run.
            _isRunning = false;
            pass.Rethrow();
        }
    } while (_isRerunRequested && _idleState->IsIdle() && !_lifetime.IsCancelled());
    _isRunning = false;
}

}  // namespace Kavo::Core

/*
 * Holds the parts of a timed call that don't depend on its result type. A Limit starts two timers
 * when it is made; Execute() then asks it whether the operation has ended at all, and after that
 * which error the caller should see.
 */
#include "Libraries/Corbel.V6/Utils/TimeoutExecutor.h"

#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"

namespace Corbel::V6 {

TimeoutExecutor::Limit::Limit(TimeoutExecutor& executor, std::string name, TimeSpan timeout, CancellationToken caller)
    : _log(executor._log), _name(std::move(name)), _caller(std::move(caller)), _timeout(_caller) {
    _log->TraceFormat("Start {0} (timeout: {1} ms)", _name, ToSeconds(timeout) * 1000);
    _timeout.CancelAfter(timeout, *executor._delays);
    // With a limit of 5 s, the token is cancelled at 5 s, and the wait for the operation ends at 6
    // s.
    _grace.CancelAfter(timeout + Seconds(1), *executor._delays);
}

// Cancels the token after a success, too, so that nothing tied to it goes on.
TimeoutExecutor::Limit::~Limit() {
    RunReporting([this] { _timeout.Cancel(); });
}

void TimeoutExecutor::Limit::CheckEnded(bool hasEnded) const {
    if (!hasEnded) {
        _log->TraceFormat("{0} ignores its cancellation and is left alone", _name);
        throw TimeoutError(_name + " timed out");
    }
}

void TimeoutExecutor::Limit::Check(const std::exception_ptr& error) const {
    if (!error) {
        _log->TraceFormat("Finish: {0}", _name);
        return;
    }
    _log->Trace("Completed with exception", error);
    // The caller is asked first: if both the caller and the time limit have cancelled, it counts
    // as the caller's cancellation.
    if (!IsCancellation(error) || _caller.IsCancelled()) {
        std::rethrow_exception(error);
    }
    if (_timeout.IsCancelled()) {
        throw TimeoutError(_name + " timed out", error);
    }
    throw UnexpectedCancellationException(error);
}

}  // namespace Corbel::V6

/*
 * Runs a connect attempt again and again within a time limit and reports its course to a handler.
 * Run starts the loop in Repeat under the timeout executor, and after each failure Judge picks
 * between another attempt and the error that ends the run. The loop and the handler share one
 * Context, through which the handler reads the time spent and can give up.
 */
#include "Libraries/Corbel.V6/Connection/TimeBasedConnectRetryStrategy.h"

#include "Libraries/Corbel.V6/Connection/ConnectionExceptions.h"

namespace Corbel::V6 {

class TimeBasedConnectRetryStrategy::Context : public ICorbelConnectRetryContext {
public:
    Context(Ref<IClock> clock, CancellationToken caller)
        : Caller(std::move(caller)), _clock(std::move(clock)), _start(_clock->Elapsed()) {}
    TimeSpan SpentTime() const override { return _clock->Elapsed() - _start; }
    void Cancel() override { IsCancelled = true; }

    // The caller's own token. The one given to attempts is also cancelled when the run ends, so it
    // couldn't tell Judge who cancelled.
    const CancellationToken Caller;
    bool IsCancelled = false;

private:
    const Ref<IClock> _clock;
    const TimeSpan _start;
};

Task<> TimeBasedConnectRetryStrategy::Run(Attempt attempt, CancellationToken token) {
    auto context = std::make_shared<Context>(_clock, token);
    // Cancels an attempt that is still running when this run ends, because nobody would use its connection.
    CancellationSource running(token);
    Subscription end([&] { running.Cancel(); });
    // The attempt doesn't get the limit's token: the limit is looked at only after a failure, and
    // what cuts a long attempt is the end of Run.
    co_await _timeoutExecutor->Execute(
        "TimeBasedCorbelConnectRetryStrategy.Run",
        [&](CancellationToken limited) { return Repeat(attempt, context, running.Token(), std::move(limited)); },
        _maxRetryTime, token);
}

Task<> TimeBasedConnectRetryStrategy::Repeat(Attempt attempt, Ref<Context> context, CancellationToken token,
                                             CancellationToken timeout) {
    while (true) {
        _handler->OnRetry(*context);
        auto outcome = co_await Settled(attempt(token));
        if (outcome.IsCompleted()) {
            _handler->OnSuccess();
            co_return;
        }
        _log->Debug("Connection loop failed", outcome.Error());
        auto end = Judge(outcome.Error(), *context, timeout.IsCancelled());
        if (!end) {
            continue;
        }
        if (IsCancellation(end)) {
            _handler->OnCancelled();
        } else {
            _handler->OnFailure(end);
        }
        std::rethrow_exception(end);
    }
}

// The order decides what is reported: with a limit of 10 seconds, a refusal that comes at 10.5 is
// wrapped as a failure after '10000' ms, not passed on as it is.
std::exception_ptr TimeBasedConnectRetryStrategy::Judge(const std::exception_ptr& error, const Context& context,
                                                        bool isTimeUp) const {
    if (context.Caller.IsCancelled()) {
        return std::make_exception_ptr(OperationCanceled("Corbel reconnect attempt has been cancelled"));
    }
    if (context.IsCancelled) {
        return std::make_exception_ptr(OperationCanceled("Corbel connection was cancelled by handler", error));
    }
    if (isTimeUp) {
        auto limit = std::chrono::duration_cast<std::chrono::milliseconds>(_maxRetryTime).count();
        return std::make_exception_ptr(
            CorbelConnectionException("Corbel connection was failed after '" + std::to_string(limit) + "' ms", error));
    }
    return IsNotRetryableException(error) ? error : nullptr;
}

}  // namespace Corbel::V6

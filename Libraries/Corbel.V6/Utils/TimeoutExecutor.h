#pragma once

#include "Base/Clock.h"
#include "Base/Threads.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"

namespace Corbel::V6 {

// Gives operations a time limit. When it is over, their token is cancelled. If an operation ignores that, the caller
// stops waiting for it a second later.
class TimeoutExecutor : public Object {
public:
    TimeoutExecutor(Ref<ICorbelLoggerFactory> loggerFactory, Ref<IDelays> delays)
        : _log(loggerFactory->Create<TimeoutExecutor>()), _delays(std::move(delays)) {}

    // Returns the outcome of `action(token)`, or throws a TimeoutError "<name> timed out". The caller's own
    // cancellation never counts as a timeout. A cancellation that nobody asked for becomes an
    // UnexpectedCancellationException.
    template <class TAction>
    std::invoke_result_t<TAction&, CancellationToken> Execute(std::string name, TAction action, TimeSpan timeout,
                                                              CancellationToken token) {
        Limit limit(*this, std::move(name), timeout, std::move(token));
        auto ending = Settled(Start(&action, limit.Token()));
        (void)co_await Quietly(Attached(ending, limit.Grace()));
        limit.CheckEnded(ending.IsFinished());
        auto outcome = co_await std::move(ending);
        limit.Check(outcome.Error());
        co_return outcome.Value();
    }

private:
    // The time limit of one call.
    class Limit {
    public:
        Limit(TimeoutExecutor& executor, std::string name, TimeSpan timeout, CancellationToken caller);
        ~Limit();
        CancellationToken Token() const { return _timeout.Token(); }
        CancellationToken Grace() const { return _grace.Token(); }
        // CheckEnded() and Check() throw the error that the caller gets.
        void CheckEnded(bool hasEnded) const;
        void Check(const std::exception_ptr& error) const;

    private:
        const Ref<const CorbelLogger> _log;
        const std::string _name;
        const CancellationToken _caller;
        CancellationSource _timeout;
        CancellationSource _grace;
    };

    // As a coroutine, so that an exception that the action throws before it returns a task counts as the task's
    // failure.
    template <class TAction>
    static std::invoke_result_t<TAction&, CancellationToken> Start(TAction* action, CancellationToken token) {
        co_return co_await (*action)(std::move(token));
    }

    const Ref<const CorbelLogger> _log;
    const Ref<IDelays> _delays;
};

}  // namespace Corbel::V6

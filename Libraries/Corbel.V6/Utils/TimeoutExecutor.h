#pragma once

#include "Base/Clock.h"
#include "Base/Threads.h"
#include "Libraries/Corbel.V6/Logging/CorbelLoggerFactory.h"

namespace Corbel::V6 {

// Gives operations a time limit. Their token is cancelled when it is over; one that ignores that is left to itself a
// second later.
class TimeoutExecutor : public Object {
public:
    TimeoutExecutor(Ref<ICorbelLoggerFactory> loggerFactory, Ref<IDelays> delays)
        : _log(loggerFactory->Create<TimeoutExecutor>()), _delays(std::move(delays)) {}

    // The outcome of `action(token)`, or a TimeoutError "<name> timed out". The caller's own cancellation never counts
    // as a timeout; one that nobody asked for is an UnexpectedCancellationException.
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
    // One call.
    class Limit {
    public:
        Limit(TimeoutExecutor& executor, std::string name, TimeSpan timeout, CancellationToken caller);
        ~Limit();
        CancellationToken Token() const { return _timeout.Token(); }
        CancellationToken Grace() const { return _grace.Token(); }
        // These throw what the caller gets.
        void CheckEnded(bool hasEnded) const;
        void Check(const std::exception_ptr& error) const;

    private:
        const Ref<const CorbelLogger> _log;
        const std::string _name;
        const CancellationToken _caller;
        CancellationSource _timeout;
        CancellationSource _grace;
    };

    // What the action throws before it gives a task counts like the task's failure.
    template <class TAction>
    static std::invoke_result_t<TAction&, CancellationToken> Start(TAction* action, CancellationToken token) {
        co_return co_await (*action)(std::move(token));
    }

    const Ref<const CorbelLogger> _log;
    const Ref<IDelays> _delays;
};

}  // namespace Corbel::V6

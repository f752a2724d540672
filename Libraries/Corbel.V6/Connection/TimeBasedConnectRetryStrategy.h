#pragma once

#include "Libraries/Corbel.V6/Connection/ICorbelConnectRetryStrategy.h"
#include "Libraries/Corbel.V6/Utils/TimeoutExecutor.h"

namespace Corbel::V6 {

// Repeats the attempt without a pause until it succeeds, the time is up or the server refuses for good. An attempt that
// is running when the time is up has one more second.
class TimeBasedConnectRetryStrategy : public Object, public ICorbelConnectRetryStrategy {
public:
    TimeBasedConnectRetryStrategy(const Ref<ICorbelLoggerFactory>& loggerFactory,
                                  Ref<ICorbelConnectRetryHandler> handler, TimeSpan maxRetryTime, Ref<IClock> clock,
                                  Ref<TimeoutExecutor> timeoutExecutor)
        : _log(loggerFactory->Create<TimeBasedConnectRetryStrategy>()),
          _handler(std::move(handler)),
          _maxRetryTime(maxRetryTime),
          _clock(std::move(clock)),
          _timeoutExecutor(std::move(timeoutExecutor)) {}

    Task<> Run(Attempt attempt, CancellationToken token) override;

private:
    class Context;
    Task<> Repeat(Attempt attempt, Ref<Context> context, CancellationToken token, CancellationToken timeout);
    // Returns the error that ends the run, or null if there is another attempt.
    std::exception_ptr Judge(const std::exception_ptr& error, const Context& context, bool isTimeUp) const;

    const Ref<const CorbelLogger> _log;
    const Ref<ICorbelConnectRetryHandler> _handler;
    const TimeSpan _maxRetryTime;
    const Ref<IClock> _clock;
    const Ref<TimeoutExecutor> _timeoutExecutor;
};

}  // namespace Corbel::V6

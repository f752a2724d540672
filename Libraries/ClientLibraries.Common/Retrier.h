#pragma once

namespace ClientLibraries::Common {

using namespace Base;

// How often a failed attempt is repeated, after pauses that double each time. Attempts count from 0.
struct ProgressiveDelayRetryPolicy {
    int MaxRetryAttemptsCount = 0;
    TimeSpan DelayBaseline{};

    bool IsAttemptsLimitReached(int attempt) const { return attempt >= MaxRetryAttemptsCount; }
    TimeSpan GetNextRetryDelay(int attempt) const { return DelayBaseline * (1 << std::min(attempt, 16)); }
};

// Repeats a failed attempt as long as the policy and `canRetry` allow it. After that, the caller gets the last failure.
// A cancelled attempt is never repeated.
class Retrier : public Object {
public:
    using CanRetry = std::function<bool(const std::exception_ptr& error)>;

    Retrier(ProgressiveDelayRetryPolicy policy, CanRetry canRetry, Ref<IDelays> delays)
        : _policy(policy), _canRetry(std::move(canRetry)), _delays(std::move(delays)) {}

    // `function` starts an attempt and returns its task. The token ends the pauses between attempts, but no attempt.
    template <std::invocable TFunction>
    std::invoke_result_t<TFunction&> ExecuteAsync(TFunction function, CancellationToken token = {}) {
        for (int attempt = 0;; attempt++) {
            auto outcome = co_await Settled(Start(&function));
            if (!outcome.IsFailed() || _policy.IsAttemptsLimitReached(attempt) || !_canRetry(outcome.Error())) {
                co_return outcome.Value();
            }
            co_await _delays->Delay(_policy.GetNextRetryDelay(attempt), token);
        }
    }

private:
    // Turns an exception of the function itself into a failed task.
    template <class TFunction>
    static std::invoke_result_t<TFunction&> Start(TFunction* function) {
        co_return co_await (*function)();
    }

    ProgressiveDelayRetryPolicy _policy;
    CanRetry _canRetry;
    Ref<IDelays> _delays;
};

}  // namespace ClientLibraries::Common

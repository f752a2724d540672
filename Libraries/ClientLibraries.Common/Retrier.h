#pragma once

namespace ClientLibraries::Common {

using namespace Base;

// How often a failed attempt is repeated, after pauses that double. Attempts count from 0.
struct ProgressiveDelayRetryPolicy {
    int MaxRetryAttemptsCount = 0;
    TimeSpan DelayBaseline{};

    bool IsAttemptsLimitReached(int attempt) const { return attempt >= MaxRetryAttemptsCount; }
    TimeSpan GetNextRetryDelay(int attempt) const { return DelayBaseline * (1 << std::min(attempt, 16)); }
};

// Repeats what failed, as long as the policy allows it and `canRetry` wants it; then the last failure leaves unchanged.
// A cancelled attempt is not repeated.
class Retrier : public Object {
public:
    using CanRetry = std::function<bool(const std::exception_ptr& error)>;

    Retrier(ProgressiveDelayRetryPolicy policy, CanRetry canRetry, Ref<IDelays> delays)
        : _policy(policy), _canRetry(std::move(canRetry)), _delays(std::move(delays)) {}

    // The function starts an attempt and returns its task. The token ends a pause, never an attempt.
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
    // A failure of the function itself counts like one of its task.
    template <class TFunction>
    static std::invoke_result_t<TFunction&> Start(TFunction* function) {
        co_return co_await (*function)();
    }

    ProgressiveDelayRetryPolicy _policy;
    CanRetry _canRetry;
    Ref<IDelays> _delays;
};

}  // namespace ClientLibraries::Common

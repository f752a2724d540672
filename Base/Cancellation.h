#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "Base/Subscription.h"
#include "Base/Task.h"
#include "Base/Time.h"

namespace Base {

class IDelays;
enum class Time : std::uint8_t { Scaled, Unscaled, Real };

namespace Detail {
class CancellationState;
}

// Cheap to copy; may outlive its source. A default token is never cancelled.
class CancellationToken {
public:
    CancellationToken() = default;

    bool IsCancelled() const;
    bool CanBeCancelled() const { return _state != nullptr; }
    void ThrowIfCancelled() const;

    // Callbacks run inside Cancel(), newest first, and at once when already cancelled. Ending the registration waits
    // for its callback if that runs on another thread.
    template <class TObject, class TFunction>
        requires std::invocable<TFunction&, TObject*>
    [[nodiscard]] Subscription Register(TObject* object, TFunction function) const {
        return Register([weak = Weak<TObject>(Self(object)), function = std::move(function)]() mutable {
            if (auto held = weak.lock()) {
                std::invoke(function, held.get());
            }
        });
    }
    [[nodiscard]] Subscription Register(std::function<void()> callback) const;

    bool operator==(const CancellationToken&) const = default;

private:
    friend class CancellationSource;
    friend Task<> UntilCancelled(CancellationToken token);
    explicit CancellationToken(Ref<Detail::CancellationState> state) : _state(std::move(state)) {}

    Ref<Detail::CancellationState> _state;
};

// Cancels its tokens, once. If it is linked to other tokens, they cancel its own as well, even when the source is gone.
class CancellationSource {
public:
    CancellationSource();
    template <std::convertible_to<CancellationToken>... TTokens>
        requires(sizeof...(TTokens) > 0)
    explicit CancellationSource(const TTokens&... parents)
        : CancellationSource(std::vector<CancellationToken>{parents...}) {}
    explicit CancellationSource(std::vector<CancellationToken> parents);

    CancellationToken Token() const { return CancellationToken(_state); }
    bool IsCancelled() const { return Token().IsCancelled(); }

    // Runs all callbacks, then throws what they threw. May destroy the source.
    void Cancel();
    // Cancels after this time. The caller has to turn this cancellation into a TimeoutError, unless its own caller's
    // token is cancelled. A second call replaces the first.
    void CancelAfter(TimeSpan duration, Time time);
    void CancelAfter(TimeSpan duration, IDelays& delays);

private:
    CancellationToken StartLimit();

    Ref<Detail::CancellationState> _state;
    Subscription _limit;  // the wait of CancelAfter
};

// Ends normally when the token is cancelled.
Task<> UntilCancelled(CancellationToken token);

// Returns the source's task, which the token cancels as well. This doesn't keep the source alive; if the source is
// destroyed without an outcome, the task is cancelled, too.
template <class T>
Task<T> CancelledBy(const Ref<CompletionSource<T>>& source, CancellationToken token) {
    if (!token.CanBeCancelled()) {
        return source->Task();
    }
    auto task = source->Task();
    auto cancelling = token.Register([weak = Weak<CompletionSource<T>>(source)] {
        if (auto waiting = weak.lock()) {
            waiting->TryCancel();
        }
    });
    return [](Task<T> next, Subscription) -> Task<T> { co_return co_await std::move(next); }(std::move(task),
                                                                                             std::move(cancelling));
}

// Waits for the task. Cancelling only ends this wait; the work and its other waiters go on.
template <class T>
Task<T> Attached(Task<T> task, CancellationToken token) {
    token.ThrowIfCancelled();
    if (!task.IsFinished() && token.CanBeCancelled()) {
        auto gate = std::make_shared<CompletionSource<>>();
        auto registration = token.Register([gate] { gate->TryCancel(); });
        auto open = gate->Task();
        (void)[](Task<T> awaited, Ref<CompletionSource<>> waiting)->Task<> {
            auto state = awaited.State();
            co_await Detail::SettledAwaiter<T>(state);
            waiting->TryComplete();
        }
        (task, std::move(gate));
        co_await open;
    }
    co_return co_await std::move(task);
}

}  // namespace Base

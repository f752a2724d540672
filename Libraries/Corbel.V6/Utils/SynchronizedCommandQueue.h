#pragma once

#include "Base/AsyncLock.h"
#include "Base/Cancellation.h"

namespace Corbel::V6 {

using namespace Base;

// Runs commands one after the other, in the order of asking. Any thread may ask. A failure reaches only the one who
// asked.
class SynchronizedCommandQueue : public Object {
public:
    // The outcome of `command(token)`. One whose token is cancelled by its turn is not called.
    template <class TCommand>
    std::invoke_result_t<TCommand&, CancellationToken> ExecuteAsync(TCommand command, CancellationToken token) {
        using T = typename std::invoke_result_t<TCommand&, CancellationToken>::ValueType;
        auto result = std::make_shared<CompletionSource<T>>();
        Forget(Run(std::move(command), std::move(token), result));
        return result->Task();
    }

private:
    template <class TCommand, class T>
    Task<> Run(TCommand command, CancellationToken token, Ref<CompletionSource<T>> result) {
        auto turn = co_await _lock.Enter();
        auto outcome = co_await Settled(Start(&command, std::move(token)));
        // Within the turn, so that the outcomes come in order too.
        if (!outcome.IsCompleted()) {
            result->TryFail(outcome.Error());
        } else if constexpr (std::is_void_v<T>) {
            result->TryComplete();
        } else {
            result->TryComplete(outcome.Value());
        }
    }
    template <class TCommand>
    static std::invoke_result_t<TCommand&, CancellationToken> Start(TCommand* command, CancellationToken token) {
        token.ThrowIfCancelled();
        co_return co_await (*command)(token);
    }

    AsyncLock _lock;
};

}  // namespace Corbel::V6

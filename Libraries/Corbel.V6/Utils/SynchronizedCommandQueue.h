#pragma once

#include "Base/AsyncLock.h"
#include "Base/Cancellation.h"

namespace Corbel::V6 {

using namespace Base;

// Runs commands one after the other, in the order of the calls. Any thread may call it. A failure only reaches the
// caller of the command that failed.
class SynchronizedCommandQueue : public Object {
public:
    // Returns the outcome of `command(token)`. If the token is cancelled before its turn, the command isn't called.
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
        // Sets the result before the next command has its turn, so that the results come in order, too.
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

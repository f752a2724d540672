#pragma once

#include "Base/AsyncQueue.h"

namespace Base {

// One slot for tasks, first come first served. Waiting for it inside its own hold never ends.
class AsyncLock {
    class State;

public:
    // Frees the slot when it ends. The next waiter continues inside that call. A hold may outlive the lock.
    class [[nodiscard]] Hold {
    public:
        Hold() = default;
        void Release() { _slot.Reset(); }

    private:
        friend class State;
        explicit Hold(Subscription slot) : _slot(std::move(slot)) {}
        Subscription _slot;
    };

    AsyncLock();
    ~AsyncLock();

    // `auto hold = co_await _lock.Enter(token);` A cancelled wait takes no slot.
    Task<Hold> Enter(CancellationToken token = {});
    // Returns nothing if the slot is taken.
    std::optional<Hold> TryEnter();

private:
    Ref<State> _state;
};

}  // namespace Base

/*
 * Keeps the waits in the order they began, because a receipt also confirms everything before it.
 * Close() fails those left, and later calls of Wait() fail at once.
 */
#include "Libraries/Corbel.V6/Stomp/Receipts.h"

namespace Corbel::V6 {

static std::exception_ptr Stopped() {
    return std::make_exception_ptr(StoppedException("Waiting for receipts has been stopped"));
}

Task<> Receipts::Wait(std::string id, CancellationToken token) {
    if (_isClosed) {
        return FailedTask(Stopped());
    }
    auto receipt = std::make_shared<CompletionSource<>>();
    // A cancelled wait stays listed until a receipt or Close() removes it.
    _waiting.push_back({std::move(id), receipt});
    return CancelledBy(receipt, std::move(token));
}

void Receipts::Complete(const std::string& id) {
    // With 1, 2 and 3 waiting, a receipt for 2 completes 1 and 2. An unknown id changes nothing.
    auto found = std::ranges::find(_waiting, id, &Waiting::Id);
    if (found == _waiting.end()) {
        return;
    }
    // Taken out before any is completed, since completing may run code that changes _waiting.
    std::vector<Waiting> settled(std::make_move_iterator(_waiting.begin()), std::make_move_iterator(found + 1));
    _waiting.erase(_waiting.begin(), found + 1);
    for (const auto& waiting : settled) {
        waiting.Receipt->TryComplete();
    }
}

void Receipts::Close() {
    // Set first, so that a waiter that tries again on failure is refused instead of listed.
    _isClosed = true;
    for (const auto& waiting : std::exchange(_waiting, {})) {
        waiting.Receipt->TryFail(Stopped());
    }
}

}  // namespace Corbel::V6

/*
 * Works through registered items one at a time. ProcessAsync lets in one pass and guards it with a
 * flag; RunPassAsync asks FindNext again after each item, so items, priorities and pending work
 * that change during a pass count at once.
 */
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"

namespace Kavo::Core {

void AsyncProcessingQueue::Register(Ref<IAsyncProcessable> processable) {
    if (std::ranges::find(_processables, processable) == _processables.end()) {
        _processables.push_back(std::move(processable));
    }
}

void AsyncProcessingQueue::Unregister(const Ref<IAsyncProcessable>& processable) {
    // The copy matters: the argument may refer to an element of the very list that erase is moving
    // around.
    std::erase(_processables, Ref<IAsyncProcessable>(processable));
}

// A coroutine, so that an item that throws before it returns its task ends like any other.
static Task<> ProcessItemAsync(Ref<IAsyncProcessable> processable, CancellationToken token) {
    co_await processable->ProcessAsync(std::move(token));
}

Task<> AsyncProcessingQueue::ProcessAsync(CancellationToken token) {
    if (_isProcessing) {
        co_return;
    }
    _isProcessing = true;
    // Settled hands back an error as a value, so the flag is cleared before the error goes on to
    // the caller. Otherwise one failure would block all later passes.
    auto outcome = co_await Settled(RunPassAsync(std::move(token)));
    _isProcessing = false;
    outcome.Rethrow();
}

Task<> AsyncProcessingQueue::RunPassAsync(CancellationToken token) {
    std::vector<Ref<IAsyncProcessable>> processed;
    while (!token.IsCancelled()) {
        auto next = FindNext(processed);
        if (!next) {
            break;
        }
        processed.push_back(next);
        // An item that cancels itself gives false here and the pass goes on, unless the pass's own
        // token is cancelled too.
        if (!co_await Quietly(ProcessItemAsync(next, token))) {
            token.ThrowIfCancelled();
        }
    }
}

Ref<IAsyncProcessable> AsyncProcessingQueue::FindNext(const std::vector<Ref<IAsyncProcessable>>& processed) const {
    Ref<IAsyncProcessable> next;
    for (const auto& processable : _processables) {
        // The strict comparison keeps the earlier of two equals: with priorities 100, 200 and 200
        // the second item is chosen.
        if (processable->HasPending() && std::ranges::find(processed, processable) == processed.end() &&
            (!next || processable->Priority() > next->Priority())) {
            next = processable;
        }
    }
    return next;
}

}  // namespace Kavo::Core

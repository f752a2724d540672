/*
 * Holds presentations back until the app is idle. RunWhenIdleAsync() wraps the run in an Item,
 * registers it with the queue, requests processing and waits for the item's Result. HasPending()
 * says whether the item may start now, and ProcessAsync() runs it and passes on the outcome.
 */
#include "Kavo/Core/Controllers/QueuedPresenter.h"

namespace Kavo::Core {

class QueuedPresenter::Item final : public Object, public IAsyncProcessable {
public:
    Item(int priority, CancellationToken token, Run run, bool mayCoverPage, Ref<IAppIdleState> idleState)
        : _priority(priority),
          _token(std::move(token)),
          _run(std::move(run)),
          _mayCoverPage(mayCoverPage),
          _idleState(std::move(idleState)) {}

    int Priority() const override { return _priority; }
    bool HasPending() const override {
        // A started item is no longer pending, so it cannot run twice.
        return !_isStarted && _idleState->IsIdle() && (_mayCoverPage || !_idleState->IsPageShown());
    }

    // Never fails, so that the queue goes on with the next item. Ignores the queue's token, which must not end a
    // presentation that is shown.
    Task<> ProcessAsync(CancellationToken) override {
        _isStarted = true;
        auto outcome = co_await Settled(_run(_token));
        if (outcome.IsCompleted()) {
            Result.TryComplete(outcome.Value());
        } else {
            Result.TryFail(outcome.Error());
        }
    }
    // Frees the caller at once, even while the run is still ending; a later outcome then finds
    // Result already settled.
    void Cancel() { Result.TryCancel(); }

    CompletionSource<AnyResult> Result;

private:
    int _priority;
    CancellationToken _token;
    Run _run;
    bool _mayCoverPage;
    Ref<IAppIdleState> _idleState;
    bool _isStarted = false;
};

Task<AnyResult> QueuedPresenter::RunWhenIdleAsync(int priority, CancellationToken token, Run run, bool mayCoverPage) {
    token.ThrowIfCancelled();
    auto item = Make<Item>(priority, token, std::move(run), mayCoverPage, _idleState);
    _queue->Register(item);
    auto cancelling = token.Register(item.get(), &Item::Cancel);
    _idleQueueRunner->RequestProcessing();
    // Settled, so that the item is unregistered after a failure or a cancellation too.
    auto outcome = co_await Settled(item->Result.Task());
    _queue->Unregister(item);
    co_return outcome.Value();
}

}  // namespace Kavo::Core

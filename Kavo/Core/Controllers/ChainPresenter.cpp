/*
 * Runs presentations on a chain, each from its push to its close, and lets later requests with the
 * same key share the result. RunAsync() lists the run, pushes its entry, shows it and closes it;
 * ReuseAsync() finds the run, activates its entry and waits for the same result.
 */
#include "Kavo/Core/Controllers/ChainPresenter.h"

namespace Kavo::Core {

Ref<ChainPresenter::Run> ChainPresenter::Find(const PresentationKey& key) const {
    auto found = std::ranges::find_if(_running, [&](const auto& run) { return run->Key == key; });
    return found == _running.end() ? nullptr : *found;
}

Task<AnyResult> ChainPresenter::RunAsync(PresentationKey key, Covering covering, CancellationToken token, Show show) {
    auto run = std::make_shared<Run>(key);
    // A run without a key isn't listed, so nobody can join it. With a key, the newest run takes
    // the place of an older one.
    if (key) {
        std::erase(_running, Find(key));
        _running.push_back(run);
    }
    auto push = co_await Settled(_chain->PushAsync(std::move(key), covering, token));
    auto outcome = co_await Settled(push.IsCompleted() ? ShowAsync(push.Value(), std::move(token), std::move(show))
                                                       : FailedTask<AnyResult>(push.Error()));
    // Removes the run before the joined requests get its result: if one of them asks again at once, it must not get the
    // same answer.
    std::erase(_running, run);
    if (outcome.IsCompleted()) {
        run->Result.TryComplete(outcome.Value());
    }
    // Does nothing after a result. Otherwise the joined requests are cancelled, and only the
    // caller of RunAsync() gets the error itself.
    run->Result.TryCancel();
    if (push.IsCompleted()) {
        co_await CloseAsync(push.Value());
    }
    co_return outcome.Value();
}

Task<AnyResult> ChainPresenter::ShowAsync(Ref<SuspendToken> entry, CancellationToken token, Show show) {
    CancellationSource either(token, entry->DiscardToken());
    auto showing = show(entry, either.Token());
    auto transition = co_await Settled(entry->Transition());
    // Ends the show and waits for it before the error goes on, so that the entry isn't closed
    // under it.
    if (!transition.IsCompleted()) {
        either.Cancel();
        co_await Settled(showing);
        transition.Rethrow();
    }
    co_return co_await std::move(showing);
}

Task<> ChainPresenter::CloseAsync(Ref<SuspendToken> entry) {
    if (!_lifetime.IsCancelled()) {
        auto outcome = co_await Settled(_chain->CloseAsync(entry, _lifetime));
        // Only a close that was cancelled with the lifetime goes on to Unregister().
        if (!outcome.IsCancelled() || !_lifetime.IsCancelled()) {
            outcome.Rethrow();
            co_return;
        }
        // The lifetime ended while the chain's close waited for its turn, so the entry may still be there.
    }
    _chain->Unregister(entry);
}

Task<AnyResult> ChainPresenter::ReuseAsync(PresentationKey key, CancellationToken token) {
    auto run = Find(key);
    if (!run) {
        throw InvalidOperationError("Nothing runs under that key.");
    }
    // The run is listed before its push, so the chain may not have the entry yet.
    if (auto entry = _chain->Find(key)) {
        co_await Attached(_chain->ActivateAsync(std::move(entry), token), token);
    }
    co_return co_await Attached(run->Result.Task(), std::move(token));
}

}  // namespace Kavo::Core

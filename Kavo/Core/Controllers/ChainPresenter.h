#pragma once

#include "Kavo/Core/Presentation/PresentationChain.h"

namespace Kavo::Core {

// Runs popups and full-screen flows as entries of the presentation chain, and closes each entry however its run ended.
// A second request for a popup that still runs may join it: both get the same result. Once `lifetime` is cancelled,
// entries leave the chain at once and nothing is resumed.
class ChainPresenter final : public Object {
public:
    using Show = std::function<Task<AnyResult>(Ref<SuspendToken> entry, CancellationToken token)>;

    ChainPresenter(Ref<IPresentationChain> chain, CancellationToken lifetime)
        : _chain(std::move(chain)), _lifetime(std::move(lifetime)) {}

    // `show` gets a token that is also cancelled when the chain drops the entry. If the key is empty, nobody else can
    // join the run.
    Task<AnyResult> RunAsync(PresentationKey key, Covering covering, CancellationToken token, Show show);
    // Whether a popup or a flow runs under that key, so that ReuseAsync() can join it.
    bool CanReuse(const PresentationKey& key) const { return Find(key) != nullptr; }
    // Brings the run with that key to the front and waits for its result. If the run ends without a result, this call
    // ends as cancelled.
    Task<AnyResult> ReuseAsync(PresentationKey key, CancellationToken token);

    // Runs the flow, a Task<T> (CancellationToken), while the screen is hidden:
    //
    //     co_await _presenter->RunHidingScreenAsync(token, [this](CancellationToken shown) { return PlayAsync(shown);
    // });
    template <class TFlow>
    auto RunHidingScreenAsync(CancellationToken token, TFlow flow) {
        using Result = std::invoke_result_t<TFlow&, CancellationToken>::ValueType;
        return FromAny<Result>(
            RunAsync({}, {.Screen = true}, std::move(token),
                     [flow = std::move(flow)](const Ref<SuspendToken>&, CancellationToken shown) mutable {
                         return ToAny(flow(std::move(shown)));
                     }));
    }

private:
    struct Run {
        PresentationKey Key;
        CompletionSource<AnyResult> Result;
    };

    Ref<Run> Find(const PresentationKey& key) const;
    Task<AnyResult> ShowAsync(Ref<SuspendToken> entry, CancellationToken token, Show show);
    Task<> CloseAsync(Ref<SuspendToken> entry);

    Ref<IPresentationChain> _chain;
    CancellationToken _lifetime;
    std::vector<Ref<Run>> _running;
};

}  // namespace Kavo::Core

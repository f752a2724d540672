#pragma once

#include "Kavo/Core/Presentation/PresentationKey.h"

namespace Kavo::Core {

// How something on the display learns that it is covered and uncovered. A popup's scope has one for the popup.
class ISuspendToken {
public:
    virtual ~ISuspendToken() = default;
    virtual bool IsSuspended() const = 0;

    // Two methods of the object, which is held weakly: Task<> X(CancellationToken). They replace those set before, and
    // must not await a transition of the chain, as they run inside of one.
    template <class TObject, class TSuspend, class TResume>
    void SetHandlers(TObject* object, TSuspend suspend, TResume resume) {
        SetHandlers({Bind(object, suspend), Bind(object, resume)});
    }
    virtual void ClearHandlers() = 0;

protected:
    using Handler = std::function<Task<>(CancellationToken token)>;
    struct Handlers {
        Handler Suspend;
        Handler Resume;
    };

    template <class TObject, class TMethod>
    static Handler Bind(TObject* object, TMethod method) {
        return [weak = Weak<TObject>(Self(object)), method](CancellationToken token) {
            auto held = weak.lock();
            return held ? (held.get()->*method)(std::move(token)) : ReadyTask();
        };
    }
    virtual void SetHandlers(Handlers handlers) = 0;
};

// An entry of the presentation chain, shared with its owner.
class SuspendToken final : public Object, public ISuspendToken {
public:
    SuspendToken() = default;
    explicit SuspendToken(PresentationKey key) : _key(std::move(key)) {}

    const PresentationKey& Key() const { return _key; }
    bool IsSuspended() const override { return _isSuspended; }
    // Cancelled when the entry leaves the chain.
    CancellationToken DiscardToken() const { return _discard.Token(); }
    // In a chain with parallel transitions, this ends when the push of this entry has suspended what it covers.
    const Task<>& Transition() const { return _transition; }

    using ISuspendToken::SetHandlers;
    // Runs after the transition that resumed this entry, and may start another.
    template <class TObject, class TResumed>
    void SetResumedHandler(TObject* object, TResumed resumed) {
        _resumed = Bind(object, resumed);
    }
    void ClearHandlers() override;

    // Adds handlers of others than the owner. They run beside the owner's, and ClearHandlers() leaves them.
    template <class TObject, class TSuspend, class TResume>
    void AddAuxiliaryHandlers(TObject* object, TSuspend suspend, TResume resume) {
        _auxiliary.push_back({Bind(object, suspend), Bind(object, resume)});
    }

protected:
    void SetHandlers(Handlers handlers) override { _own = std::move(handlers); }

private:
    friend class PresentationChain;

    Task<> SuspendAsync(CancellationToken token);
    Task<> ResumeAsync(CancellationToken token);
    Task<> RunResumedAsync(CancellationToken token);
    static Task<> RunAsync(Handler handler, CancellationToken token);
    Task<> RunAllAsync(Handler Handlers::* step, const CancellationToken& token) const;

    PresentationKey _key;
    Handlers _own;
    Handler _resumed;
    std::vector<Handlers> _auxiliary;
    CancellationSource _discard;
    Task<> _transition = ReadyTask();
    std::vector<Ref<SuspendToken>> _suspendedByThis;
    bool _isSuspended = false;
    bool _isStanding = false;  // registered, not pushed
    bool _isScreen = false;
    bool _isHidingScreen = false;  // keeps screens suspended while it is not suspended itself
};

}  // namespace Kavo::Core

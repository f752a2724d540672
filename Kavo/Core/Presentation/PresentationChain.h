#pragma once

#include "Kavo/Core/Presentation/SuspendToken.h"

namespace Kavo::Core {

// What a new entry covers, and so suspends until it closes.
struct Covering {
    bool Others = false;  // popups, and parts of the screen that stand in the chain
    bool Screen = false;
};

// The history of what takes over the display, oldest first: the screen, its parts, and the popups and flows shown over
// it. One transition runs at a time, in the order of asking; only those that are called …Async wait for their turn.
class IPresentationChain {
public:
    virtual ~IPresentationChain() = default;

    // A handler that fails is reported, and holds up no transition.
    virtual Event<>& Changed() = 0;
    // Whether anything is shown over the screen.
    virtual bool HasPresentations() const = 0;
    // The oldest with that key, or null.
    virtual Ref<SuspendToken> Find(const PresentationKey& key) const = 0;

    // Register() is for parts of a screen that are covered like popups, RegisterScreen() for the screen itself. A
    // screen that is hidden by an entry starts suspended, without running its handlers.
    virtual void Register(Ref<SuspendToken> entry) = 0;
    virtual void RegisterScreen(Ref<SuspendToken> entry) = 0;
    // Unregister() and Clear() remove entries at once, and resume nothing.
    virtual void Unregister(const Ref<SuspendToken>& entry) = 0;
    virtual void Clear() = 0;

    // Suspends what the new entry covers and then adds it. If that fails, what was suspended is resumed.
    virtual Task<Ref<SuspendToken>> PushAsync(PresentationKey key, Covering covering, CancellationToken token) = 0;
    // Brings an entry back to the front, where it is the only one that is not suspended, besides the screen if it
    // leaves that visible. Once that has begun, cancelling doesn't stop it.
    virtual Task<> ActivateAsync(Ref<SuspendToken> entry, CancellationToken token) = 0;
    // Removes an entry and resumes what it had suspended.
    virtual Task<> CloseAsync(Ref<SuspendToken> entry, CancellationToken token) = 0;
    // Resumes the screen, whatever still hides it.
    virtual Task<> RevealScreenAsync(CancellationToken token) = 0;
};

// With parallel transitions, the handlers of all entries run at once, and a push returns before they end.
class PresentationChain final : public Object, public IPresentationChain {
public:
    explicit PresentationChain(bool isTransitionParallel = false) : _isTransitionParallel(isTransitionParallel) {}

    Event<>& Changed() override { return _changed; }
    bool HasPresentations() const override;
    Ref<SuspendToken> Find(const PresentationKey& key) const override;

    void Register(Ref<SuspendToken> entry) override;
    void RegisterScreen(Ref<SuspendToken> entry) override;
    void Unregister(const Ref<SuspendToken>& entry) override;
    void Clear() override;

    Task<Ref<SuspendToken>> PushAsync(PresentationKey key, Covering covering, CancellationToken token) override;
    Task<> ActivateAsync(Ref<SuspendToken> entry, CancellationToken token) override;
    Task<> CloseAsync(Ref<SuspendToken> entry, CancellationToken token) override;
    Task<> RevealScreenAsync(CancellationToken token) override;

private:
    using Entries = std::vector<Ref<SuspendToken>>;
    using Step = Task<> (SuspendToken::*)(CancellationToken token);

    bool Holds(const Ref<SuspendToken>& entry) const { return std::ranges::find(_entries, entry) != _entries.end(); }
    // A copy, oldest first: whoever is told of a change may change the chain.
    template <class TCondition>
    Entries Where(TCondition condition) const {
        Entries found;
        std::ranges::copy_if(_entries, std::back_inserter(found), [&](const auto& entry) { return condition(*entry); });
        return found;
    }

    void Remove(const Ref<SuspendToken>& entry);
    void DropForwardHistory();
    void DropEntriesAbove(const Ref<SuspendToken>& entry);
    void DropUnlessShown(const Entries& toResume);
    static void HandOver(const Entries& suspended, SuspendToken& suspender);
    Entries ThoseHidingScreen(const Entries& toResume) const;

    Task<> SuspendAsync(Entries entries, CancellationToken token);
    Task<> SuspendInTurnAsync(Entries entries, CancellationToken token, AsyncLock::Hold turn);
    Task<> SuspendAndResumeAsync(Entries toSuspend, Entries toResume, CancellationToken token);
    Task<> RunAsync(Entries entries, Step step, CancellationToken token);

    Entries _entries;
    AsyncLock _transition;
    const bool _isTransitionParallel;
    int _clearCount = 0;
    Event<> _changed;
};

}  // namespace Kavo::Core

/*
 * Moves entries between shown and suspended, and notes in an entry which others it has suspended.
 * A push fills that list; a close resumes what is on it, or hands it to an entry that still covers
 * the same. The asynchronous methods enter `_transition` before they look at the chain, so they
 * see the state that the previous transition left. The synchronous ones don't wait and can cut in
 * between two steps, so entries are copied and looked up again after a wait.
 */
#include "Kavo/Core/Presentation/PresentationChain.h"

namespace Kavo::Core {

bool PresentationChain::HasPresentations() const {
    return std::ranges::any_of(_entries, [](const auto& entry) { return !entry->_isStanding; });
}

Ref<SuspendToken> PresentationChain::Find(const PresentationKey& key) const {
    auto found = std::ranges::find_if(_entries, [&](const auto& entry) { return entry->Key() == key; });
    return found == _entries.end() ? nullptr : *found;
}

void PresentationChain::Register(Ref<SuspendToken> entry) {
    // Standing entries don't count as presentations, and the methods that drop history pass over
    // them.
    entry->_isStanding = true;
    _entries.push_back(std::move(entry));
}

void PresentationChain::RegisterScreen(Ref<SuspendToken> entry) {
    entry->_isScreen = true;
    for (const auto& other : _entries) {
        if (other->_isHidingScreen && !other->_isSuspended) {
            // All that hide the screen take it on their lists, so whichever closes last can bring
            // it back. On no list, it would stay suspended.
            other->_suspendedByThis.push_back(entry);
            entry->_isSuspended = true;
        }
    }
    Register(std::move(entry));
}

void PresentationChain::Unregister(const Ref<SuspendToken>& entry) {
    Remove(entry);
    _changed.RaiseReporting();
}

void PresentationChain::Clear() {
    // Tells a push that is still waiting for its handlers that the chain it began with is gone.
    _clearCount++;
    // Goes through a copy, because Remove() erases from `_entries`.
    for (const auto& entry : Entries(_entries)) {
        Remove(entry);
    }
    _changed.RaiseReporting();
}

void PresentationChain::Remove(const Ref<SuspendToken>& entry) {
    // The argument may refer to an element of `_entries`, which the erase overwrites or destroys.
    // The copy also keeps the entry alive for the cancel, which comes last so that whoever reacts
    // to it no longer finds the entry in the chain.
    auto discarded = entry;
    std::erase(_entries, discarded);
    discarded->_discard.Cancel();
}

// Removes the suspended entries above the topmost one that is shown. They were covered when that came back to the
// front, and are not shown again.
void PresentationChain::DropForwardHistory() {
    auto topmost = std::ranges::find_if(_entries.rbegin(), _entries.rend(),
                                        [](const auto& entry) { return !entry->_isSuspended; });
    if (topmost != _entries.rend()) {
        // Copied, because a reference into `_entries` would not survive changes to it.
        DropEntriesAbove(Ref<SuspendToken>(*topmost));
    }
}

void PresentationChain::DropEntriesAbove(const Ref<SuspendToken>& entry) {
    for (const auto& above : Entries(std::ranges::find(_entries, entry), _entries.end())) {
        // Entries that are shown stay, such as one that was pushed later and covers nothing.
        if (above != entry && above->_isSuspended && !above->_isStanding) {
            Remove(above);
        }
    }
}

// Removes all popups and flows if none of them is shown or about to be. That happens when an entry that had come back
// to the front was itself covered as it closed: nobody resumes those that it had covered.
void PresentationChain::DropUnlessShown(const Entries& toResume) {
    auto pushed = Where([](const SuspendToken& entry) { return !entry._isStanding; });
    bool isAnyShown = std::ranges::any_of(pushed, [&](const auto& entry) {
        // Those in `toResume` are still marked as suspended here, but their turn comes next.
        return !entry->_isSuspended || std::ranges::find(toResume, entry) != toResume.end();
    });
    if (!isAnyShown) {
        std::ranges::for_each(pushed, [this](const auto& entry) { Remove(entry); });
    }
}

void PresentationChain::HandOver(const Entries& suspended, SuspendToken& suspender) {
    auto& held = suspender._suspendedByThis;
    // The list is searched as it grows, so an entry gets on it once. On it twice, it would be
    // resumed twice.
    std::ranges::copy_if(suspended, std::back_inserter(held),
                         [&](const auto& entry) { return std::ranges::find(held, entry) == held.end(); });
}

PresentationChain::Entries PresentationChain::ThoseHidingScreen(const Entries& toResume) const {
    Entries hiding;
    std::ranges::copy_if(_entries, std::back_inserter(hiding), [&](const auto& entry) {
        // A suspended entry that isn't coming back hides nothing now, so it must not keep the
        // screen away.
        return entry->_isHidingScreen && (!entry->_isSuspended || std::ranges::find(toResume, entry) != toResume.end());
    });
    return hiding;
}

Task<Ref<SuspendToken>> PresentationChain::PushAsync(PresentationKey key, Covering covering, CancellationToken token) {
    auto turn = co_await _transition.Enter(token);
    // Covering the others starts a new branch of history, so what an activation left suspended
    // above the shown entry goes. A push that leaves the others alone keeps it.
    if (covering.Others) {
        DropForwardHistory();
    }
    auto entry = Make<SuspendToken>(std::move(key));
    entry->_isHidingScreen = covering.Screen;
    // Collected before the new entry joins the chain, or it would be among those it covers.
    auto covered = Where([&](const SuspendToken& other) {
        return !other._isSuspended && (other._isScreen ? covering.Screen : covering.Others);
    });
    entry->_suspendedByThis = covered;

    if (_isTransitionParallel) {
        _entries.push_back(entry);
        // The turn moves into the task, so the push can return at once while the next transition
        // still waits for the handlers.
        entry->_transition = SuspendInTurnAsync(std::move(covered), std::move(token), std::move(turn));
    } else {
        auto clearCount = _clearCount;
        // If this throws, the entry has not been added, and SuspendAsync() has already brought
        // back the others.
        co_await SuspendAsync(std::move(covered), std::move(token));
        // Clear() came during the wait. Adding the entry now would put it over a display it wasn't
        // meant for.
        if (clearCount != _clearCount) {
            throw OperationCanceled();
        }
        _entries.push_back(entry);
    }
    _changed.RaiseReporting();
    co_return entry;
}

Task<> PresentationChain::ActivateAsync(Ref<SuspendToken> entry, CancellationToken token) {
    Entries resumed;
    // The caller may cancel until the transition begins, but not in the middle: the entry would be only half back, and
    // cover all others.
    auto shown = entry->DiscardToken();
    {
        auto turn = co_await _transition.Enter(std::move(token));
        // The entry may have been closed while this waited for its turn. Then `resumed` stays
        // empty and nothing runs.
        if (Holds(entry)) {
            auto isLeftAlone = [&](const SuspendToken& other) { return other._isScreen && !entry->_isHidingScreen; };
            // These are not put on the entry's list, so closing it doesn't bring them back. They
            // remain above or below as history until a push or a close drops them.
            auto covered = Where([&](const SuspendToken& other) {
                return &other != entry.get() && !other._isSuspended && !isLeftAlone(other);
            });
            resumed = Where([&](const SuspendToken& other) {
                return other._isSuspended && (&other == entry.get() || isLeftAlone(other));
            });
            co_await SuspendAndResumeAsync(std::move(covered), resumed, shown);
        }
    }
    // Runs after the turn is given back, so a handler may start a transition of its own and wait
    // for it without blocking itself.
    co_await RunAsync(std::move(resumed), &SuspendToken::RunResumedAsync, std::move(shown));
}

Task<> PresentationChain::CloseAsync(Ref<SuspendToken> entry, CancellationToken token) {
    Entries resumed;
    {
        auto turn = co_await _transition.Enter(token);
        if (!Holds(entry)) {
            co_return;
        }
        Entries covered;
        if (entry->_isSuspended) {
            // What this entry has suspended is later resumed by the entry that covers it.
            for (const auto& suspender : _entries) {
                const auto& suspended = suspender->_suspendedByThis;
                if (std::ranges::find(suspended, entry) != suspended.end()) {
                    // Say A hides the screen and B covers A. Closing A puts the screen on B's
                    // list, and closing B then resumes it.
                    HandOver(entry->_suspendedByThis, *suspender);
                }
            }
            Remove(entry);
        } else {
            DropEntriesAbove(entry);
            Remove(entry);
            // Some on the list may have been closed since, or resumed by another call, and must
            // not be resumed again.
            std::ranges::copy_if(entry->_suspendedByThis, std::back_inserter(resumed),
                                 [&](const auto& other) { return Holds(other) && other->_isSuspended; });
            DropUnlessShown(resumed);
            if (auto hiding = ThoseHidingScreen(resumed); !hiding.empty()) {
                // A screen can be visible although an entry hides it, for example after
                // RevealScreenAsync(). It is covered again here.
                covered = Where([](const SuspendToken& other) { return other._isScreen && !other._isSuspended; });
                // Moves the screens to the end and keeps the order within both groups. `screens`
                // points into `resumed`, so they are handed over before they are erased.
                auto screens =
                    std::ranges::stable_partition(resumed, [](const auto& other) { return !other->_isScreen; });
                // These entries still hide the screen, so the last of them brings it back.
                for (const auto& other : hiding) {
                    HandOver({screens.begin(), screens.end()}, *other);
                    HandOver(covered, *other);
                }
                resumed.erase(screens.begin(), screens.end());
            }
        }
        // The entry is already gone, so listeners are told even if a handler fails. The failure
        // then goes on to the caller and skips the resumed handlers.
        auto outcome = co_await Settled(SuspendAndResumeAsync(std::move(covered), resumed, token));
        _changed.RaiseReporting();
        outcome.Rethrow();
    }
    co_await RunAsync(std::move(resumed), &SuspendToken::RunResumedAsync, std::move(token));
}

Task<> PresentationChain::RevealScreenAsync(CancellationToken token) {
    Entries resumed;
    {
        auto turn = co_await _transition.Enter(token);
        // The lists of those that hide the screens are left as they are, since a later close skips
        // what is no longer suspended.
        resumed = Where([](const SuspendToken& entry) { return entry._isScreen && entry._isSuspended; });
        co_await RunAsync(resumed, &SuspendToken::ResumeAsync, token);
    }
    co_await RunAsync(std::move(resumed), &SuspendToken::RunResumedAsync, std::move(token));
}

Task<> PresentationChain::SuspendAsync(Entries entries, CancellationToken token) {
    // Newest first, the reverse of the order in which entries are resumed.
    auto outcome = co_await Settled(
        RunAsync(Entries(entries.rbegin(), entries.rend()), &SuspendToken::SuspendAsync, std::move(token)));
    if (!outcome.IsCompleted()) {
        std::erase_if(entries, [](const auto& entry) { return !entry->_isSuspended; });
        // Runs without a token: what has been suspended must come back even if the caller has
        // cancelled.
        co_await RunAsync(std::move(entries), &SuspendToken::ResumeAsync, {});
        outcome.Rethrow();
    }
}

// Holds the turn, so the next transition waits until this ends.
Task<> PresentationChain::SuspendInTurnAsync(Entries entries, CancellationToken token, AsyncLock::Hold) {
    co_await SuspendAsync(std::move(entries), std::move(token));
}

Task<> PresentationChain::SuspendAndResumeAsync(Entries toSuspend, Entries toResume, CancellationToken token) {
    if (_isTransitionParallel) {
        co_await WhenAll(SuspendAsync(std::move(toSuspend), token),
                         RunAsync(std::move(toResume), &SuspendToken::ResumeAsync, token));
    } else {
        // If this fails, the next line isn't reached, and nothing new appears over what was
        // brought back.
        co_await SuspendAsync(std::move(toSuspend), token);
        co_await RunAsync(std::move(toResume), &SuspendToken::ResumeAsync, token);
    }
}

Task<> PresentationChain::RunAsync(Entries entries, Step step, CancellationToken token) {
    std::vector<Task<>> running;
    for (const auto& entry : entries) {
        // In sequence, a handler starts only when the one before has ended, and a failure keeps
        // the rest from starting. In parallel, all are started before any is awaited.
        auto task = (entry.get()->*step)(token);
        if (_isTransitionParallel) {
            running.push_back(std::move(task));
        } else {
            co_await std::move(task);
        }
    }
    co_await WhenAll(std::move(running));
}

}  // namespace Kavo::Core

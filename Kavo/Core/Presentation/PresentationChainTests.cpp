/*
 * Tests the chain by a journal in which the owners of entries write "-name" when they hide,
 * "+name" when they show themselves again and "!name" in their resumed handler, so order is
 * checked along with content. The fixture registers a screen, and its helpers start a transition
 * and then step the game until the handlers, which take a frame each, have ended. The chain runs
 * in sequence except in the test that makes a parallel one. Keys are compared in a test of their
 * own, without a game.
 */
#include "Kavo/Core/Presentation/PresentationChain.h"

#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The owner of an entry: takes a frame to hide and to show itself.
class Shown final : public Object {
public:
    Shown(std::string name, std::vector<std::string>& journal) : _name(std::move(name)), _journal(journal) {}

    void Own(Ref<SuspendToken> entry) {
        Entry = std::move(entry);
        Entry->SetHandlers(this, &Shown::SuspendAsync, &Shown::ResumeAsync);
        Entry->SetResumedHandler(this, &Shown::ResumedAsync);
    }

    Ref<SuspendToken> Entry;
    bool FailsToSuspend = false;

private:
    Task<> SuspendAsync(CancellationToken token) {
        // Waits before it writes, so a cancelled token would leave no trace in the journal.
        co_await NextFrame(token);
        _journal.push_back("-" + _name);
        // Thrown after the write, so a refusal to hide is still in the journal as "-name".
        if (FailsToSuspend) {
            throw InvalidOperationError("stays");
        }
    }
    Task<> ResumeAsync(CancellationToken token) {
        co_await NextFrame(token);
        _journal.push_back("+" + _name);
    }
    Task<> ResumedAsync(CancellationToken) {
        _journal.push_back("!" + _name);
        return ReadyTask();
    }

    std::string _name;
    std::vector<std::string>& _journal;
};

class PresentationChainTests : public testing::Test {
protected:
    // A Popup suspends both the screen and the others, a Flow only the screen, and a Layer
    // nothing.
    static constexpr Covering Popup{.Others = true, .Screen = true};
    static constexpr Covering Flow{.Screen = true};
    static constexpr Covering Layer{};

    PresentationChainTests() {
        screen = Make<Shown>("screen", journal);
        screen->Own(Make<SuspendToken>());
        chain->RegisterScreen(screen->Entry);
    }

    Task<Ref<SuspendToken>> PushEntry(Covering covering, CancellationToken token = {}) {
        auto push = chain->PushAsync(PresentationKey(), covering, std::move(token));
        game.Step(0.2);
        return push;
    }
    Ref<Shown> Push(std::string name, Covering covering) {
        auto shown = Make<Shown>(std::move(name), journal);
        // The handlers are set after the push, which is early enough, because a push runs only
        // those of the entries it covers. value() throws if the push has not succeeded.
        shown->Own(PushEntry(covering).State()->Value.value());
        return shown;
    }
    void Close(const Ref<Shown>& shown) {
        Forget(chain->CloseAsync(shown->Entry, {}));
        game.Step(0.2);
    }
    void Activate(const Ref<Shown>& shown) {
        Forget(chain->ActivateAsync(shown->Entry, {}));
        game.Step(0.2);
    }
    std::vector<std::string> TakeJournal() { return std::exchange(journal, {}); }

    TestGame game;
    // Declared before the chain and the screen, which are destroyed first: the owners keep a
    // reference to it.
    std::vector<std::string> journal;
    Ref<PresentationChain> chain = Make<PresentationChain>();
    Ref<Shown> screen;
};

}  // namespace

TEST_F(PresentationChainTests, WhatIsCoveredComesBack) {
    EXPECT_FALSE(chain->HasPresentations());
    auto first = Push("first", Popup);
    auto second = Push("second", Popup);
    auto layer = Push("layer", Layer);
    EXPECT_TRUE(chain->HasPresentations());
    // The second popup finds the screen already suspended and covers only the first. The layer
    // adds nothing.
    EXPECT_THAT(TakeJournal(), ElementsAre("-screen", "-first"));

    Close(layer);
    EXPECT_THAT(TakeJournal(), IsEmpty());
    Close(second);
    // The screen is on the list of the first popup, not of the second, so it stays hidden here.
    EXPECT_THAT(TakeJournal(), ElementsAre("+first", "!first"));
    EXPECT_TRUE(second->Entry->DiscardToken().IsCancelled());
    Close(first);
    EXPECT_THAT(TakeJournal(), ElementsAre("+screen", "!screen"));
    EXPECT_FALSE(chain->HasPresentations());
}

TEST_F(PresentationChainTests, TheLastThatHidesTheScreenBringsItBack) {
    for (auto behaviour : {Popup, Flow}) {
        auto first = Push("first", behaviour);
        auto second = Push("second", behaviour);
        TakeJournal();
        Close(first);
        // Of two popups, the first is suspended when it closes, and its list goes to the second,
        // which covers it. Of two flows, the first is still shown, and the screen goes to the
        // second as the one that still hides it.
        EXPECT_THAT(TakeJournal(), IsEmpty());
        Close(second);
        EXPECT_THAT(TakeJournal(), ElementsAre("+screen", "!screen"));
    }
}

TEST_F(PresentationChainTests, TheScreenStaysHiddenWhileAnythingHidesIt) {
    auto flow = Push("flow", Flow);
    auto popup = Push("popup", Popup);
    EXPECT_THAT(TakeJournal(), ElementsAre("-screen", "-flow"));
    Close(popup);
    EXPECT_THAT(TakeJournal(), ElementsAre("+flow", "!flow"));

    auto next = Make<Shown>("next", journal);
    next->Own(Make<SuspendToken>());
    chain->RegisterScreen(next->Entry);
    // Registered while the flow is shown, so it starts out hidden and none of its handlers run.
    EXPECT_TRUE(next->Entry->IsSuspended());
    EXPECT_THAT(TakeJournal(), IsEmpty());

    Forget(chain->RevealScreenAsync({}));
    game.Step(0.2);
    // Both screens are in the chain and suspended. The resumed handlers wait until both are back.
    EXPECT_THAT(TakeJournal(), ElementsAre("+screen", "+next", "!screen", "!next"));
}

TEST_F(PresentationChainTests, GoingBackToAnEntryEndsWhatWasOpenedAfterIt) {
    auto first = Push("first", Popup);
    auto second = Push("second", Popup);
    TakeJournal();
    Activate(first);
    EXPECT_THAT(TakeJournal(), ElementsAre("-second", "+first", "!first"));
    // The second popup is only covered and could still be brought back.
    EXPECT_FALSE(second->Entry->DiscardToken().IsCancelled());

    auto third = Push("third", Popup);
    // The new popup covers others, which ends the forward history above the first.
    EXPECT_TRUE(second->Entry->DiscardToken().IsCancelled());
    EXPECT_THAT(TakeJournal(), ElementsAre("-first"));
}

TEST_F(PresentationChainTests, WhatNobodyBringsBackEndsWithTheLastThatIsShown) {
    auto first = Push("first", Popup);
    auto second = Push("second", Popup);
    Activate(first);
    auto layer = Push("layer", Layer);
    // The layer is the topmost that is shown, and the second popup lies below it, so this push
    // doesn't drop that one.
    auto third = Push("third", Popup);
    Close(first);
    Close(third);
    // The layer is about to come back, so something is still shown and the second popup may stay.
    EXPECT_FALSE(second->Entry->DiscardToken().IsCancelled());
    // Now only the second popup is left, suspended and on nobody's list, so it is removed rather
    // than kept unseen.
    Close(layer);
    EXPECT_TRUE(second->Entry->DiscardToken().IsCancelled());
    EXPECT_FALSE(chain->HasPresentations());
}

TEST_F(PresentationChainTests, WhoGivesUpLeavesNoEntryHalfShown) {
    auto first = Push("first", Popup);
    auto second = Push("second", Popup);
    TakeJournal();
    CancellationSource source;
    Forget(chain->ActivateAsync(first->Entry, source.Token()));
    // One frame in, the transition has begun, and from then on only the entry's own discard token
    // can stop it.
    game.StepFrame();
    source.Cancel();
    game.Step(0.2);
    EXPECT_THAT(TakeJournal(), ElementsAre("-second", "+first", "!first"));
}

TEST_F(PresentationChainTests, APushThatFailsLeavesEverythingAsItWas) {
    auto first = Push("first", Popup);
    auto layer = Push("layer", Layer);
    TakeJournal();
    first->FailsToSuspend = true;
    EXPECT_EQ(Describe(PushEntry(Popup).State()->Error()), "InvalidOperationException : stays");
    // Hidden from the newest down and brought back from the oldest up. The first popup is resumed
    // too, since it counts as suspended although its handler threw.
    EXPECT_THAT(TakeJournal(), ElementsAre("-layer", "-first", "+first", "+layer"));

    // The screen changes while the push still waits for the others to go.
    first->FailsToSuspend = false;
    auto push = chain->PushAsync(PresentationKey(), Popup, {});
    // The push holds the turn, so this close has to wait behind it.
    auto waiting = chain->CloseAsync(first->Entry, {});
    chain->Clear();
    EXPECT_TRUE(first->Entry->DiscardToken().IsCancelled());
    game.Step(0.2);
    // Clear() came during the push, which therefore gives up. The close gets its turn next, no
    // longer finds its entry and ends without an error.
    EXPECT_EQ(push.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(waiting.Status(), TaskStatus::Completed);
    EXPECT_FALSE(chain->HasPresentations());
}

TEST_F(PresentationChainTests, AListenerThatFailsKeepsNothingHidden) {
    const auto listening = chain->Changed().Subscribe([] { throw InvalidOperationError("deaf"); });
    auto popup = Push("popup", Popup);
    Close(popup);
    EXPECT_THAT(TakeJournal(), ElementsAre("-screen", "+screen", "!screen"));
    // One error for the push and one for the close, both reported and neither thrown at the
    // caller.
    EXPECT_EQ(TestGame::TakeErrors().size(), 2u);
}

TEST_F(PresentationChainTests, AParallelPushReturnsAtOnceAndHoldsItsTurn) {
    chain = Make<PresentationChain>(true);
    chain->RegisterScreen(screen->Entry);
    auto push = chain->PushAsync(PresentationKey(), Popup, {});
    // Read before any frame has passed: a parallel push has its entry at once.
    auto entry = push.State()->Value.value();
    auto close = chain->CloseAsync(entry, {});
    EXPECT_FALSE(entry->Transition().IsFinished());
    EXPECT_THAT(TakeJournal(), IsEmpty());
    game.Step(0.2);
    // The close waited for the push to finish hiding the screen, or "+screen" could have come
    // before "-screen".
    EXPECT_THAT(TakeJournal(), ElementsAre("-screen", "+screen", "!screen"));
    EXPECT_EQ(close.Status(), TaskStatus::Completed);
}

TEST(PresentationKeyTests, ArgumentsAreComparedByValueWhereTheyCanBe) {
    // Has no operator==, so two keys with equal contents don't match, and only the same argument
    // object does.
    struct Plain {
        int Value;
    };
    auto of = [](auto argument) {
        return PresentationKey(TypeIdOf<Shown>, std::make_shared<decltype(argument)>(argument));
    };
    auto plain = of(Plain{1});
    auto shared = std::make_shared<Plain>(1);
    EXPECT_TRUE(of(1) == of(1));
    // The keys wrap the pointer in two different holders, but shared pointers can be compared, so
    // they match.
    EXPECT_TRUE(of(shared) == of(shared));
    EXPECT_TRUE(plain == plain);
    EXPECT_FALSE(plain == of(Plain{1}));
    EXPECT_FALSE(of(1) == of(2));
    EXPECT_FALSE(of(1) == PresentationKey(TypeIdOf<Shown>));
    EXPECT_FALSE(of(1) == PresentationKey(TypeIdOf<Plain>, std::make_shared<int>(1)));
    EXPECT_TRUE(PresentationKey(TypeIdOf<Shown>) == PresentationKey(TypeIdOf<Shown>));
    // An empty key matches nothing, not even another empty one, so the entries pushed in these
    // tests are never taken for the same.
    EXPECT_FALSE(PresentationKey() == PresentationKey());
}

}  // namespace Kavo::Core

/*
 * Tests popups from the request to the answer, with the real host, chain and backdrop. Questions
 * opens popups named after their argument, taps their button by that name and lists what can be
 * seen, from back to front. Ask() and Answer() each let a second pass, so that transitions are
 * over when they return; tests that need a popup in the middle of loading call ShowAsync()
 * directly. The last test repeats one scenario with an interruption at each moment.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/BreakIn.h"
#include "Engine/UI/Button.h"

#include "Kavo/Core/Controllers/SuspendableViewController.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/UI/BaseView.h"

namespace Kavo::Core {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class QuestionPopupView : public BaseView {
public:
    Handle<Button> _answerButton;
    BOOST_DESCRIBE_CLASS(QuestionPopupView, (BaseView), (), (), (_answerButton))
};
COMPONENT(QuestionPopupView);

// A popup whose view is named after its argument. Its result is "answer to" and that name.
class QuestionPopupController final : public SuspendableViewController<std::string, std::string> {
public:
    QuestionPopupController(Ref<UIPlaceholder> placeholder, Ref<ISuspendToken> entry)
        : _placeholder(std::move(placeholder)), _entry(std::move(entry)) {}

private:
    void OnStart() override {
        SuspendableViewController::OnStart();
        // Thrown before a view is loaded, for the case of a popup that fails on its way in.
        if (Args() == "fails") {
            throw InvalidOperationError("no question");
        }
        // Closes before there is a view, so the result has to arrive although nothing was shown.
        if (Args() == "answered") {
            Close("nothing to show");
        }
    }
    Task<> FlowAsync(CancellationToken token) override {
        auto view = co_await LoadViewAsync<QuestionPopupView>("Question", _placeholder->PopupsContainer, token);
        // Seen() lists this name and Answer() builds the path of the button from it, so two open
        // popups with equal arguments cannot be told apart.
        view->Owner().SetName(Args());
        _answered = view->_answerButton->Clicked.Subscribe(this, &QuestionPopupController::OnAnswer);
        co_await ShowViewUnlessSuspendedAsync(token);
    }
    void OnAnswer() {
        EXPECT_TRUE(_entry);
        Close("answer to " + Args());
        // The first result counts: tests expect "answer to first", not this one.
        Close("too late");
    }

    Ref<UIPlaceholder> _placeholder;
    Ref<ISuspendToken> _entry;
    Subscription _answered;
};

// The popup host, with helpers that open question popups and answer them.
struct Questions {
    Questions() {
        Assets::Add("Question", R"({ "QuestionPopupView": {}, "use": "Styles/Popup" })");
        // Lets tests read from `screen` whether the chain has suspended what lies under the
        // popups.
        popups.Resolve<IPresentationChain>()->RegisterScreen(screen);
    }

    Task<std::string> Ask(std::string question, ShowingBehaviour behaviour = {}, CancellationToken token = {}) {
        auto answer = popups.Show->ShowAsync<QuestionPopupController>(std::move(question), std::move(token), behaviour);
        // Gives the popup time to load and appear. The task is returned unfinished, unless the
        // popup has ended by itself.
        popups.Game.Step(1);
        return answer;
    }
    void Answer(const std::string& question) {
        popups.Game.Tap(question + "/_answerButton");
        popups.Game.Step(1);
    }
    // The popups and backdrops that can be seen, from the back to the front.
    std::vector<std::string> Seen() {
        std::vector<std::string> seen;
        for (const auto& child : popups.Resolve<UIPlaceholder>()->PopupsContainer->Children()) {
            // Covered popups stay in the container but are inactive, so they must be left out.
            if (child->IsActiveSelf()) {
                seen.push_back(child->Name());
            }
        }
        return seen;
    }
    void ExpectNothingLeft() {
        EXPECT_THAT(Seen(), IsEmpty());
        EXPECT_FALSE(popups.Show->HasActivePopup());
        EXPECT_FALSE(popups.Resolve<IPresentationChain>()->HasPresentations());
        EXPECT_FALSE(popups.Resolve<IPopupOverlayManager>()->IsOverlayVisible());
        // The root's first child is the popups scope, and each popup has its scope below that, as
        // in "root / popups / question_popup". None may remain.
        EXPECT_THAT(popups.Resolve<ScopeNode>()->Children().front()->Children(), IsEmpty());
    }

    TestPopups popups;
    Ref<SuspendToken> screen = Make<SuspendToken>();
};

class PopupTests : public testing::Test, protected Questions {};

}  // namespace

TEST_F(PopupTests, APopupCoversWhatIsThereAndGivesItBack) {
    auto first = Ask("first");
    EXPECT_THAT(Seen(), ElementsAre("PopupOverlay", "first"));
    EXPECT_TRUE(screen->IsSuspended());
    EXPECT_TRUE(popups.Show->HasActivePopup());
    EXPECT_EQ(popups.Resolve<ScopeNode>()->Children()[0]->Children()[0]->Path(), "root / popups / question_popup");

    auto second = Ask("second");
    EXPECT_THAT(Seen(), ElementsAre("PopupOverlay", "second"));
    Answer("second");
    EXPECT_EQ(second.State()->Value, "answer to second");
    // The first popup is active again without a new request, and the screen stays suspended as
    // long as it is open.
    EXPECT_THAT(Seen(), ElementsAre("PopupOverlay", "first"));
    EXPECT_TRUE(screen->IsSuspended());

    Answer("first");
    EXPECT_EQ(first.State()->Value, "answer to first");
    EXPECT_FALSE(screen->IsSuspended());
    ExpectNothingLeft();
}

TEST_F(PopupTests, APopupThatIsCoveredWhileItLoadsShowsLater) {
    // No time passes before the second request, so this popup is covered before its view has been
    // loaded.
    auto first = popups.Show->ShowAsync<QuestionPopupController>("first");
    auto second = Ask("second");
    EXPECT_THAT(Seen(), ElementsAre("PopupOverlay", "second"));
    Answer("second");
    EXPECT_THAT(Seen(), ElementsAre("PopupOverlay", "first"));
    Answer("first");
    ExpectNothingLeft();
}

TEST_F(PopupTests, APopupAppearsHoweverFarTheOneBeforeHasClosed) {
    // Moves the second request through the closing of the first, one frame at a time: from 0 / 60
    // = 0 s up to 39 / 60 = 0.65 s after the tap.
    for (int frames = 0; frames < 40; frames++) {
        auto closing = Ask("closing");
        popups.Game.Tap("closing/_answerButton");
        popups.Game.Step(frames / 60.0);
        auto next = Ask("next");
        EXPECT_TRUE(closing.IsFinished());
        // Stops at the first moment that goes wrong and prints its frame count.
        ASSERT_THAT(Seen(), ElementsAre("PopupOverlay", "next")) << frames;
        Answer("next");
        ExpectNothingLeft();
        EXPECT_FALSE(screen->IsSuspended());
    }
}

TEST_F(PopupTests, TheSamePopupIsShownOnce) {
    auto one = Ask("same");
    auto another = Ask("other");
    // An equal argument makes an equal key, so this joins `one` and brings it in front of "other"
    // instead of opening a third popup.
    auto joined = Ask("same");
    EXPECT_THAT(Seen(), ElementsAre("PopupOverlay", "same"));
    // As a child, the same question is not joined but opened a second time.
    auto onTop = Ask("same", ShowingBehaviour::Child());
    EXPECT_THAT(Seen(), ElementsAre("PopupOverlay", "same", "same"));
    // Both popups are called "same" now. The front one is renamed so that the tap below finds the
    // right button.
    popups.Resolve<UIPlaceholder>()->PopupsContainer->Children().back()->SetName("on top");
    Answer("on top");
    EXPECT_TRUE(onTop.IsFinished());

    Answer("same");
    EXPECT_EQ(one.State()->Value, "answer to same");
    EXPECT_EQ(joined.State()->Value, "answer to same");
    EXPECT_EQ(another.Status(), TaskStatus::Cancelled);  // it was opened after "same", and ends with that
    ExpectNothingLeft();
}

TEST_F(PopupTests, NoBackdropStaysOverAPopupThatIsCalledBack) {
    auto called = Ask("called");
    // This request and the next get no frame of their own, so all three changes of the chain
    // overlap when "called" is asked for again.
    auto covering = popups.Show->ShowAsync<QuestionPopupController>("covering");
    auto onTop = popups.Show->ShowAsync<QuestionPopupController>("on top", {}, ShowingBehaviour::OnTop());
    auto again = Ask("called");
    EXPECT_THAT(Seen(), ElementsAre("PopupOverlay", "called"));
    Answer("called");
    EXPECT_EQ(again.State()->Value, "answer to called");
}

TEST_F(PopupTests, HoweverAPopupEndsNothingStays) {
    EXPECT_EQ(Describe(Ask("fails").State()->Error()), "InvalidOperationException : no question");
    ExpectNothingLeft();
    EXPECT_EQ(Ask("answered").State()->Value, "nothing to show");
    ExpectNothingLeft();

    CancellationSource source;
    auto cancelled = Ask("cancelled", ShowingBehaviour::OnTop(), source.Token());
    source.Cancel();
    // The caller is released at once, without a frame; the half second after it is for the popup
    // to leave the screen.
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    popups.Game.Step(0.5);
    // The token is cancelled before the request, which must end the same way and leave nothing
    // behind.
    EXPECT_EQ(Ask("too late", {}, source.Token()).Status(), TaskStatus::Cancelled);
    ExpectNothingLeft();
}

TEST_F(PopupTests, SomeWaitUntilTheAppIsIdle) {
    auto normal = Ask("normal", ShowingBehaviour::WhenIdle(PresentationPriority::Normal));
    // Asked for later but shown first: the priority decides, not the order of the requests.
    auto high = Ask("high", ShowingBehaviour::WhenIdle(PresentationPriority::High));
    EXPECT_THAT(Seen(), IsEmpty());
    popups.Idle->SetIdle(true);
    popups.Game.Step(0.5);
    EXPECT_THAT(Seen(), ElementsAre("PopupOverlay", "high"));
    Answer("high");
    // Can be tapped because the step in the previous Answer() was long enough for the waiting
    // popup to take its turn.
    Answer("normal");
    ExpectNothingLeft();
}

TEST_F(PopupTests, ATreeMayEndWhilePopupsAreOpen) {
    auto covered = Ask("covered");
    auto shown = Ask("shown");
    // Not stepped, so the tree ends with one popup covered, one shown and one still loading.
    auto loading = popups.Show->ShowAsync<QuestionPopupController>("loading");
    popups.Root->Dispose();
    for (const auto& task : {covered, shown, loading}) {
        // Checked without a frame in between: disposing the tree must settle the tasks itself.
        EXPECT_EQ(task.Status(), TaskStatus::Cancelled);
    }
}

TEST_F(PopupTests, AllPopupsEndWithTheirHost) {
    auto first = Ask("first");
    auto second = Ask("second");
    // The app is not idle here, so this request waits outside the chain.
    auto waiting = Ask("waiting", ShowingBehaviour::WhenIdle(PresentationPriority::Normal));
    auto changes = 0;
    auto changed = popups.Resolve<IPresentationChain>()->Changed().Subscribe([&] { changes++; });
    popups.Host->Dispose();
    for (const auto& task : {first, second, waiting}) {
        EXPECT_EQ(task.Status(), TaskStatus::Cancelled);
    }
    // One change for each of the two popups in the chain; the waiting one has no entry that could
    // leave.
    EXPECT_EQ(changes, 2);
    EXPECT_TRUE(screen->IsSuspended());  // nothing is resumed any more
    EXPECT_FALSE(popups.Resolve<IPresentationChain>()->HasPresentations());
    EXPECT_THAT(popups.Resolve<ScopeNode>()->Children(), IsEmpty());
    popups.Game.StepFrame();
    EXPECT_THAT(Seen(), IsEmpty());
    // The exception comes from the call itself and not through the task, since the command looks
    // for its host before any task is made.
    EXPECT_THROW((void)popups.Show->ShowAsync<QuestionPopupController>("late"), InvalidOperationError);
}

// Each case happens once at every moment: while one of the popups loads, appears, covers the other, closes or comes
// back.
TEST(PopupBreakInTests, WhateverHappensEachPopupIsAnsweredAndNothingStays) {
    struct Case {
        const char* Name;
        std::function<void(Questions&, CancellationSource&)> Act;
        // Set where the host is gone afterwards, so that no further popup can be asked for.
        bool EndsAll = false;
    };
    const Case cases[] = {
        {"the caller gives up", [](Questions&, CancellationSource& caller) { caller.Cancel(); }},
        {"another one is asked for",
         [](Questions& game, CancellationSource&) {
             Forget(game.popups.Show->ShowAsync<QuestionPopupController>("another"));
         }},
        {"the first one is called back",
         [](Questions& game, CancellationSource&) {
             Forget(game.popups.Show->ShowAsync<QuestionPopupController>("first"));
         }},
        {"the popups end", [](Questions& game, CancellationSource&) { game.popups.Host->Dispose(); }, true},
        {"the app restarts", [](Questions& game, CancellationSource&) { game.popups.Root->Dispose(); }, true},
    };
    for (const auto& [name, act, endsAll] : cases) {
        SCOPED_TRACE(name);
        BreakIn::AtEachFrame([&](BreakIn& breakIn) {
            // Built anew for each moment, because some cases dispose the host or the whole tree.
            Questions game;
            CancellationSource caller;
            auto pass = [&](int frames) {
                for (int i = 0; i < frames; i++) {
                    game.popups.Game.StepFrame(0.1);
                }
            };
            breakIn.With(game.popups.Game, [&] { act(game, caller); });
            auto first = game.popups.Show->ShowAsync<QuestionPopupController>("first", caller.Token());
            pass(3);
            Task<std::string> second;
            // Without a host ShowAsync() would throw, so `second` stays empty then, which the
            // check at the end allows for.
            if (!endsAll || !breakIn.Happened()) {
                second = game.popups.Show->ShowAsync<QuestionPopupController>("second");
            }
            pass(5);
            // At most ten turns, so that a popup that never leaves fails the checks below instead
            // of hanging the test.
            for (int turn = 0; turn < 10 && !game.Seen().empty(); turn++) {
                // The last name is the front one. If that is the backdrop, no popup can be tapped
                // yet and the turn just lets four frames pass.
                if (auto seen = game.Seen(); seen.back() != "PopupOverlay") {
                    game.popups.Game.Tap(seen.back() + "/_answerButton");
                }
                pass(4);
            }
            EXPECT_TRUE(first.IsFinished());
            EXPECT_TRUE(!second || second.IsFinished());
            // ExpectNothingLeft() asks the command for active popups, which throws once the host
            // has gone.
            if (!endsAll || !breakIn.Happened()) {
                game.ExpectNothingLeft();
            }
        });
    }
}

}  // namespace Kavo::Core

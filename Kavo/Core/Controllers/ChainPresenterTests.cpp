/*
 * Tests how popups enter, share and leave the presentation chain, driven by hand through
 * game.Step(). The fixture registers a screen that needs a frame to hide and another to come back,
 * so a test can look at a transition before it ends. Run() shows a popup that lasts until `answer`
 * is settled, and Join() waits for the same run through the shared `key`. Task states are read
 * directly, either after a step or right after the call that must have settled them.
 */
#include "Kavo/Core/Controllers/ChainPresenter.h"

#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"

namespace Kavo::Core {

namespace {

// Takes a frame to hide and to show itself.
class Screen final : public Object {
public:
    Task<> SuspendAsync(CancellationToken token) { return NextFrame(std::move(token)); }
    Task<> ResumeAsync(CancellationToken token) { return NextFrame(std::move(token)); }
};

class ChainPresenterTests : public testing::Test {
protected:
    ChainPresenterTests() {
        entry->SetHandlers(screen.get(), &Screen::SuspendAsync, &Screen::ResumeAsync);
        chain->RegisterScreen(entry);
    }
    // Shown until `answer` is set.
    Task<int> Run(PresentationKey key, CancellationToken token = {}) {
        return FromAny<int>(presenter->RunAsync(std::move(key), {.Others = true, .Screen = true}, std::move(token),
                                                [this](Ref<SuspendToken> shown, CancellationToken showing) {
                                                    last = std::move(shown);
                                                    // Ties the wait to the token of this showing, so
                                                    // that a dropped entry or a cancelled caller ends
                                                    // the run although `answer` is still open.
                                                    return ToAny(Attached(answer.Task(), std::move(showing)));
                                                }));
    }
    Task<int> Join(CancellationToken token = {}) { return FromAny<int>(presenter->ReuseAsync(key, std::move(token))); }

    TestGame game;
    Ref<Screen> screen = Make<Screen>();
    Ref<SuspendToken> entry = Make<SuspendToken>();
    Ref<PresentationChain> chain = Make<PresentationChain>();
    CancellationSource lifetime;
    // Built from `chain` and `lifetime`, which therefore have to be declared above it: members are
    // initialized in the order of their declaration.
    Ref<ChainPresenter> presenter = Make<ChainPresenter>(chain, lifetime.Token());
    PresentationKey key{TypeIdOf<Screen>};
    CompletionSource<int> answer;
    Ref<SuspendToken> last;
};

}  // namespace

TEST_F(ChainPresenterTests, ASecondRequestJoinsTheFirst) {
    auto run = Run(key);
    EXPECT_TRUE(presenter->CanReuse(key));
    auto early = Join();  // the first still waits for the screen to go
    game.Step(0.1);
    auto late = Join();
    CancellationSource source;
    auto impatient = Join(source.Token());
    source.Cancel();
    // Giving up ends this one wait only; `late` and `early` still get their 7 from the run below.
    EXPECT_EQ(impatient.Status(), TaskStatus::Cancelled);
    // A joined request that asks again at once must not get the old result.
    auto canJoinAgain = [](Task<int> joined, Ref<ChainPresenter> asked, PresentationKey again) -> Task<bool> {
        co_await joined;
        co_return asked->CanReuse(again);
    }(Join(), presenter, key);

    answer.TryComplete(7);
    // Read without a step in between: the waiting coroutine resumes within TryComplete(), so the
    // run must be off the list before its result is handed out.
    EXPECT_EQ(canJoinAgain.State()->Value, false);
    EXPECT_EQ(early.State()->Value, 7);
    EXPECT_EQ(late.State()->Value, 7);
    EXPECT_FALSE(presenter->CanReuse(key));
    EXPECT_FALSE(run.IsFinished());  // it waits until the screen is back
    game.Step(0.1);
    EXPECT_EQ(run.State()->Value, 7);
    EXPECT_FALSE(chain->HasPresentations());
    EXPECT_FALSE(entry->IsSuspended());
}

TEST_F(ChainPresenterTests, HoweverAPresentationEndsItsEntryGoes) {
    auto fail = [this] { answer.TryFail(std::make_exception_ptr(IoError("no"))); };
    auto drop = [this] { chain->Clear(); };
    CancellationSource caller;
    auto cancel = [&] { caller.Cancel(); };
    // The failure comes last because it settles `answer` for good, while the other two endings
    // leave it open for the next pass.
    for (auto [end, status] : std::initializer_list<std::pair<std::function<void()>, TaskStatus>>{
             {drop, TaskStatus::Cancelled}, {cancel, TaskStatus::Cancelled}, {fail, TaskStatus::Failed}}) {
        auto run = Run(key, caller.Token());
        game.Step(0.1);
        auto joined = Join();
        end();
        game.Step(0.1);
        // A cancelled source stays cancelled, so the next pass needs a new one. `cancel` holds the
        // variable by reference and thus reaches the new source.
        caller = CancellationSource();
        EXPECT_EQ(run.Status(), status);
        EXPECT_EQ(joined.Status(), TaskStatus::Cancelled);
        EXPECT_FALSE(chain->HasPresentations());
        EXPECT_FALSE(presenter->CanReuse(key));
    }
}

TEST_F(ChainPresenterTests, AnEntryWhoseCloseIsCutShortStillLeavesTheChain) {
    auto run = Run(key);
    game.Step(0.1);
    auto reveal = chain->RevealScreenAsync({});  // takes the chain's only turn
    answer.TryComplete(7);
    // The result is there, but closing the entry has to wait for the turn that `reveal` holds.
    EXPECT_TRUE(chain->HasPresentations());
    lifetime.Cancel();
    // No step since the cancellation: the entry leaves at once, and the result that was already
    // given is kept.
    EXPECT_EQ(run.State()->Value, 7);
    EXPECT_FALSE(chain->HasPresentations());
    game.Step(0.1);

    auto flow =
        presenter->RunHidingScreenAsync({}, [](CancellationToken token) { return NextFrame(std::move(token)); });
    game.Step(0.1);
    EXPECT_EQ(flow.Status(), TaskStatus::Completed);
    EXPECT_TRUE(entry->IsSuspended());  // nothing is resumed any more
}

TEST_F(ChainPresenterTests, AFailedTransitionEndsWhatIsShown) {
    chain = Make<PresentationChain>(true);
    // The presenter keeps the chain it was built with, so a new chain needs a new presenter, and
    // the screen has to be registered again.
    presenter = Make<ChainPresenter>(chain, lifetime.Token());
    chain->RegisterScreen(entry);
    CancellationSource caller;
    auto run = Run(key, caller.Token());
    EXPECT_TRUE(last);
    caller.Cancel();
    game.Step(0.1);
    EXPECT_EQ(run.Status(), TaskStatus::Cancelled);
    EXPECT_FALSE(chain->HasPresentations());
}

}  // namespace Kavo::Core

/*
 * Checks how screens replace one another when navigation events arrive, and what becomes of the
 * host when a screen or a transition fails. The fixture keeps a ScreenHostController running, and
 * the tests steer it by publishing events on the shared bus. ScreenHostController tracks an
 * impression whenever it enters a screen, so the tracked names serve as the record of screen
 * changes. Tests that care about the animations add their own handlers to the mediator, which lets
 * them hold a transition, end it or make it fail.
 */
#include <gmock/gmock.h>

#include "App/ScreenHostController.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Core/Testing/TestAudio.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

// A transition that lasts as long as the test likes.
class Transition final : public Object {
public:
    // Notes the target screen and then waits for Covered, which the test completes or fails. A
    // completed source stays completed, so a test that wants to wait again has to put in a new one
    // first.
    Task<> ShowAsync(TransitionShowAnimation animation, CancellationToken token) {
        Shown.push_back(animation.Screen);
        return Attached(Covered->Task(), std::move(token));
    }
    std::vector<Core::Screen> Shown;
    Ref<CompletionSource<>> Covered = std::make_shared<CompletionSource<>>();
};

// A lobby that does nothing but end the transition.
class TestLobby final : public Kavo::Features::Lobby::LobbyScopeController {
public:
    explicit TestLobby(Ref<IAnimationMediator> animations) : _animations(std::move(animations)) {}

    // Static, because the container creates the lobby and a test has no instance to set it on. It
    // outlives the test, so whoever sets it must reset it.
    static inline bool IsBroken = false;

private:
    void Install(ContainerBuilder&) override {}
    // Awaits the hide animation, so an error in a handler for it ends the lobby as well.
    Task<> FlowAsync(CancellationToken token) override {
        if (IsBroken) {
            throw InvalidOperationError("The lobby is broken.");
        }
        co_await _animations->AnimateAsync(TransitionHideAnimation{}, std::move(token));
    }

    Ref<IAnimationMediator> _animations;
};

}  // namespace

// Screens over a popup host, without an app around them.
class ScreenHostTests : public testing::Test {
protected:
    // Registers a lobby but no BingoScopeController, and the test of the failing room counts on
    // that room to fail. The members below resolve from this container, so it has to come first.
    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
        builder.Register<AnimationMediator>(Lifetime::Singleton).As<IAnimationMediator>();
        builder.Register<ScreenNavigationService>(Lifetime::Transient);
        builder.Register<ScreenStateHolder>(Lifetime::Singleton);
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        builder.Register<TestMusic>(Lifetime::Singleton).As<IBackgroundMusicService>();
        builder.Register<TestLobby>(Lifetime::Transient).As<Kavo::Features::Lobby::LobbyScopeController>();
    }};
    const Ref<IEventBus> _events = _popups.Resolve<IEventBus>();
    const Ref<ScreenStateHolder> _screens = _popups.Resolve<ScreenStateHolder>();
    const Ref<TestUiAnalytics> _analytics = _popups.Resolve<TestUiAnalytics>();
    // Starts the host last, when everything above is in place. It listens before the test body
    // begins, and its task shows whether it still runs.
    const Task<> _host = _popups.Root->ExecuteAndWaitResultAsync<ScreenHostController>();
};

// The test publishes two events. The third screen comes from the host itself, which answers the
// room's error with a lobby in the state AfterRoundError and keeps running.
TEST_F(ScreenHostTests, ARoomThatFailsLeadsBackToTheLobby) {
    const Annalo::CapturedLog log;
    std::vector<LobbyScreenState> states;
    auto navigation = _events->Subscribe<ScreenNavigationEvent>([&](const ScreenNavigationEvent& event) {
        if (const auto* lobby = std::get_if<LobbyScreenNavigationArgs>(&event.Args)) {
            states.push_back(lobby->LobbyScreenState);
        }
    });
    _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
    _popups.Game.Step(0.5);
    _events->Publish(ScreenNavigationEvent{RoomScreenNavigationArgs{}});
    _popups.Game.Step(0.5);

    EXPECT_THAT(states, ElementsAre(LobbyScreenState::Idle, LobbyScreenState::AfterRoundError));
    EXPECT_THAT(_analytics->Tracked, ElementsAre("Lobby", "Room", "Lobby"));
    EXPECT_EQ(_screens->PreviousScreen(), Core::Screen::Room);
    EXPECT_EQ(_screens->CurrentScreen(), Core::Screen::Lobby);
    EXPECT_FALSE(_host.IsFinished());
}

// A screen may only be entered once the transition covers the old one, so no impression is tracked
// until Covered completes. An event that asks for no transition enters its screen at once.
TEST_F(ScreenHostTests, TheScreenChangesBehindTheTransition) {
    const auto transition = Make<Transition>();
    const auto showing = _popups.Resolve<IAnimationMediator>()->AddHandler(transition.get(), &Transition::ShowAsync);
    _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
    EXPECT_THAT(transition->Shown, ElementsAre(Core::Screen::Lobby));
    EXPECT_THAT(_analytics->Tracked, IsEmpty());
    transition->Covered->TryComplete();
    EXPECT_THAT(_analytics->Tracked, ElementsAre("Lobby"));

    _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}, false});
    EXPECT_THAT(transition->Shown, SizeIs(1));
    EXPECT_THAT(_analytics->Tracked, SizeIs(2));

    // The app restarts while the transition is on its way.
    transition->Covered = std::make_shared<CompletionSource<>>();
    _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
    _popups.Root->Dispose();
    // The navigation wakes up after its host has stopped. Its token is cancelled by then, so the
    // count stays at 2.
    transition->Covered->TryComplete();
    EXPECT_THAT(_analytics->Tracked, SizeIs(2));
}

TEST_F(ScreenHostTests, TheScreenChangesWithoutItsTransitionToo) {
    const Annalo::CapturedLog log;
    const auto transition = Make<Transition>();
    const auto showing = _popups.Resolve<IAnimationMediator>()->AddHandler(transition.get(), &Transition::ShowAsync);
    _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
    transition->Covered->TryFail(std::make_exception_ptr(IoError("no picture")));
    EXPECT_THAT(_analytics->Tracked, ElementsAre("Lobby"));
}

// Entering the lobby clears the presentation chain, and this subscriber then disposes the root
// while ShowLobby() is still on the stack. The controller has to keep itself alive until that call
// returns.
TEST_F(ScreenHostTests, TheAppMayEndWithAPopupThatTheNextScreenTakesAway) {
    const auto ending = _popups.Resolve<IPresentationChain>()->Changed().Subscribe([this] { _popups.Root->Dispose(); });
    _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
    EXPECT_EQ(_host.Status(), TaskStatus::Cancelled);
}

TEST_F(ScreenHostTests, ALobbyThatIsCancelledByNobodyFailsTheHost) {
    struct Gone : Object {
        Task<> HideAsync(TransitionHideAnimation, CancellationToken) {
            // Waits a frame, so that the lobby is already running when the error reaches it.
            // Nobody has cancelled the lobby's token, so the host must not take this for an
            // ordinary change of screen.
            co_await NextFrame();
            throw DestroyedError("The cover is gone.");
        }
    };
    const Annalo::CapturedLog log;
    const auto gone = Make<Gone>();
    const auto hiding = _popups.Resolve<IAnimationMediator>()->AddHandler(gone.get(), &Gone::HideAsync);
    _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}, false});
    _popups.Game.Step(0.5);
    EXPECT_EQ(_host.Status(), TaskStatus::Failed);
}

TEST_F(ScreenHostTests, ALobbyThatFailsFailsTheHost) {
    const Annalo::CapturedLog log;
    TestLobby::IsBroken = true;
    // Mends the lobby when the test ends, whichever way it ends, so that later tests get a working
    // one.
    const Subscription mended([] { TestLobby::IsBroken = false; });
    _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
    _popups.Game.Step(0.5);
    EXPECT_EQ(_host.Status(), TaskStatus::Failed);
    // The failed host no longer listens to navigation events.
    _events->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{}});
    EXPECT_THAT(_analytics->Tracked, ElementsAre("Lobby"));
}

}  // namespace App

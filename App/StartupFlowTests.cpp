/*
 * Runs the start of the game against one recording object and checks the order of its steps, the
 * first screen, and how it ends on an error or a cancellation. Start() runs a new
 * StartupFlowController, whose calls reach Services and are written to Asked in order. The
 * navigation event that it publishes lands in _shown, so an empty _shown means that the player was
 * taken nowhere. Tests choose a step by the name that Services gives it, such as "rooms".
 */
#include "App/StartupFlowController.h"

#include <gmock/gmock.h>

#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Presentation/InputBlockOverlay.h"
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Features/Room/Testing/TestRoomServices.h"
#include "Kavo/Features/TermsConsentGate/ITermsConsentGateService.h"

namespace App {

using testing::ElementsAre;

namespace {

// Writes down what the start asks for, and fails or hangs where the test says so.
class Services final : public Object,
                       public Dev::IDevDeepLinkService,
                       public Ftue::IFtueProgressService,
                       public IDeletedAccountHandler,
                       public HardDeprecation::IHardDeprecationHandler,
                       public IStateRestoreService,
                       public IFeaturesManager,
                       public Room::IRoomDataInitializer,
                       public TermsConsentGate::ITermsConsentGateService,
                       public IInputBlockOverlay {
public:
    Task<> ExecuteBeforeAppStartAsync(CancellationToken) override { return ReadyTask(); }
    void StartListening() override {}
    void OnAppScopeCreated() override {}
    Task<> OnAppScopeInitializedAsync(CancellationToken token) override { return DoAsync("links", token); }
    Task<> OnAppDataInitializedAsync(CancellationToken) override { return ReadyTask(); }
    Event<>& ProgressUpdated() override { return _progressUpdated; }
    bool IsStepCompleted(std::string_view stepKey) const override { return stepKey == CompletedStep; }
    // Remembers only the latest step, which is enough because the start asks about a single one.
    // For the same reason, resetting one step clears everything.
    void CompleteStep(const std::string& stepKey) override { CompletedStep = stepKey; }
    void ResetStep(const std::string&) override { ResetAll(); }
    void ResetAll() override { CompletedStep.clear(); }
    bool IsAccountDeleted() const override { return IsDeleted; }
    void Start() override {}
    Task<> BlockIfRequiredAsync(CancellationToken token) override { return DoAsync("version", token); }
    Task<> RestoreAsync(CancellationToken token) override { return DoAsync("restore", token); }
    Task<> WaitForConfigsAsync(CancellationToken token) override { return DoAsync("configs", token); }
    Task<> InitializeAsync(CancellationToken token) override { return DoAsync("features", token); }
    Task<> WaitForFirstSyncAsync(CancellationToken) override { return ReadyTask(); }
    Task<> InitAsync(CancellationToken token) override { return DoAsync("rooms", token); }
    // The terms count as accepted already. This isn't written to Asked, so the gate doesn't appear
    // in the expected order.
    bool DidConsent() const override { return true; }
    void GrantConsent() override {}
    void Lock(std::string) override {}
    void Unlock(std::string_view) override {}

    std::string CompletedStep;
    bool IsDeleted = false;
    std::string FailsAt;
    std::string HangsAt;
    std::vector<std::string> Asked;

private:
    Event<> _progressUpdated;
    // Writes the name down before it fails or hangs, so Asked.back() is the step at which the
    // start stopped. As this is a coroutine, the error ends up in the returned task instead of
    // being thrown at the caller.
    Task<> DoAsync(std::string name, CancellationToken token) {
        Asked.push_back(name);
        if (name == FailsAt) {
            throw IoError("no " + name);
        }
        if (name == HangsAt) {
            // Ends normally when it is cancelled, as if all was well.
            co_await UntilCancelled(token);
        }
    }
};

}  // namespace

class StartupFlowTests : public testing::Test {
protected:
    // Uses the token of the current _turn, so a test that wants a fresh turn has to replace _turn
    // before this call.
    Task<> Start() { return _tree.Root->ExecuteAndWaitResultAsync<StartupFlowController>(_turn.Token()); }

    // A single Services object stands behind nine interfaces, so that calls to different services
    // share one list and their order can be compared. No test adds a handler for the splash
    // animation, so it doesn't delay the start.
    TestTree _tree{[](ContainerBuilder& builder) {
        builder.Register<EventBus>(Lifetime::Singleton).As<IEventBus>();
        builder.Register<AnimationMediator>(Lifetime::Singleton).As<IAnimationMediator>();
        builder.Register<Services>(Lifetime::Singleton)
            .As<Dev::IDevDeepLinkService, Ftue::IFtueProgressService, IDeletedAccountHandler,
                HardDeprecation::IHardDeprecationHandler, IStateRestoreService, IFeaturesManager,
                Room::IRoomDataInitializer, TermsConsentGate::ITermsConsentGateService, IInputBlockOverlay>();
        builder.Register<ShowPopupControllerCommand>(Lifetime::Singleton).As<IShowPopupControllerCommand>();
        builder.Register<Features::Room::TestRoomProgress>(Lifetime::Singleton)
            .As<Features::Room::IRoomProgressService>();
    }};
    CancellationSource _turn;
    const Ref<Services> _services = _tree.Resolve<Services>();
    // Declared before the subscription that fills it, so that it is destroyed after it.
    std::vector<ScreenNavigationEvent> _shown;
    const Subscription _navigation = _tree.Resolve<IEventBus>()->Subscribe<ScreenNavigationEvent>(
        [this](const ScreenNavigationEvent& event) { _shown.push_back(event); });
};

// Only a player in room 1 with the welcome step open and an account that isn't deleted begins in a
// room.
TEST_F(StartupFlowTests, NewPlayersBeginWithTheWelcomeRound) {
    const auto progress = _tree.Resolve<Features::Room::TestRoomProgress>();
    // The columns are the completed step, whether the account is deleted, the room, the rounds
    // begun there, and the expected screen. In the second row a round was begun already, so the
    // player returns to the welcome round with ShouldBePaid false.
    for (auto [completed, isDeleted, room, begunRounds, screen] :
         std::initializer_list<std::tuple<const char*, bool, int, int, Core::Screen>>{
             {"", false, 1, 0, Core::Screen::Room},
             {"", false, 1, 1, Core::Screen::Room},
             {"round_ftue_welcome_completed", false, 1, 1, Core::Screen::Lobby},
             {"", false, 2, 0, Core::Screen::Lobby},
             {"", true, 1, 0, Core::Screen::Lobby}}) {
        // All rows share one fixture, so the records of the previous start have to go first.
        _shown.clear();
        _services->Asked.clear();
        _services->CompletedStep = completed;
        _services->IsDeleted = isDeleted;
        progress->ChangeRoom(room);
        progress->Rounds = begunRounds;
        // No service waits here, so the whole start runs through within this call.
        EXPECT_TRUE(Start().IsFinished());
        // "restore" has to come before "rooms", because the restored progress decides whether the
        // player is new.
        EXPECT_THAT(_services->Asked, ElementsAre("version", "links", "restore", "features", "rooms", "configs"));
        ASSERT_EQ(_shown.size(), 1u);
        EXPECT_EQ(_shown[0].Screen(), screen);
        EXPECT_FALSE(_shown[0].ShouldShowTransitionAnimation);
        if (const auto* room = std::get_if<RoomScreenNavigationArgs>(&_shown[0].Args)) {
            EXPECT_EQ(std::tie(room->CardCount, room->ModeIndex, room->ShouldBePaid),
                      std::tuple(2, 0, begunRounds == 0));
        }
    }
}

// The error passes through to the start's own task. "configs", which would come next, is never
// asked for, and no screen is published.
TEST_F(StartupFlowTests, AnErrorEndsItWhereItIs) {
    _services->FailsAt = "rooms";
    auto start = Start();
    EXPECT_EQ(start.Status(), TaskStatus::Failed);
    EXPECT_EQ(_services->Asked.back(), "rooms");
    EXPECT_TRUE(_shown.empty());
}

// The hanging step returns normally once it is cancelled, so the flow has to notice the token by
// itself. After a cancellation during "restore", for example, "features" must not be asked for.
TEST_F(StartupFlowTests, ACancelledTurnGoesNoStepFurther) {
    for (const auto* step : {"version", "links", "restore", "features", "rooms", "configs"}) {
        // A cancelled source stays cancelled, so each step needs a new one.
        _turn = CancellationSource();
        _services->HangsAt = step;
        auto start = Start();
        EXPECT_FALSE(start.IsFinished()) << step;
        _turn.Cancel();
        EXPECT_EQ(start.Status(), TaskStatus::Cancelled) << step;
        EXPECT_EQ(_services->Asked.back(), step);
        EXPECT_TRUE(_shown.empty()) << step;
    }
}

}  // namespace App

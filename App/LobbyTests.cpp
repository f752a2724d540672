/*
 * Drives the whole game through its lobby and checks what the player sees, whether the lobby
 * counts as idle, and whether the coins on the counter agree with the stored balance. A test
 * grants rewards, publishes a navigation event, lets the game's time pass and taps objects by
 * their path. The order matters, since a reward must be waiting before the lobby or a closing
 * popup can bring it up. Nothing moves between two steps, so the length of a step decides at which
 * moment of an animation a test acts. Loops within a test go on in the same game, so each round
 * starts from what the round before left.
 */
#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Engine/UI/Screen.h"
#include "Kavo/Cheats/ScreenCommands.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/Navigation/TransitionAnimations.h"
#include "Kavo/Core/Presentation/AnimationMediator.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/UI/UIPlaceholder.h"
#include "Kavo/Core/Utility/AsyncProcessingQueue.h"
#include "Kavo/Features/Lobby/AppIdleState.h"
#include "Kavo/Features/Lobby/FlyingSku/FlyingSkuAnimationBatch.h"
#include "Kavo/Features/RewardClaimPopup/RewardClaimPendingRequests.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardClaimService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"
#include "Kavo/Features/UI/DisconnectPopupController.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using namespace Kavo;

namespace {

// Fails in two steps of the lobby's start: when the transition ends, and when the lobby shows its news.
struct Broken final : Object, IAsyncProcessable {
    // Here the failure travels inside the returned task, while ProcessAsync throws before there is
    // a task at all. Callers so meet both ways in which an asynchronous call can fail.
    Task<> HideTransitionAsync(TransitionHideAnimation, CancellationToken) {
        return FailedTask(std::make_exception_ptr(InvalidOperationError("The curtain is stuck.")));
    }
    int Priority() const override { return 1; }
    bool HasPending() const override { return true; }
    Task<> ProcessAsync(CancellationToken) override { throw InvalidOperationError("There is no news."); }
};

}  // namespace

// The lobby of the whole game.
class LobbyTests : public testing::Test {
protected:
    // Time passes before the test's own code runs, so that the tests find a lobby that has come
    // up.
    LobbyTests() { _game.Step(3); }

    // Publishes the event and lets four seconds pass, enough for the lobby to come up and start on
    // its rewards. Tests that act on the way there publish the event themselves and step by less.
    void Enter(LobbyScreenState state) {
        _app.Resolve<IEventBus>()->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{state}});
        _game.Step(4);
    }
    // An object that exists but is switched off, by itself or through a parent, counts as not
    // shown, just like one that isn't found.
    bool Shows(std::string_view path) const {
        const auto object = _game.World->Find(path);
        return object && object->IsActiveInHierarchy();
    }
    // Counts the components of screens and popups. Transitions are left out, because they are kept once they were seen.
    std::size_t Components() const {
        const auto places = _app.Resolve<UIPlaceholder>();
        return places->ScreensContainer->AllInChildren<Component>(true).size() +
               places->PopupsContainer->AllInChildren<Component>(true).size();
    }
    // Gives the player coins that he hasn't seen arrive yet.
    void Grant(const std::string& rewardId, int coins) const {
        // The content has to be registered first, because the claim passes nothing but the id.
        // Afterwards the stored balance holds the coins already, while the counter lags behind by
        // the pending amount.
        _app.Resolve<Features::SkuSystem::IRewardsRegistry>()->SetRewardContent(
            rewardId, {{SkuExtensions::Create(SkuId::Coins, coins)}, rewardId});
        _app.Resolve<Features::SkuSystem::IRewardClaimService>()->ClaimAsPending(rewardId);
    }
    // Queues only the id. The reward's content comes from Grant, so an id without a grant stands
    // for a reward that nobody knows.
    void OfferToClaim(const std::string& rewardId) const {
        _app.Resolve<Features::RewardClaimPopup::IRewardClaimPendingRequests>()->Enqueue(
            {rewardId, {"Common", "common.got-it"}});
    }
    int PendingCoins() const {
        return _app.Resolve<Features::SkuSystem::IPendingBalanceService>()->GetPendingAmount(SkuId::Coins);
    }
    int StoredCoins() const { return _app.Resolve<Features::SkuSystem::IBalanceService>()->GetBalance(SkuId::Coins); }
    bool IsIdle() const { return _app.Resolve<IAppIdleState>()->IsIdle(); }

    TestApp _app;
    // Refers into _app, which therefore has to be declared before it: members are initialized in
    // the order of their declaration.
    TestGame& _game = _app.Game;
};

TEST_F(LobbyTests, ATabThatIsTappedWhileTheLobbyComesUpOpensItsPage) {
    // Published without Enter, whose four seconds would be over before the tap.
    _app.Resolve<IEventBus>()->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{LobbyScreenState::Idle}});
    _app.TapTabOfNextLobby("_storeTab");
    _game.Step(3);
    EXPECT_TRUE(Shows("kavo-ui-popup-store"));
}

TEST_F(LobbyTests, NoTapGoesThroughAPageToTheLobby) {
    const auto size = Engine::Screen::Current().Size();
    for (const std::string tab : {"_storeTab", "_friendsTab", "_albumTab", "_leaguesTab"}) {
        SCOPED_TRACE(tab);
        _app.Tap("_bottomPanelView/" + tab);
        _game.Step(2);
        // Probes a grid in fractions of the screen, with columns at 0.05, 0.15 and so on. Heights
        // count from the bottom, so starting at 0.15 leaves out the lowest strip of the screen.
        for (float y = 0.15f; y < 1; y += 0.05f) {
            for (float x = 0.05f; x < 1; x += 0.1f) {
                const auto hits = Engine::Screen::Current().FindHits({x * size.X, y * size.Y}, 1);
                auto hit = hits.empty() ? nullptr : hits[0].Object;
                // Climbs from the topmost hit to the container of the pages. The pointer ends as
                // null if nothing was hit or if the hit belongs to something else, such as the
                // lobby behind the page, and both fail the check.
                while (hit && hit->Name() != "_pagesContainer") {
                    hit = hit->Parent();
                }
                EXPECT_TRUE(hit) << x << ", " << y;
            }
        }
    }
}

TEST_F(LobbyTests, SaysWhyThePlayerComes) {
    const struct {
        LobbyScreenState State;
        const char* Popup;
    } cases[] = {
        {LobbyScreenState::Idle, nullptr},
        {LobbyScreenState::AfterFinishRound, nullptr},
        {LobbyScreenState::AfterRoundExitWithoutResults, TestApp::RoundPopup},
        {LobbyScreenState::AfterRoundError, "kavo-ui-generic-error-popup"},
        {LobbyScreenState::AfterRoundConnectionLost, "kavo-ui-popup-disconnect-error"},
    };
    // The cases share one game, so each state is entered over the popup that the case before may
    // have left open.
    for (const auto& [state, popup] : cases) {
        SCOPED_TRACE(Enums::Name(state));
        Enter(state);
        EXPECT_TRUE(_app.IsInLobby());
        // The lobby is idle exactly if the state brings no popup.
        EXPECT_EQ(IsIdle(), !popup);
        if (popup) {
            EXPECT_TRUE(Shows(popup));
        }
    }
}

TEST_F(LobbyTests, KeepsItsCountersAndThoseOfARoundBelowANotch) {
    constexpr float notch = 200;
    const auto size = Engine::Screen::Current().Size();
    _game.Data.Device->Safe = Engine::Rect{0, 0, size.X, size.Y - notch};
    _game.Step(0.1);
    // The safe area starts at the bottom and ends 200 pixels below the top. On a screen 1920
    // pixels high, a point at 1700 is clear and one at 1750 is not.
    const auto isClear = [&](const char* path) {
        return Engine::Screen::Current().PointOf(*_game.World->Find(path)).Y < size.Y - notch;
    };
    EXPECT_TRUE(isClear("_coinsBalance"));
    EXPECT_TRUE(isClear("_settingsButton"));
    _app.StartRound();
    _game.Step(15);  // past the rules
    EXPECT_TRUE(_game.World->Find("_ball"));
    EXPECT_TRUE(isClear("_topPanel"));
}

TEST_F(LobbyTests, WhatIsClaimedCountsAsItLands) {
    Grant("gift", 500);
    OfferToClaim("gift");
    Enter(LobbyScreenState::Idle);
    // Nobody has tapped the claim button yet, so the 500 coins are stored but not on the counter.
    EXPECT_EQ(_app.Coins(), StoredCoins() - 500);
    _game.Tap("ClaimButton");
    // Collects the different amounts that were pending at the end of a frame. If all coins counted
    // at once, there would be no more than two, 500 and 0, so more than four show that they land
    // bit by bit.
    std::set<int> pending;
    for (int frame = 0; frame < 300; frame++) {
        _game.StepFrame();
        pending.insert(PendingCoins());
    }
    EXPECT_GT(pending.size(), 4u) << "One coin after the other.";
    EXPECT_EQ(_app.Coins(), StoredCoins());
    EXPECT_TRUE(IsIdle());
}

// Popups that wait for the lobby to be idle must not open over a reward that is offered.
TEST_F(LobbyTests, ARewardThatIsOfferedKeepsTheLobbyFromBeingIdle) {
    Enter(LobbyScreenState::AfterRoundError);
    // The reward comes while the error popup is open, so it is the closing of that popup that has
    // to bring up the offer.
    Grant("gift", 500);
    OfferToClaim("gift");
    _game.Tap("_actionButton");
    _game.Step(2);
    EXPECT_FALSE(IsIdle());
    _game.Tap("ClaimButton");
    _game.Step(5);
    EXPECT_TRUE(IsIdle());
}

TEST_F(LobbyTests, AProgramClaimsWhateverIsOffered) {
    // Starts the command and gives it the game time in which it has to finish. The time is part of
    // the check: a command that still waits afterwards fails the test.
    const auto claim = [this](double seconds) {
        const auto claimed = Make<Kavo::Cheats::TapRewardClaimAnywhereCommand>()->ExecuteAsync({});
        _game.Step(seconds);
        EXPECT_TRUE(claimed.IsFinished());
        EXPECT_EQ(Settle(claimed).Value().Body, "ok");
    };
    Grant("gift", 500);
    OfferToClaim("gift");
    Enter(LobbyScreenState::Idle);
    claim(4);
    _game.Step(3);
    EXPECT_EQ(_app.Coins(), StoredCoins());
    // The gift is claimed by now. With nothing on offer, the command still has to end with the
    // same answer.
    claim(5.1);
}

TEST_F(LobbyTests, CountersAreRightHoweverTheFlightsEnd) {
    // The coins fly only if the player comes from a round.
    Grant("round_completion_reward", 500);
    Enter(LobbyScreenState::Idle);
    EXPECT_EQ(_app.Coins(), StoredCoins());

    // The player leaves while the coins fly.
    Grant("round_completion_reward", 500);
    // Enter would step past the whole flight, so the event is published alone and the frames are
    // stepped one by one.
    _app.Resolve<IEventBus>()->Publish(
        ScreenNavigationEvent{LobbyScreenNavigationArgs{LobbyScreenState::AfterFinishRound}});
    // Ends with the first frame in which a coin has landed. That some are still pending afterwards
    // proves that the player leaves in the middle of the flight.
    while (PendingCoins() == 500) {
        _game.StepFrame();
    }
    EXPECT_GT(PendingCoins(), 0);
    Enter(LobbyScreenState::Idle);
    EXPECT_EQ(_app.Coins(), StoredCoins());

    // The template of the flying coins is broken.
    const Annalo::CapturedLog log;
    Assets::Add("Flying/3D/Coins", "{");
    Grant("round_completion_reward", 500);
    Enter(LobbyScreenState::AfterFinishRound);
    // Without a usable template the coins must still be counted, and the failed flight must not
    // keep the lobby busy.
    EXPECT_EQ(_app.Coins(), StoredCoins());
    EXPECT_TRUE(IsIdle());
}

// A connection can get lost at any moment, which opens a popup.
TEST_F(LobbyTests, APopupAtAnyMomentOfItsStartLeavesALobbyThatWorks) {
    // Tries 14 moments from 0 to 3.25 seconds, all in one game.
    for (double moment = 0; moment < 3.5; moment += 0.25) {
        SCOPED_TRACE(moment);
        Grant("round_completion_reward", 100);
        _app.Resolve<IEventBus>()->Publish(
            ScreenNavigationEvent{LobbyScreenNavigationArgs{LobbyScreenState::AfterFinishRound}});
        _game.Step(moment);
        // The task is let go instead of awaited, since the test itself has to close the popup.
        Forget(_app.Resolve<IShowPopupControllerCommand>()->ShowAsync<Features::UI::DisconnectPopupController>());
        _game.Step(2);
        // The popup is gone if it opened on the previous screen.
        if (Shows("kavo-ui-popup-disconnect-error")) {
            _game.Tap("kavo-ui-popup-disconnect-error/_gotItButton");
        }
        _game.Step(5);
        // Stops the test here, because the next moments would start from a lobby that is stuck
        // already.
        ASSERT_TRUE(IsIdle());
        EXPECT_EQ(_app.Coins(), StoredCoins());
        // Being idle isn't enough: the lobby must also react to a tap. Closing the round's popup
        // again leads back to the lobby for the next moment.
        _app.Tap("_playButtonWidgetView");
        _game.Step(2);
        ASSERT_TRUE(Shows(TestApp::RoundPopup));
        _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
        _game.Step(1);
    }
}

// Puts several failures into one visit: the end of the transition, a step of the queue, an unknown
// reward and the template of the coins. Each must leave the steps after it intact, so that the
// gift is counted and the play button works.
TEST_F(LobbyTests, WhatGoesWrongOnTheWayCostsNothingElse) {
    const Annalo::CapturedLog log;
    const auto broken = Make<Broken>();
    const auto curtain = _app.Resolve<IAnimationMediator>()->AddHandler(broken.get(), &Broken::HideTransitionAsync);
    _app.Resolve<IAsyncProcessingQueue>()->Register(broken);
    OfferToClaim("unknown");
    Grant("gift", 100);
    // Announces a flight for the same 100 coins that were just granted, so the broken template is
    // met while they are pending.
    _app.Resolve<Features::Lobby::IPendingRewardAnimations>()->Enqueue(
        {.Animations = {{.CollectedSku = SkuExtensions::Create(SkuId::Coins, 100), .RewardId = "gift"}}});
    Assets::Add("Flying/3D/Coins", "{");
    // Remembers the event bus as a mark of the running app. An app that began anew would have
    // another one.
    const auto turn = _app.Resolve<IEventBus>();
    Enter(LobbyScreenState::Idle);
    EXPECT_TRUE(IsIdle());
    EXPECT_EQ(_app.Coins(), StoredCoins());
    _app.Tap("_playButtonWidgetView");
    _game.Step(2);
    EXPECT_TRUE(Shows(TestApp::RoundPopup));

    // An unknown reward does no harm when the player returns from a popup.
    OfferToClaim("unknown");
    _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
    _game.Step(2);
    EXPECT_TRUE(IsIdle());
    EXPECT_EQ(_app.Resolve<IEventBus>(), turn) << "The app began anew.";
    (void)TestGame::TakeErrors();
}

// Two rewards wait when a popup closes. While they are offered, another popup opens or the player leaves.
TEST_F(LobbyTests, RewardsAreOfferedOneAfterTheOther) {
    for (const bool leaves : {false, true}) {
        _app.Tap("_playButtonWidgetView");
        _game.Step(2);
        for (const auto* gift : {"first", "second"}) {
            Grant(gift, 100);
            OfferToClaim(gift);
        }
        _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
        _game.Step(2.5);
        if (leaves) {
            Enter(LobbyScreenState::Idle);
        } else {
            // Opens over the first reward, before it is claimed.
            Forget(_app.Resolve<IShowPopupControllerCommand>()->ShowAsync<Features::UI::DisconnectPopupController>());
            _game.Step(2);
            _game.Tap("kavo-ui-popup-disconnect-error/_gotItButton");
            _game.Step(3);
            // The first reward is offered again once the other popup is gone, and hides the lobby.
            // This way thus takes two claims, one here and one below.
            EXPECT_FALSE(Shows(TestApp::Lobby));
            _game.Tap("ClaimButton");
            _game.Step(4);
        }
        // Both ways meet here with a single claim left, after which the lobby must be idle. When
        // the player has left, the reward that was on offer at that time doesn't come up a second
        // time.
        EXPECT_FALSE(IsIdle());
        ASSERT_TRUE(Shows("ClaimButton"));
        _game.Tap("ClaimButton");
        _game.Step(4);
        EXPECT_TRUE(IsIdle());
        EXPECT_EQ(_app.Coins(), StoredCoins());
    }
}

TEST_F(LobbyTests, APopupWhileItComesBackLeavesItAsItWas) {
    // The moments lie within the lobby's return after the round's popup closes.
    for (double moment = 0.3; moment < 1.2; moment += 0.1) {
        SCOPED_TRACE(moment);
        _app.Tap("_playButtonWidgetView");
        _game.Step(2);
        _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
        _game.Step(moment);
        Forget(_app.Resolve<IShowPopupControllerCommand>()->ShowAsync<Features::UI::DisconnectPopupController>());
        _game.Step(2);
        // The return that had begun must not bring the lobby back beneath the new popup.
        EXPECT_FALSE(Shows(TestApp::Lobby));
        // Granted while the lobby is hidden, so it has to find the reward when it returns.
        Grant("gift", 100);
        OfferToClaim("gift");
        _game.Tap("kavo-ui-popup-disconnect-error/_gotItButton");
        _game.Step(3);
        EXPECT_FALSE(IsIdle()) << "It has a reward to offer.";
        _game.Tap("ClaimButton");
        _game.Step(4);
        ASSERT_TRUE(IsIdle());
    }
}

// Drags across the sky once after a short touch and once after holding the finger for a second.
// Only the held finger may push the play button away, and it returns to its exact place after the
// release.
TEST_F(LobbyTests, WhatStandsBeforeTheIslandMakesWayToLookAround) {
    const auto play = _game.World->Find(TestApp::Lobby + std::string("/_playButtonWidgetView"));
    const auto place = play->Get<RectTransform>()->AnchoredPosition();
    auto& fingers = Engine::Screen::Current().Pointers();
    const Vector2 sky(400, 1500);
    for (const bool isHeld : {false, true}) {
        fingers.Press(0, sky);
        _game.Step(isHeld ? 1 : 0.2);
        fingers.Move(0, sky + Vector2(200, 0));
        _game.Step(0.1);
        // Compares two truths, so the short touch is checked as well. If the button stands at a
        // height of 300, a held finger must take it below -200, and a short one must not.
        EXPECT_EQ(play->Get<RectTransform>()->AnchoredPosition().Y < place.Y - 500, isHeld);
        fingers.Release(0, sky);
        _game.Step(1);
        EXPECT_EQ(play->Get<RectTransform>()->AnchoredPosition(), place);
    }
}

TEST_F(LobbyTests, VisitsWithPagesAndPopupsLeaveNothingBehind) {
    std::size_t components = 0;
    std::size_t coroutines = 0;
    for (int visit = 0; visit < 10; visit++) {
        Enter(LobbyScreenState::Idle);
        _app.Tap("_bottomPanelView/_storeTab");
        _game.Step(1);
        _app.Tap("_bottomPanelView/_albumTab");
        // The album gets only a fifth of a second, so the player turns back soon after opening it.
        _game.Step(0.2);
        _app.Tap("_bottomPanelView/_homeTab");
        _game.Step(1);
        _app.Tap("_starBalance/ScaleTarget/_plusButton");
        _game.Step(1);
        _game.Tap("Popup_Saga_Need_Stars/_closeButton");
        _game.Step(1);
        _app.Tap("_playButtonWidgetView");
        _game.Step(2);
        _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
        _game.Step(2);
        // Measures after the second visit, so that what is built once and then kept doesn't count
        // as a leak. Eight visits follow, so a single component left by each would make eight too
        // many.
        if (visit == 1) {
            components = Components();
            coroutines = LiveCoroutines();
        }
    }
    EXPECT_EQ(Components(), components);
    // Coroutines may have ended since the measurement, so fewer are fine, while the components
    // must match exactly.
    EXPECT_LE(LiveCoroutines(), coroutines);
}

// Taps on a label or picture must reach the button that it seems to belong to, even if it is no
// child of it: _sceneProgress stands beside _button, not below it.
TEST(LobbyButtonTests, WhatStandsBelowAButtonBelongsToIt) {
    TestApp app(TestPlayer::Regular, "", {"hourly_reward"});
    app.Game.Step(5);
    const std::pair<const char*, const char*> cases[] = {
        {"HourlyReward/Widget/_claimButton", "HourlyReward/Widget/_claimButton/_readyState/Collect"},
        {"_sagaButtonWidgetView/_button", "_sagaButtonWidgetView/_button/Caption"},
        {"_sagaButtonWidgetView/_button", "_sagaButtonWidgetView/_sceneProgress"},
        {"_playButtonWidgetView", "_playButtonWidgetView/_roomTarget"},
    };
    for (const auto& [button, words] : cases) {
        const auto point = Engine::Screen::Current().PointOf(*app.Game.World->Find(words));
        const auto hits = Engine::Screen::Current().FindHits(point, 1);
        ASSERT_FALSE(hits.empty()) << words;
        // The topmost object at the point may be the label itself, so the check asks which object
        // handles its click.
        EXPECT_EQ(FindHandler<&IPointerClick::OnPointerClick>(hits[0].Object), app.Game.World->Find(button)) << words;
    }
}

}  // namespace App

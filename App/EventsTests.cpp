/*
 * Plays the whole app with live events and checks that rewards are paid once, that the counters
 * agree with the stored balances and that an event's buttons and popups come and go with it. The
 * tests tap what is on the screen or publish the events that a finished round would bring, then
 * step the game's time until something shows. TakeRewards is the usual end of a scenario: it
 * closes what opens until the lobby is quiet, and only then are balances compared. ExpectPaidOnce
 * runs a scenario again and again, and breaks it off at a later moment each time.
 */
#include <gmock/gmock.h>

#include "App/Testing/CloseWhatOpened.h"
#include "App/Testing/OfferGift.h"
#include "App/Testing/PlayerFixture.h"
#include "Kavo/Core/Controllers/IShowPopupControllerCommand.h"
#include "Kavo/Core/SkuSystem/SkuExtensions.h"
#include "Kavo/Core/Storage/Sqlite/SqliteConnection.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/HourlyReward/Widget/HourlyRewardWidgetView.h"
#include "Kavo/Features/Leagues/LeaguesService.h"
#include "Kavo/Features/Lobby/AppIdleState.h"
#include "Kavo/Features/Momentum/MomentumExitRoundContent.h"
#include "Kavo/Features/Momentum/MomentumRunService.h"
#include "Kavo/Features/NavButtons/NavButtonView.h"
#include "Kavo/Features/Puzzles/Popup/PuzzleBoardView.h"
#include "Kavo/Features/Puzzles/PuzzlesRunService.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IPendingBalanceService.h"
#include "Kavo/Features/UI/DisconnectPopupController.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using namespace Kavo;
using Features::HourlyReward::HourlyRewardWidgetView;
using Features::Momentum::MomentumRunService;
using Features::Puzzles::IPuzzlesRunService;

// A player in the lobby, while the back end has live events.
class EventsTests : public PlayerFixture {
protected:
    // Derived fixtures pass their own features. With the default ones the lobby's first button
    // belongs to the puzzles and the second to momentum, and the tests tap them by these
    // positions.
    explicit EventsTests(std::vector<std::string> features = {"ovra_momentum", "ovra_puzzle", "hourly_reward"})
        : PlayerFixture(TestPlayer::Regular, std::move(features)) {
        _game.Step(2);
    }

    int Balance(SkuId skuId) const { return _app.Resolve<Features::SkuSystem::IBalanceService>()->GetBalance(skuId); }
    void Give(SkuId skuId, int amount) const {
        _app.Resolve<Features::SkuSystem::IBalanceService>()->Increase(skuId, amount);
    }
    bool IsIdle() const { return _app.Resolve<IAppIdleState>()->IsIdle(); }
    // Returns the lobby's buttons for events, even while a popup covers them.
    auto Buttons() const {
        return _game.World->Find(TestApp::Lobby)->AllInChildren<Features::NavButtons::NavButtonView>(true);
    }
    void OpenPuzzles() {
        _game.Tap(Buttons().at(0));
        _game.Step(1);
    }
    // Taps the first pieces of the current puzzle that can still be bought.
    void TapPieces(int count) {
        // The views are looked up again before each tap, because a tap can change the board. The
        // lookup with at() throws if fewer pieces are left than the index needs.
        for (int i = 0; i < count; i++) {
            _game.Tap(All<Features::Puzzles::PuzzlePieceView>().at(static_cast<std::size_t>(i)));
            _game.StepFrame(0.1);
        }
    }
    // A player who has won nothing, because the others were quicker, is asked to try again, and does so here.
    void PlayRound(std::size_t cardCount) {
        // An ASSERT that fails leaves only this helper, and the calling test goes on. TakeRewards
        // leaves the round popup open, so the loop can tell by it that another round is due.
        do {
            _app.StartRound();
            ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
            Play(cardCount);
            ASSERT_TRUE(IsInLobby());
            TakeRewards();
        } while (IsShown(TestApp::RoundPopup));
    }
    // Takes all that the lobby offers, until it has been quiet for some seconds.
    void TakeRewards() {
        double quiet = 0;
        // The condition also does the work: each poll closes what has opened, then measures the
        // quiet. Each quiet poll adds 0.2 and a busy one sets the sum back to 0, so it takes about
        // fifteen quiet polls in a row to pass 3.
        EXPECT_TRUE(StepUntil(
            [&] {
                if (CloseWhatOpened(_game)) {
                    _game.Step(0.5);
                }
                // The round popup counts as quiet although the app is not idle behind it. Without
                // this exception a player who won nothing would wait here until the limit of 60.
                quiet = IsInLobby() && (IsIdle() || IsShown(TestApp::RoundPopup)) ? quiet + 0.2 : 0;
                return quiet > 3;
            },
            60));
    }
    // A reward that is stored but not yet shown would leave a pending amount or a counter that
    // differs from the balance. This holds only once the shows are over, so it is called after the
    // lobby has come to rest.
    void ExpectRightCounters() {
        EXPECT_EQ(Coins(), Balance(SkuId::Coins));
        EXPECT_EQ(_app.Resolve<Features::SkuSystem::IPendingBalanceService>()->GetPendingAmount(SkuId::Coins), 0);
    }
    void EnterLobby(LobbyScreenState state) const {
        _app.Resolve<IEventBus>()->Publish(ScreenNavigationEvent{LobbyScreenNavigationArgs{state}});
    }
    // Returns to the lobby as from a round that brought so much fuel.
    void ComeFromRound(int fuel) const {
        // The fuel has to be there before the round is reported, and the lobby is entered last. No
        // round is played, so no other winnings mix with the tier's coins.
        Give(SkuId::MomentumToken, fuel);
        _app.Resolve<IEventBus>()->Publish(Features::Room::GlobalRoundCompletedEvent{});
        EnterLobby(LobbyScreenState::AfterFinishRound);
    }
    // Breaks off the scenario at many moments, by another screen, a restart of the app or another popup. Each time the
    // player has to get the coins exactly once.
    template <class TScenario>
    void ExpectPaidOnce(int coins, TScenario scenario) {
        int visit = 0;
        // Moments go from 0 to just under 4, which gives about twenty visits. The kinds of break
        // take turns: a restart after 0 s, another screen after 0.2 s, a popup after 0.4 s and a
        // restart again after 0.6 s. The first failure ends the loop.
        for (double moment = 0; moment < 4 && !HasFailure(); moment += 0.2) {
            const testing::ScopedTrace trace(__FILE__, __LINE__, "Broken off after " + std::to_string(moment) + " s");
            // The balance is read before the scenario, because the scenario may already pay.
            const auto before = Balance(SkuId::Coins);
            scenario();
            // The condition never holds, so this just lets the given time pass.
            StepUntil([] { return false; }, moment);
            switch (visit++ % 3) {
                case 0:
                    _app.Restart();
                    break;
                case 1:
                    EnterLobby(LobbyScreenState::Idle);
                    break;
                default:
                    // Nobody waits for the popup's result here; TakeRewards has to close it.
                    Forget(_app.Resolve<IShowPopupControllerCommand>()
                               ->ShowAsync<Features::UI::DisconnectPopupController>());
            }
            TakeRewards();
            EXPECT_EQ(Balance(SkuId::Coins), before + coins);
            ExpectRightCounters();
        }
    }

    static constexpr auto MomentumPopup = "kavo-ui-popup-momentum";
    static constexpr auto PuzzlesPopup = "kavo-ui-popup-puzzles";
};

// First the server refuses the round, and the progress of 3 has to stay. Then a round is paid for
// and left, and the progress has to fall to 0.
TEST_F(EventsTests, OnlyARoundThatWasPaidTakesTheFuel) {
    SetRoom(8);
    const auto momentum = _app.Resolve<MomentumRunService>();
    momentum->AddTierProgress(3);
    {
        // The refused round logs errors on purpose. The capture lasts for this block alone, so
        // errors in the second round still count.
        const Annalo::CapturedLog log;
        _app.Backend.Server->Fail({.path = "/kavo-round-processing", .calls = 1000, .status = 403});
        _app.StartRound();
        ASSERT_TRUE(StepUntil([&] { return !IsInLobby(); }, 10));
        ASSERT_TRUE(StepUntil([&] { return IsInLobby(); }, 40));
        _app.Backend.Server->ForgetFailures();
        _game.Step(2);
        _game.Tap("kavo-ui-generic-error-popup/_actionButton");
        _game.Step(1);
        (void)TestGame::TakeErrors();
    }
    EXPECT_EQ(momentum->TierProgress().Value(), 3);

    const auto coins = Balance(SkuId::Coins);
    _app.StartRound();
    // The fall of the balance is the sign that the round has been paid for. The short steps after
    // it leave the round before a number is called, so payment alone is enough to take the fuel.
    ASSERT_TRUE(StepUntil([&] { return Balance(SkuId::Coins) < coins; }, 20));
    _game.Step(1.5);
    _game.Tap("SettingsButton/_animation/_button");
    _game.Step(0.4);
    _game.Tap("SettingsPanel/_animation/_exitButton");
    _game.Step(0.8);
    _game.Tap("_confirmButton");
    EXPECT_EQ(CalledNumber(), "");
    ASSERT_TRUE(StepUntil([&] { return IsInLobby(); }, 20));
    EXPECT_EQ(momentum->TierProgress().Value(), 0);
}

// The test plays by taps alone.
TEST_F(EventsTests, ANewPlayersFirstRoundFinishesATierAndAPuzzle) {
    // Expects 250 coins and a reminder that falls due within the next 90 seconds. It is used
    // before and after the round, so a second reward has to be ready by then.
    const auto collectHourly = [this] {
        const auto coins = Balance(SkuId::Coins);
        _game.Tap(All<HourlyRewardWidgetView>().at(0));
        _game.Step(4);
        EXPECT_EQ(Balance(SkuId::Coins), coins + 250);
        ExpectRightCounters();
        EXPECT_TRUE(std::ranges::any_of(_game.Data.Device->Notifications, [&](const auto& reminder) {
            return reminder.Due > _game.Clock->UtcNow() && reminder.Due < _game.Clock->UtcNow() + Seconds(90);
        }));
    };
    collectHourly();
    PlayRound(2);
    // A balance of 0 shows that the fuel won in the round has gone into the tier and does not lie
    // unspent.
    EXPECT_EQ(Balance(SkuId::MomentumToken), 0);
    EXPECT_EQ(_app.Resolve<MomentumRunService>()->TierIndex().Value(), 1);
    collectHourly();

    OpenPuzzles();
    TapPieces(4);
    TakeRewards();
    EXPECT_EQ(Balance(SkuId::PuzzlesToken), 0);
    EXPECT_EQ(_app.Resolve<IPuzzlesRunService>()->CurrentPuzzleIndex().Value(), 1);
    ExpectRightCounters();
}

TEST_F(EventsTests, ATierPaysOnceWhereverItsShowBreaksOff) {
    // The reset takes each visit back to the first tier, which 10 fuel fills for 500 coins.
    // Without it a later visit would meet another tier. The moments count from the time the popup
    // shows.
    ExpectPaidOnce(500, [this] {
        _app.Resolve<MomentumRunService>()->ResetTiersAndProgress();
        ComeFromRound(10);
        ASSERT_TRUE(StepUntil([this] { return IsShown(MomentumPopup); }, 10));
    });
}

// The lobby is back behind the tier's reward, because that flies to its counters.
TEST_F(EventsTests, AGiftThatArrivesDuringTheShowOfATierComesAfterItsReward) {
    SetRoom(8);
    ComeFromRound(20);
    ASSERT_TRUE(StepUntil([&] { return IsShown(MomentumPopup); }, 20));
    OfferGift(_app);
    ASSERT_TRUE(StepUntil([&] { return OpenClaims(_app) > 0; }, 20));
    // The gift's claim is open by now. Two more seconds show that no second claim opens on top of
    // it.
    _game.Step(2);
    EXPECT_EQ(OpenClaims(_app), 1u);
    TakeRewards();
    ExpectRightCounters();
}

TEST_F(EventsTests, AnEventThatBeginsAnewEndsTheShowOfItsTiers) {
    // 30 fuel is more than the first tier takes, so further tiers would follow in the show. After
    // the reset one claim still comes, and then the popup has to be gone without the others.
    ComeFromRound(30);
    ASSERT_TRUE(StepUntil([this] { return IsShown(MomentumPopup); }, 10));
    _app.Resolve<MomentumRunService>()->ResetTiersAndProgress();
    ASSERT_TRUE(StepUntil([this] { return IsShown("ClaimButton"); }, 10));
    _game.Step(1);
    _game.Tap("ClaimButton");
    ASSERT_TRUE(StepUntil([this] { return IsIdle(); }, 10));
    EXPECT_FALSE(IsShown(MomentumPopup));
    ExpectRightCounters();
}

TEST_F(EventsTests, APuzzlePaysOnceWhereverItsShowBreaksOff) {
    // The reset brings back the first puzzle, so each visit can finish it with four pieces and
    // earn the same 2000 coins.
    ExpectPaidOnce(2000, [this] {
        _app.Resolve<IPuzzlesRunService>()->ResetState();
        Give(SkuId::PuzzlesToken, 6);
        OpenPuzzles();
        TapPieces(4);
    });
}

TEST_F(EventsTests, ATierWhoseShowIsStillToComeKeepsNoCounterLow) {
    const auto coins = Balance(SkuId::Coins);
    ComeFromRound(10);
    // Half a second is too short for the popup to open, so the tier's show is dropped before it
    // begins. The 500 coins have to arrive all the same, and the counter may not wait for a show
    // that does not come.
    _game.Step(0.5);
    EnterLobby(LobbyScreenState::Idle);
    _game.Step(1);
    ASSERT_TRUE(StepUntil([this] { return IsInLobby() && IsIdle(); }, 20));
    EXPECT_FALSE(IsShown(MomentumPopup));
    EXPECT_EQ(Balance(SkuId::Coins), coins + 500);
    ExpectRightCounters();
}

TEST_F(EventsTests, APuzzleThatHasChangedSellsNoPieces) {
    Give(SkuId::PuzzlesToken, 20);
    OpenPuzzles();
    const auto run = _app.Resolve<IPuzzlesRunService>();
    // The service clears the four pieces behind the open popup, which finishes the puzzle. The
    // view still shows the old pieces, and a tap on one may neither cost tokens nor move the new
    // puzzle on.
    for (const int piece : {0, 1, 2, 3}) {
        EXPECT_TRUE(run->TryClearPieceOnCurrentPuzzle(piece));
    }
    const auto tokens = Balance(SkuId::PuzzlesToken);
    TapPieces(1);
    TakeRewards();
    EXPECT_FALSE(IsShown(PuzzlesPopup));
    EXPECT_EQ(Balance(SkuId::PuzzlesToken), tokens);
    EXPECT_EQ(run->CurrentPuzzleIndex().Value(), 1);
    ExpectRightCounters();
}

TEST_F(EventsTests, AnEventThatEndsTakesItsButtonAndPopupAlong) {
    ComeFromRound(15);
    TakeRewards();
    const auto run = _app.Resolve<MomentumRunService>();
    // Of the 15 fuel 10 fill the first tier and 5 are left in the next one.
    EXPECT_EQ(run->TierProgress().Value(), 5);
    // No round is reported after this, so the 7 tokens stay in the balance. They have to outlast
    // the event, while its tier and progress start over.
    Give(SkuId::MomentumToken, 7);
    _game.Tap(Buttons().at(1));
    _game.Step(1);
    ASSERT_TRUE(IsShown(MomentumPopup));
    // A minute is 30 frames of 2 seconds. The event is there after 18 minutes, gone after 19 and
    // back after 20.
    const auto after = [this](int minutes) {
        for (int i = 0; i < minutes * 30; i++) {
            _game.StepFrame(2);
        }
        return Buttons().size();
    };
    EXPECT_EQ(after(18), 2u);
    EXPECT_TRUE(IsShown(MomentumPopup));
    EXPECT_EQ(after(1), 1u);
    EXPECT_FALSE(IsShown(MomentumPopup));
    EXPECT_TRUE(IsIdle());
    EXPECT_EQ(after(1), 2u);
    EXPECT_EQ(run->TierIndex().Value(), 0) << "It has begun anew.";
    EXPECT_EQ(run->TierProgress().Value(), 0);
    EXPECT_EQ(Balance(SkuId::MomentumToken), 7);
}

TEST_F(EventsTests, WhileNothingCanBeStoredTheGameStartsAndPaysNothing) {
    const Annalo::CapturedLog log;
    const auto coins = Balance(SkuId::Coins);
    const auto expectAfterTap = [&](int expected) {
        _game.Tap(All<HourlyRewardWidgetView>().at(0));
        _game.Step(4);
        EXPECT_EQ(Balance(SkuId::Coins), expected);
        ExpectRightCounters();
    };
    {
        // BEGIN IMMEDIATE takes SQLite's write lock at once, so the game can still read the
        // database but not write to it. The lock ends with this connection at the end of the
        // block, and the same tap then pays 250 coins.
        SqliteConnection other(AppStorage::StateDatabasePath());
        other.Execute("BEGIN IMMEDIATE");
        _app.Restart();
        _game.Step(4);
        ASSERT_TRUE(IsInLobby());
        expectAfterTap(coins);
    }
    expectAfterTap(coins + 250);
}

// The settings panel leads to a confirmation with one page from momentum. It shows 6/10, the
// progress that leaving takes away.
TEST_F(EventsTests, WhoLeavesARoundIsToldThatItEmptiesHisTier) {
    const auto run = _app.Resolve<MomentumRunService>();
    run->AddTierProgress(6);
    _app.StartRound();
    ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
    _game.Tap("SettingsButton/_animation/_button");
    _game.Step(1);
    _game.Tap("SettingsPanel/_animation/_exitButton");
    _game.Step(2);
    const auto pages = All<Features::Momentum::MomentumExitRoundContentView>();
    ASSERT_EQ(pages.size(), 1u);
    EXPECT_EQ(pages[0]->Owner().Find("_progressView/_text")->Get<Label>()->Text, "6/10");
    _game.Tap("_confirmButton");
    ASSERT_TRUE(StepUntil([&] { return IsInLobby(); }, 20));
    EXPECT_EQ(run->TierProgress().Value(), 0);
}

// Leagues run alone here, so no tier, puzzle or hourly reward changes the coins that the test
// compares.
class LeaguesEventTests : public EventsTests {
protected:
    LeaguesEventTests() : EventsTests({"leagues"}) {}
    auto Snapshot() const { return _app.Resolve<Features::Leagues::ILeaguesService>()->Snapshot(); }
};

TEST_F(LeaguesEventTests, RoundsCountAtOnceAndTheEndOfACyclePaysOnce) {
    SetRoom(8);
    ASSERT_TRUE(StepUntil([&] { return Snapshot()->MyRow.has_value(); }, 10));
    const auto service = _app.Resolve<Features::Leagues::ILeaguesService>();
    std::vector<std::pair<int, std::int64_t>> seen;  // unconfirmed rounds and points
    // Notes each change of the pair once and skips repeats. A missing row counts as -1 points, so
    // it cannot be mistaken for a row with 0 points.
    const auto changed = service->Changed().Subscribe([&] {
        const auto snapshot = service->Snapshot();
        const auto now = std::pair(snapshot->PendingRoundCount, snapshot->MyRow ? snapshot->MyRow->Points : -1);
        if (seen.empty() || seen.back() != now) {
            seen.push_back(now);
        }
    });
    PlayRound(4);
    // The game asks for the league while it reports the round, so the server confirms the round now or at the next
    // sync.
    ASSERT_TRUE(StepUntil([&] { return Snapshot()->PendingRoundCount == 0; }, 330));
    ASSERT_GE(seen.size(), 2u);
    const auto points = seen.back().second;
    EXPECT_GT(points, 0);
    // The points are the same with the round unconfirmed and confirmed. So the player saw the
    // final points at once, and the server's answer changed only the count of open rounds.
    EXPECT_THAT(std::vector(seen.end() - 2, seen.end()),
                testing::ElementsAre(std::pair(1, points), std::pair(0, points)));

    const auto coins = Balance(SkuId::Coins);
    ASSERT_TRUE(StepUntil([&] { return Snapshot()->PendingResult.has_value(); }, 11 * 60));
    TakeRewards();
    const auto& prizes = Snapshot()->PendingResult->Rewards;
    ASSERT_EQ(prizes.size(), 1u);
    const auto prize = SkuExtensions::GetAmount(prizes[0]);
    EXPECT_EQ(Balance(SkuId::Coins), coins + prize);
    // A second payment could also come from the stored result after a restart, so the balance is
    // compared again.
    _app.Restart();
    _game.Step(4);
    TakeRewards();
    EXPECT_EQ(Balance(SkuId::Coins), coins + prize);
    ExpectRightCounters();
}

}  // namespace App

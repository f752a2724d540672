/*
 * Plays rounds in the whole game, from the lobby to the cards and back, against a test server that
 * can be told to fail. Most tests choose a room, start a round, wait until the first number is
 * called and then play, leave or disturb the round. They judge the outcome by what a player would
 * notice: coins, cells, popups and the way back to the lobby. Some also look at what the server
 * has heard, or at what a visit leaves in memory.
 */
#include <gmock/gmock.h>

#include "App/Testing/PlayerFixture.h"
#include "Base/Files.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using testing::Gt;
using testing::SizeIs;

class RoundTests : public PlayerFixture {
protected:
    // Returns what the server has heard of each step of the latest round.
    std::vector<JsonValue> ReportedSteps() {
        // The game runs on before the file is read, so that the last steps of the round have time
        // to arrive there.
        _game.Step(15);
        const auto heard = Json::Parse(Files::Read(_app.Backend.Folder.Path / "client-event-stream/latest.json"));
        std::vector<JsonValue> steps;
        for (const auto& event : heard.at("Events").as_array()) {
            // An event without a name yields a null pointer here and is skipped, where at() would
            // throw.
            const auto* name = event.as_object().if_contains("event_name");
            if (name && *name == "ROUND_VALIDATION") {
                steps.push_back(event.at("event_data"));
            }
        }
        return steps;
    }
};

// Every card of the shipped rounds can be won.
TEST_F(RoundTests, ARoundIsPaidPlayedAndRewarded) {
    SetRoom(4);
    int coins = Coins();
    _app.StartRound();
    ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
    // Two cards of 5 x 5 cells make 50.
    EXPECT_EQ(All<CardCellView>().size(), 2 * 25);
    Play();
    EXPECT_TRUE(_wasHelped) << "Power-ups daub as well.";
    EXPECT_THAT(_usedPowerUps, SizeIs(Gt(1))) << "One power-up follows another.";
    ASSERT_TRUE(IsInLobby());
    _game.Step(5);
    // The round costs 500 and a single bingo brings at least 300, so a player with 20000 coins
    // must end with 19800 or more.
    EXPECT_GE(Coins(), coins - 500 + 300) << "With bad luck there is one bingo.";
}

// In this room the server deals the round, with four cards and all that the room's settings bring.
TEST_F(RoundTests, ARoundOfTheServerIsPlayed) {
    SetRoom(8);
    int coins = Coins();
    _app.StartRound();
    ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
    EXPECT_EQ(All<CardCellView>().size(), 4 * 25);
    Play(4);
    EXPECT_TRUE(_wasHelped);
    EXPECT_THAT(_usedPowerUps, SizeIs(Gt(1)));
    ASSERT_TRUE(IsInLobby());
    _game.Step(5);
    EXPECT_GT(Coins(), coins);

    const auto is = [](const JsonValue& step, const char* name) { return step.at(name).as_bool(); };
    // Picks the steps that were activated but neither triggered nor chained. Only these must
    // follow a daub directly.
    const auto isSetOff = [&](const JsonValue& step) {
        return is(step, "IsPuActivated") && !is(step, "IsPuTriggered") && !is(step, "IsPuActivationChained");
    };
    const auto steps = ReportedSteps();
    // A round in which one of these kinds never occurs would make the checks below say little, so
    // each must turn up at least once.
    for (const auto* name : {"IsBall", "IsManualDaub", "IsPuTriggered"}) {
        EXPECT_TRUE(std::ranges::any_of(steps, [&](const auto& step) { return is(step, name); })) << name;
    }
    // What a daub sets off is reported right after that daub. In some rounds no daub sets anything off.
    for (std::size_t i = 0; i < steps.size(); i++) {
        // The steps are numbered from 0 in the order of the report, so a lost, doubled or swapped
        // step shows up here.
        EXPECT_EQ(steps[i].at("EventNumber"), static_cast<std::int64_t>(i));
        // One daub may set off several things, so a step that was set off may also follow another
        // such step. Daub, set off, set off passes; ball, set off fails.
        EXPECT_TRUE(!isSetOff(steps[i]) || is(steps[i - 1], "IsManualDaub") || isSetOff(steps[i - 1])) << i;
    }
}

// Each mode has its own price. The popup opens with the newest mode.
TEST_F(RoundTests, EveryUnlockedModeLeadsThereAndHomeAgain) {
    SetRoom(7);
    // In the order of the modes, oldest first. Two taps back from the newest lead to the one for
    // 500. Each later pass taps forward just once, which counts on the popup opening with the mode
    // played last.
    const int prices[] = {500, 1500, 5000};
    for (int mode = 0; mode < 3; mode++) {
        SCOPED_TRACE(prices[mode]);
        _app.OpenRoundPopup();
        if (mode == 0) {
            _game.Step(6);
            for (int tap = 0; tap < 2; tap++) {
                _game.Tap("_prevMode");
                _game.Step(2);
            }
        } else {
            _game.Tap("_nextMode");
            _game.Step(2);
        }
        // Read after the mode is chosen and before the round starts, so that the difference is the
        // price alone and no reward of the pass before.
        const int coins = _app.Resolve<Kavo::Features::SkuSystem::IBalanceService>()->GetBalance(Kavo::SkuId::Coins);
        _app.StartRound();
        ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 60));
        EXPECT_EQ(_app.Resolve<Kavo::Features::SkuSystem::IBalanceService>()->GetBalance(Kavo::SkuId::Coins),
                  coins - prices[mode]);
        Play();
        ASSERT_TRUE(IsInLobby());
        _game.Step(5);
        // A player who has reached the next room may be asked to rate the game.
        if (IsShown("kavo-ui-popup-rateus")) {
            _game.Tap("kavo-ui-popup-rateus/_closeButton");
            _game.Step(2);
        }
    }
}

// The server fails in three ways: it refuses with a status, cuts the connection, or answers with a
// round that has no balls. Each time the player must be back in the lobby with an explanation and
// the same coins.
TEST_F(RoundTests, ARefusedStartCostsNothing) {
    SetRoom(8);
    int coins = Coins();
    const Annalo::CapturedLog log;
    for (const Backend::Failure& failure :
         std::vector<Backend::Failure>{{.calls = 1000, .status = 403},
                                       {.calls = 1000, .cut = true},
                                       {.change = Json::Parse(R"({"balls": {"sequence": []}})")}}) {
        // The list's elements are const here, so the path that the three failures share is set on
        // a copy.
        auto refused = failure;
        refused.path = "/kavo-round-processing";
        _app.Backend.Server->Fail(refused);
        _app.StartRound();
        // The lobby must be left first. Waiting only for the lobby would succeed at once, before
        // the start has even been tried.
        ASSERT_TRUE(StepUntil([&] { return !IsInLobby(); }, 10));
        ASSERT_TRUE(StepUntil([&] { return IsInLobby(); }, 40));
        // Without this, the failure of one pass would still be in force in the next.
        _app.Backend.Server->ForgetFailures();
        _game.Step(2);
        // Only the cut connection is explained as a lost one; the other two failures share the
        // general error popup.
        _game.Tap(failure.cut ? "kavo-ui-popup-disconnect-error/_gotItButton"
                              : "kavo-ui-generic-error-popup/_actionButton");
        _game.Step(1);
        EXPECT_EQ(Coins(), coins);
    }
    (void)TestGame::TakeErrors();
}

TEST_F(RoundTests, CardsThatCannotBeBuiltCostNothing) {
    SetRoom(4);
    const int coins = Coins();
    const Annalo::CapturedLog log;
    // Replaces the card's prefab with text that breaks off after its opening brace, so the start
    // fails while the cards are built and not because of the server.
    Assets::Add("BingoRoom/Skins/BingoCards/Default/Default/Cards/Prefabs/CardView.prefab", "{");
    _app.StartRound();
    ASSERT_TRUE(StepUntil([&] { return !IsInLobby(); }, 10));
    ASSERT_TRUE(StepUntil([&] { return IsInLobby(); }, 40));
    _game.Step(2);
    EXPECT_EQ(Coins(), coins);
    // The failure must also leave a trace in the log, not just lead back to the lobby.
    EXPECT_FALSE(log.Lines().empty());
    (void)TestGame::TakeErrors();
}

TEST_F(RoundTests, ACompletedRoomOpensTheNext) {
    SetRoom(4);
    // With 19 already collected, what one round brings is enough to complete the room.
    _app.Resolve<Kavo::Features::SkuSystem::IBalanceService>()->Set(SkuId::RoomTarget, 19);
    _app.StartRound();
    ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
    Play();
    ASSERT_TRUE(IsInLobby());
    _game.Step(5);
    EXPECT_EQ(_app.Resolve<Kavo::Features::Room::IRoomProgressService>()->CurrentRoomNumber(), 5);
    _app.StartRound();
    ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
    // Four cards make 100 cells, where room 4 has two cards and 50.
    EXPECT_EQ(All<CardCellView>().size(), 4 * 25) << "That is new there.";
}

// The player sees that the game waits for the server, and the lobby tells him why the round is over.
TEST_F(RoundTests, ASilentServerIsWaitedFor) {
    const Annalo::CapturedLog log;
    SetRoom(8);
    _app.StartRound();
    ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
    const auto isWaiting = [&] { return IsShown("ConnectionLostBannerView"); };
    // Counts the balls called from now on, up to four, and stops early if the banner or the lobby
    // appears. A result of 4 therefore means that the round goes on undisturbed.
    const auto ballsLeft = [&] {
        int count = 0;
        for (std::string last = CalledNumber(); !IsInLobby() && !isWaiting() && count < 4; _game.StepFrame(0.1)) {
            // The exchange returns the old number and leaves the new one in `last`, so the two
            // differ just when a ball was called: from "12" to "40" counts one.
            count += std::exchange(last, CalledNumber()) != last;
        }
        return count;
    };
    // In the first pass the server comes back and the banner goes. The second pass begins by
    // counting balls again, which proves that the round has recovered, and then the server stays
    // silent until the game gives up.
    for (bool isBackInTime : {true, false}) {
        EXPECT_EQ(ballsLeft(), 4);
        _app.Backend.Server->Fail({.calls = 1000, .seconds = -1});
        ASSERT_TRUE(StepUntil(isWaiting, 15));
        if (isBackInTime) {
            _app.Backend.Server->ForgetFailures();
            ASSERT_TRUE(StepUntil([&] { return !isWaiting(); }, 10));
        }
    }
    ASSERT_TRUE(StepUntil([&] { return IsInLobby(); }, 30));
    EXPECT_TRUE(StepUntil([&] { return IsShown("kavo-ui-popup-disconnect-error"); }, 10));
    _app.Backend.Server->ForgetFailures();
}

// Pays for a round ten times and leaves it midway through the settings.
TEST_F(RoundTests, VisitsLeaveNothingBehind) {
    const auto room = _game.World->Find("Bingo");
    std::size_t coroutines = 0;
    for (int visit = 0; visit < 10; visit++) {
        _app.StartRound();
        ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
        _game.Tap("SettingsButton/_animation/_button");
        _game.Step(1);
        _game.Tap("SettingsPanel/_animation/_exitButton");
        _game.Step(2);
        _game.Tap("_confirmButton");
        ASSERT_TRUE(StepUntil([&] { return IsInLobby(); }, 20));
        _game.Step(2);
        if (visit == 0) {
            // The first visit sets the measure, so whatever it starts for good isn't taken for a
            // leak. Later visits may not add to it.
            coroutines = LiveCoroutines();
        }
        EXPECT_THAT(room->AllInChildren<Component>(), SizeIs(1));
        // The lobby may still be at work for a moment.
        EXPECT_TRUE(StepUntil([&] { return LiveCoroutines() <= coroutines; }, 10)) << LiveCoroutines();
    }
    _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
    _game.Step(1);
    // Leaving gives nothing back: ten visits at 500 leave 15000 of the 20000 coins.
    EXPECT_EQ(Coins(), 20000 - 10 * 500);
}

// Whoever has a bingo leaves the last chance without a question.
TEST_F(RoundTests, AfterTheLastChanceComeTheResults) {
    // Plays several rounds, because power-ups may fill both cards before the last ball.
    for (int round = 0; round < 5 && !_hadLastChance; round++) {
        SetRoom(6);
        const int coins = Coins();
        _app.StartRound();
        ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
        Play(2);
        ASSERT_TRUE(IsInLobby());
        _game.Step(5);
        EXPECT_GE(Coins(), coins - 500 + 300);
    }
    EXPECT_TRUE(_hadLastChance);
}

// Nothing is won here before the last ball, so whoever leaves is asked.
TEST_F(RoundTests, LastChancesArePlayedAndLeft) {
    for (int room : {6, 7}) {
        SCOPED_TRACE(room);
        SetRoom(room);
        _app.StartRound();
        auto isOffered = [&] { return IsShown("_activateButton"); };
        // Nobody daubs here, so all balls have to be called first, which explains the long wait.
        ASSERT_TRUE(StepUntil(isOffered, 150));
        _game.Step(1);
        const auto daubed = All<RegularDauberView>().size();
        _game.Tap("_activateButton");
        _game.Step(1);
        // Where activating makes cells tappable, a target has to be chosen; otherwise the shot
        // goes on by itself.
        if (auto cells = TappableCells(); !cells.empty()) {
            _game.Tap(cells[5]);
        }
        _game.Step(4);
        // Compared with the count from before the shot, room 6 gains four daubs and room 7 one.
        EXPECT_EQ(All<RegularDauberView>().size(), daubed + (room == 6 ? 4 : 1)) << "A shot hits all cards.";
        ASSERT_TRUE(isOffered());
        _game.Tap("_exitButton");
        _game.Step(1.5);
        _game.Tap("_confirmButton");
        ASSERT_TRUE(StepUntil([&] { return IsInLobby(); }, 20));
        _game.Step(2);
        // The lobby shows this popup after the round. It is closed so that the next room starts
        // from a plain lobby.
        _game.Tap(std::string(TestApp::RoundPopup) + "/_closeButton");
        _game.Step(1);
    }
}

}  // namespace App

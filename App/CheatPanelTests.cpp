/*
 * Tests the developers' panel and the commands behind it in a whole running game. The panel is
 * used as a developer would use it, with the C key, taps on tabs and buttons, while `Ask` runs a
 * command by name and turns its outcome into one line of status and body. Many tests first send a
 * request that must be refused and then bring the game into the state in which it is accepted, so
 * the order of the lines is part of the test. The last fixture repeats some of this before the
 * terms are accepted, when no game runs.
 */
#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Engine/Console.h"
#include "Engine/Host/Window.h"
#include "Engine/Preferences.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/Slider.h"
#include "Engine/UI/TextInput.h"
#include "Kavo/Bingo/Modules/Basis/BingoCards/Cell/CardCellView.h"
#include "Kavo/Core/ApplicationState/SimulatedApplicationStateMonitor.h"
#include "Kavo/Core/CheatSystem/CheatsTabRegistry.h"
#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/Room/Events/GlobalRoundEvents.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/Saga/Models/ISagaModel.h"
#include "Kavo/Features/Saga/Models/ISagaProgressionModel.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

using Kavo::Bingo::BingoCards::CardCellView;
using Kavo::Bingo::BingoCards::RegularDauberView;
using Kavo::Core::SkuId;
using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;

// The developers' panel over the whole game.
class DeveloperPanelTests : public testing::Test {
protected:
    // The player is a parameter so that a derived fixture can start in another state. The two
    // seconds let the app come up before a test looks for anything.
    explicit DeveloperPanelTests(TestPlayer player = TestPlayer::Regular)
        : _app(player, "", {}, DeveloperTools::Panel) {
        _game.Step(2);
    }

    // The same key opens and closes the panel, so each test has to keep count of its presses.
    void PressC() {
        Engine::Screen::Current().Pointers().PressKey("C");
        _game.Step(0.1);
    }
    std::vector<std::string> TabIds() const { return _app.Resolve<Kavo::Core::CheatsTabRegistry>()->TabIds(); }
    void OpenTab(const std::string& tabId) {
        _game.Tap("TabHeaders/" + tabId);
        _game.Step(0.1);
    }
    // Opens every tab. The test fails if one stays empty or logs an error.
    void OpenAllTabs() {
        for (const auto& tabId : TabIds()) {
            SCOPED_TRACE(tabId);
            OpenTab(tabId);
            EXPECT_FALSE(_game.World->Find("CheatsDocument")->Find("Content")->Children().empty());
        }
    }
    // Presses a button of the open tab, even if it is scrolled out of sight.
    void Press(const std::string& name) {
        const auto button = _game.World->Find("CheatsDocument")->Find("Content")->Find(name);
        ASSERT_TRUE(button) << name;
        button->Get<Engine::Button>()->Clicked.Raise();
        _game.StepFrame();
    }
    int Balance(SkuId sku) const { return _app.Resolve<Kavo::Features::SkuSystem::IBalanceService>()->GetBalance(sku); }
    template <class T>
    std::vector<Handle<T>> All() const {
        return _app.All<T>();
    }
    // Gives the status and the body, such as "200 ok". A command that throws becomes "500 " and
    // the description of its error, and a name that no command has gives "none".
    std::string Ask(const std::string& name, const std::string& parameters = "") {
        for (const auto& command : _app.Commands->GetCommands()) {
            if (command->Name() == name) {
                const auto answer = command->ExecuteAsync({.Name = name, .RawParams = parameters});
                // A command may need several frames, so the game is stepped until the answer is
                // there.
                EXPECT_TRUE(_app.StepUntil([&] { return answer.IsFinished(); }));
                auto outcome = Settle(answer);
                if (outcome.IsFailed()) {
                    return "500 " + Describe(outcome.Error());
                }
                const auto result = outcome.Value();
                return Text::From(result.Status) + " " + result.Body;
            }
        }
        return "none";
    }

    TestApp _app;
    TestGame& _game = _app.Game;
};

TEST_F(DeveloperPanelTests, EveryTabOpensInTheLobbyAndAfterARestart) {
    PressC();
    OpenAllTabs();
    OpenTab("Feature manager");
    _game.Tap("Monetization");
    _game.Step(0.1);
    for (const auto& button : All<Engine::Button>()) {
        if (button->Owner().Name() == "Inspect") {
            _game.Tap(button);
            break;
        }
    }
    // The inspector does not have to be there in the frame of the tap, so the test waits for it.
    ASSERT_TRUE(_app.StepUntil([&] { return static_cast<bool>(_game.World->Find("Inspector")); }));
    _game.Step(0.1);
    _game.Tap(_game.World->Find("Inspector")->Find("Copy"));
    EXPECT_TRUE(Json::Parse(_game.Data.Device->Copied).is_object());
    _game.Tap(_game.World->Find("Inspector")->Find("CloseButton"));
    PressC();
    // The restart comes after the play button was pressed, so the second pass starts from a game
    // that had left the lobby untouched no longer.
    _app.Tap("_playButtonWidgetView");
    _game.Step(1);
    _app.Restart();
    _game.Step(2);
    PressC();
    OpenAllTabs();
}

TEST_F(DeveloperPanelTests, TheWalletGivesAndTakes) {
    PressC();
    OpenTab("Wallet");
    const int coins = Balance(SkuId::Coins);
    Press("+1k");
    EXPECT_EQ(Balance(SkuId::Coins), coins + 1000);
    const auto field = _game.World->Find("Balance")->Get<Engine::TextInput>();
    EXPECT_EQ(field->Text(), Text::From(coins + 1000));
    field->SetText("4000");
    Press("Set Credits");
    // 4000 less 10000 would be -6000; the balance stops at 0.
    Press("-10k");
    EXPECT_EQ(Balance(SkuId::Coins), 0);
    // Noted before both buttons, since neither clearing nor adding may change this one in the end.
    // The bomb shows exactly 10 only because it was cleared first.
    const int super = Balance(SkuId::PowerUpSuperCharger);
    Press("Clear All");
    Press("Add 10 All");
    EXPECT_EQ(Balance(SkuId::PowerUpBomb), 10);
    EXPECT_EQ(Balance(SkuId::PowerUpSuperCharger), super);
}

TEST_F(DeveloperPanelTests, ARoundIsBentAndEnds) {
    _app.StartRound();
    // A card has 25 cells, so from here on at least one whole card can be there.
    ASSERT_TRUE(_app.StepUntil([&] { return All<CardCellView>().size() >= 25; }));
    _game.Step(4);
    PressC();
    OpenAllTabs();
    EXPECT_THAT(TabIds(), Contains("Round"));

    OpenTab("Round");
    auto& loop = FrameLoop::Current();
    // The right end of the slider, 1, stands for tenfold speed.
    _game.World->Find("Time speed")->Get<Engine::Slider>()->SetValue(1);
    EXPECT_EQ(loop.TimeScale(), 10);
    const auto application = _app.Resolve<Kavo::Core::IApplicationStateSimulator>();
    application->SimulatePause();
    EXPECT_EQ(loop.TimeScale(), 0);
    // Pressed during the pause, when the scale is 0. The resume has to give 1 and not the 10 from
    // before the pause.
    Press("Reset speed (1.0×)");
    application->SimulateResume();
    EXPECT_EQ(loop.TimeScale(), 1) << "The pause must not bring back the old speed.";

    _game.Tap("Free daub");
    // Closes the panel, so that the taps below reach the cards.
    PressC();
    const auto daubs = All<RegularDauberView>().size();
    for (int cell = 0; cell < 5; cell++) {
        _game.Tap(All<CardCellView>().at(static_cast<std::size_t>(cell)));
        _game.Step(0.5);
    }
    // Five cells are tapped but three new daubs are enough, which leaves room for cells that were
    // daubed already.
    EXPECT_GE(All<RegularDauberView>().size(), daubs + 3) << "Hardly any of them was called.";

    int rounds = 0;
    // The subscription has to be kept in a variable as long as rounds are counted. Only a round
    // with at least one bingo adds to the number.
    const auto ended = _app.Resolve<IEventBus>()->Subscribe<Kavo::Features::Room::GlobalRoundStatsEvent>(
        [&](const auto& round) { rounds += round.BingoCount > 0; });
    PressC();
    // No tab is opened first: the panel comes back with the Round tab that was open when it
    // closed.
    Press("Complete All Bingos");
    PressC();
    _game.Step(20);
    EXPECT_EQ(rounds, 1);
    _app.Restart();
    _game.Step(1);
    // The tab belongs to the round and must not outlive it.
    EXPECT_EQ(std::ranges::count(TabIds(), "Round"), 0);
}

TEST_F(DeveloperPanelTests, CommandsHaveFeaturesRunWithoutTheServer) {
    EXPECT_EQ(Ask("applyOverlay", R"({"feature":"store"})"),
              R"(400 applyOverlay requires { "feature": <key>, "scenario": <name> }.)");
    // Keys are compared with their case: "Store" is unknown, "store" is a feature.
    EXPECT_EQ(Ask("applyOverlay", R"({"feature":"Store","scenario":"Coins"})"),
              "500 No overlay cheat is registered for feature 'Store'.");
    EXPECT_EQ(Ask("applyOverlay", R"({"feature":"store","scenario":"Gold"})"),
              "500 Feature 'store' has no overlay scenario 'Gold'.");
    // Goes through whatever is registered, so a new feature and its scenarios are tested without a
    // change here.
    for (const auto& cheat : _app.Resolve<Kavo::Core::FeatureOverlayCheatRegistry>()->Cheats()) {
        const auto key = cheat->FeatureKey();
        EXPECT_EQ(Ask("hideServerEntries", R"({"feature":")" + key + R"("})"), "200 " + key);
        for (const auto& scenario : cheat->Scenarios()) {
            EXPECT_EQ(Ask("applyOverlay", R"({"feature":")" + key + R"(","scenario":")" + scenario->Name + R"("})"),
                      "200 " + scenario->EventId())
                << scenario->Name;
        }
        // Cleared before the next feature has its turn, so that overlays do not pile up.
        EXPECT_EQ(Ask("clearOverlay", R"({"feature":")" + key + R"("})"), "200 " + key);
    }
}

TEST_F(DeveloperPanelTests, ACycleOfTheLeaguesIsPlayedAgainstBots) {
    EXPECT_EQ(Ask("startLeaguesCycle", R"({"level":5,"rank":1})"),
              R"(400 startLeaguesCycle requires { "level": <1..4>, "rank": <1..30> }.)");
    // The cycle can be ended only after the mock scenario is applied, which the next call does.
    EXPECT_EQ(Ask("endLeaguesCycle"), "500 endLeaguesCycle needs an applied mock leagues scenario.");
    EXPECT_EQ(Ask("applyOverlay", R"({"feature":"leagues","scenario":"Active: mock bucket"})"),
              "200 cheat-active-mock-bucket");
    EXPECT_EQ(Ask("startLeaguesCycle", R"({"level":2,"rank":3})"), "200 ok");
    EXPECT_THAT(Ask("simulateLeaguesRound", R"({"daubs":20,"bingos":2,"modeId":2})"), HasSubstr("200 cheat-round-"));
    const auto snapshot = Ask("getLeaguesSnapshot");
    EXPECT_THAT(snapshot, HasSubstr(R"("LeagueLevel":2)"));
    EXPECT_THAT(snapshot, HasSubstr(R"("PendingPoints":40)"));
    // Refused while the cycle runs. The same call succeeds below, once the end of the cycle has
    // left a result.
    EXPECT_EQ(Ask("markLeaguesResultShown"), "500 No pending leagues result.");
    // Taken just before the end, so that the difference is the prize alone.
    const int coins = Balance(SkuId::Coins);
    EXPECT_EQ(Ask("endLeaguesCycle"), "200 ok");
    EXPECT_GT(Balance(SkuId::Coins), coins) << "The third place is paid.";
    EXPECT_EQ(Ask("markLeaguesResultShown"), "200 ok");
    EXPECT_EQ(Ask("resetLeaguesLocalState"), "200 ok");
    EXPECT_EQ(Ask("clearOverlay", R"({"feature":"leagues"})"), "200 leagues");
    EXPECT_THAT(Ask("getLeaguesSnapshot"), HasSubstr(R"("IsActive":false)"));
}

TEST_F(DeveloperPanelTests, CommandsPutThePlayerAnywhere) {
    // A command that is added or removed has to change this number too.
    EXPECT_EQ(_app.Commands->GetCommands().size(), 44);
    EXPECT_EQ(Ask("moveToSagaScene", R"({"sceneId":"Atlantis"})"), "400 Unknown saga scene 'Atlantis'.");
    const auto saga = _app.Resolve<Kavo::Features::Saga::ISagaModel>();
    const auto progression = _app.Resolve<Kavo::Features::Saga::ISagaProgressionModel>();
    // The id comes from the model, so the test does not depend on what the second scene is called.
    const auto second = saga->Scenes().at(1)->Id;
    EXPECT_EQ(Ask("moveToSagaScene", R"({"sceneId":")" + second + R"("})"), "200 " + second);
    EXPECT_EQ(progression->CurrentSceneId(), second);
    EXPECT_EQ(progression->CurrentScenePurchasedItemsCount(), 0);
    EXPECT_EQ(Ask("completeSagaSceneUnclaimed"), "200 ok");
    EXPECT_EQ(progression->CurrentScenePurchasedItemsCount(), saga->Scenes().at(1)->ItemsCount());
    EXPECT_EQ(Ask("restartSagaScene"), "200 ok");
    EXPECT_EQ(progression->CurrentScenePurchasedItemsCount(), 0);

    EXPECT_EQ(Ask("addInviteFriendsInvitedFriends", R"({"count":2})"), "400 No active InviteFriends launch.");
    EXPECT_EQ(Ask("advanceInviteFriendsTier"), "400 No active InviteFriends launch or already at the last tier.");
    EXPECT_EQ(Ask("applyOverlay", R"({"feature":"invite_friends","scenario":"Active"})"), "200 cheat-active");
    EXPECT_EQ(Ask("advanceInviteFriendsTierProgress"), "200 ok");
    EXPECT_EQ(Ask("addInviteFriendsInvitedFriends", R"({"count":2})"), "200 2");
    // The count is capped: the answer is 100 and not the sum of 2000000002.
    EXPECT_EQ(Ask("addInviteFriendsInvitedFriends", R"({"count":2000000000})"), "200 100");
    EXPECT_EQ(Ask("advanceInviteFriendsTier"), "200 ok");
    // The tier before was the last one, so the same command is now refused.
    EXPECT_THAT(Ask("advanceInviteFriendsTier"), HasSubstr("400"));
    EXPECT_EQ(Ask("simulateReferralDeepLink", R"({"link":"kavo://x?a=b"})"), "400 The link has no deep_link_value.");
    // A trailing part without "=" does not make the link invalid, and neither does a value that
    // nobody has.
    EXPECT_EQ(Ask("simulateReferralDeepLink", R"({"link":"kavo://x?deep_link_value=nobody&b"})"), "200 ok");

    EXPECT_EQ(Ask("grantQuestPoints", R"({"amount":5})"), "200 0") << "There is no quest.";
    EXPECT_EQ(Ask("addMomentumProgress"), R"(400 addMomentumProgress requires { "amount": <int >= 1> }.)");
    EXPECT_EQ(Ask("playQuestProgress"), "404 DailyQuestBarView not found in scene.");
    EXPECT_EQ(Ask("showMomentumPostRoundIfPending"), "200 ok");
    EXPECT_EQ(Ask("resetOfferRetirement"), "200 ok");
}

TEST_F(DeveloperPanelTests, NobodyCompletesTheRoomsThatDevelopersLeave) {
    const auto progress = _app.Resolve<Kavo::Features::Room::IRoomProgressService>();
    int completed = 0;
    // Counts through both commands: jumping to a room and skipping the FTUE must not report a room
    // as completed.
    const auto counting = progress->RoomCompleted().Subscribe([&](int, int) { completed++; });
    EXPECT_EQ(Ask("setRoom", R"({"room":5})"), "200 5");
    EXPECT_EQ(progress->CurrentRoomNumber(), 5);
    EXPECT_EQ(Ask("skipFtue"), "200 ok");
    EXPECT_EQ(completed, 0);
    _game.Step(2);
    // Resolved again instead of using `progress`, so the check asks the scope that is current
    // after the skip.
    EXPECT_EQ(_app.Resolve<Kavo::Features::Room::IRoomProgressService>()->CurrentRoomNumber(), 11);
}

TEST_F(DeveloperPanelTests, CommandsBuy) {
    EXPECT_EQ(Ask("setPurchaseSimulation", R"({"mode":3})"),
              R"(400 setPurchaseSimulation requires { "mode": "Real" | "Fail" | "Succeed" }.)");
    constexpr auto product = R"({"productId":"kavo.one_plus_three.499","pageId":"one-plus-three"})";
    // The mode is accepted in lower case and as a number: "fail" gives Fail and 2 gives Succeed,
    // while 3 is out of range.
    EXPECT_EQ(Ask("setPurchaseSimulation", R"({"mode":"fail"})"), "200 Fail");
    {
        // In a block of its own, so that the log is captured for the failing purchase only.
        const Annalo::CapturedLog log;
        // The command itself succeeds even if the purchase does not, hence status 200 with no
        // bundles.
        EXPECT_THAT(Ask("makePurchase", product), AllOf(HasSubstr("200 status="), HasSubstr("; bundles=0")));
    }
    EXPECT_EQ(Ask("setPurchaseSimulation", R"({"mode":2})"), "200 Succeed");
    EXPECT_THAT(Ask("makePurchase", product), HasSubstr("200 status=Success; bundles="));
    EXPECT_EQ(Ask("forceFulfill", product), "200 fulfilled=False");
}

TEST_F(DeveloperPanelTests, CommandsSwitchWhatDevelopersSee) {
    // Three calls go once round and end at Off, where the display began.
    EXPECT_EQ(Ask("togglePerformanceInfo"), "200 FpsOnly");
    EXPECT_EQ(Ask("togglePerformanceInfo"), "200 Advanced");
    EXPECT_EQ(Ask("togglePerformanceInfo"), "200 Off");
    EXPECT_EQ(Ask("switchToPreproduction"), "200 ok");
    _game.Step(2);
    EXPECT_EQ(Engine::Preferences::Current().Text("kavo.serverEnvironment"), "Preproduction");
    PressC();
    OpenTab("System");
    Press("Switch to Production");
    _game.Step(2);
    // Opens the panel once more, as the switch has closed it.
    PressC();
    OpenTab("System");
    // The button offers the other environment, so its presence shows that the game is back on
    // Production.
    EXPECT_TRUE(_game.World->Find("CheatsDocument")->Find("Switch to Preproduction"));
}

TEST_F(DeveloperPanelTests, ALinkForDevelopersWaitsUntilTheAppIsReady) {
    const Annalo::CapturedLog log;
    const auto ignored = Contains(testing::EndsWith("Ignoring dev deep link test command 'restart'"));
    _app.Restart();
    // Raised before the restarted app has run a frame. The link must be kept, not lost: the log
    // says nothing at first and names the command two seconds later.
    Window::Current().LinkActivated.Raise("kavoplay://dev?command=restart");
    EXPECT_THAT(log.Lines(), Not(ignored));
    _game.Step(2);
    EXPECT_THAT(log.Lines(), ignored);
}

TEST_F(DeveloperPanelTests, ProgramsSendNoExamplesFlying) {
    int flights = 0;
    const auto written = Console::Written().Subscribe([&](const std::string& text, const std::string&, Console::Level) {
        // The first letter is left out, so both "Animation started!" and "animation started!"
        // count.
        flights += text.ends_with("nimation started!");
    });
    for (const auto* key : {"Y", "U"}) {
        Engine::Screen::Current().Pointers().PressKey(key);
        _game.Step(0.1);
    }
    EXPECT_EQ(flights, 0);
}

// No game runs before the player has accepted the terms.
class ToolsWithoutGameTests : public DeveloperPanelTests {
protected:
    ToolsWithoutGameTests() : DeveloperPanelTests(TestPlayer::Unasked) {}

    std::string TextOf(const std::string& button) const {
        return _game.World->Find("CheatsDocument")->Find("Content")->Find(button)->FindInChildren<Label>(true)->Text;
    }
};

TEST_F(ToolsWithoutGameTests, TheySayThatNoGameRuns) {
    const Annalo::CapturedLog log;
    constexpr auto noGame = "500 InvalidOperationException : No game runs.";
    EXPECT_EQ(Ask("resetOfferRetirement"), noGame);
    // An overlay can be applied without a game. The commands after it therefore fail for the lack
    // of a game and not for the lack of a launch.
    EXPECT_EQ(Ask("applyOverlay", R"({"feature":"invite_friends","scenario":"Active"})"), "200 cheat-active");
    EXPECT_EQ(Ask("addInviteFriendsInvitedFriends", R"({"count":2})"), noGame);
    EXPECT_EQ(Ask("advanceInviteFriendsTier"), noGame);
    EXPECT_EQ(Ask("advanceInviteFriendsTierProgress"), noGame);

    PressC();
    const std::pair<const char*, const char*> buttons[] = {
        {"Feature manager", "Reset retirement (all entries)"},
        {"Feature manager", "Reset claim"},
        {"Hourly Reward", "Reset timer"},
        {"FTUE", "Skip FTUE"},
    };
    for (const auto& [tab, button] : buttons) {
        OpenTab(tab);
        // The handler's exception passes through `Press`, and the button still has to show the
        // reason behind its own name.
        EXPECT_ANY_THROW(Press(button)) << button;
        EXPECT_EQ(TextOf(button), button + std::string(": No game runs."));
    }
    OpenTab("Console");
    Press("Send Dump");
    _game.Step(0.5);
    // This button does not throw; its failure is found in the log.
    EXPECT_THAT(log.Lines(), Contains(AllOf(HasSubstr("Failed to send card"), HasSubstr("No game runs."))));
}

TEST_F(ToolsWithoutGameTests, WhoWaitsForARoomDoesNotWaitForEver) {
    bool hasClientGone = false;
    const auto setRoom = [&] {
        const auto commands = _app.Commands->GetCommands();
        // Runs the command directly rather than through `Ask`, which would step until it is
        // finished. The flag is captured by reference, so a later change reaches a command that is
        // already waiting.
        return (*std::ranges::find(commands, "setRoom", [](const auto& command) { return command->Name(); }))
            ->ExecuteAsync(
                {.Name = "setRoom", .RawParams = R"({"room":5})", .IsAbandoned = [&] { return hasClientGone; }});
    };
    const auto patient = setRoom();
    _game.Step(1);
    EXPECT_FALSE(patient.IsFinished());
    // One frame of sixty seconds takes the command past its time limit. It then ends with a proper
    // answer of status 500, not with an exception.
    _game.StepFrame(60);
    EXPECT_EQ(Settle(patient).Value().Status, 500);

    const auto abandoned = setRoom();
    hasClientGone = true;
    // Once the client is gone, a single frame is enough to end the waiting, long before the limit.
    _game.StepFrame();
    EXPECT_TRUE(abandoned.IsFinished());
}

}  // namespace App

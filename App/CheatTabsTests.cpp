/*
 * Drives the developers' cheat panel in a simulated game and checks both what the panel shows and
 * what the services behind it hold. The base fixture starts the app with a list of features,
 * finishes the tutorial and puts the player in room 7; the derived fixtures pass other features,
 * and two of them open their tab at once. A test opens a tab, presses a button found by its path,
 * lets game time pass, and then reads labels, balances or services. Nothing moves unless time is
 * stepped, so longer flows need a longer step or a wait for a condition. After a restart, services
 * are resolved anew.
 */
#include <gmock/gmock.h>

#include "App/Testing/TakePictures.h"
#include "App/Testing/TestApp.h"
#include "Base/Files.h"
#include "Engine/Console.h"
#include "Engine/Host/Device.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/ScrollView.h"
#include "Engine/UI/Slider.h"
#include "Engine/UI/TextInput.h"
#include "Kavo/Cheats/ScreenCommands.h"
#include "Kavo/Core/CheatSystem/CheatsTabRegistry.h"
#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Core/Network/HttpServiceFactory.h"
#include "Kavo/Core/UI/Toggles/StatefulToggle.h"
#include "Kavo/Features/Ftue/IFtueProgressService.h"
#include "Kavo/Features/Momentum/MomentumRunService.h"
#include "Kavo/Features/Quest/QuestFeature.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/RulesPopup/Views/RulesPopupView.h"
#include "Kavo/Features/Saga/Controllers/SagaSceneCompletionChecker.h"
#include "Kavo/Features/Saga/Views/SagaButtonView.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"
#include "Kavo/Features/SkuSystem/IRewardsRegistry.h"

namespace App {

using Kavo::Core::SkuId;
using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;
using testing::IsSupersetOf;
using testing::Not;

// What developers do by the tabs of their panel.
class CheatTabsTests : public testing::Test {
protected:
    explicit CheatTabsTests(std::vector<std::string> features = {"ovra_momentum", "ovra_puzzle", "hourly_reward"})
        : _app(TestPlayer::Regular, "", std::move(features), DeveloperTools::PanelAndBuild) {
        // Tests start with these steps complete, which is why the tutorial test has to reset a
        // step before it can see "Complete" take effect.
        for (const auto* step : Kavo::Features::Ftue::FtueStepKey::All) {
            _app.Resolve<Kavo::Features::Ftue::IFtueProgressService>()->CompleteStep(step);
        }
        // RoomsAreChosen counts on this number: its field must read 7 at first.
        SetRoom(7);
        _game.Step(1);
    }

    // Only {0} is replaced in the template, so 7 gives {"room":7}. A refused command is recorded
    // as a failure, but the test goes on.
    void SetRoom(int number) {
        EXPECT_TRUE(RunCommand(*_app.Commands, "setRoom", Text::Format(R"({"room":{0}})", number)));
        _game.Step(1);
    }

    // The key serves both ways: OpenTab presses it when the window is inactive, and tests press it
    // with the window open to get back to the game.
    void PressC() {
        Engine::Screen::Current().Pointers().PressKey("C");
        _game.Step(0.1);
    }
    // The window is checked first because a second press of the key would close an open panel. The
    // id must also be the name of the tab's header, which is tapped like a player would.
    void OpenTab(const std::string& tabId) {
        if (!_game.World->Find("CheatsDocument/Window")->IsActiveInHierarchy()) {
            PressC();
        }
        _game.Tap("TabHeaders/" + tabId);
        _game.Step(0.1);
    }
    std::vector<std::string> TabIds() const { return _app.Resolve<Kavo::Core::CheatsTabRegistry>()->TabIds(); }
    // Looked up at each call, so the helpers work on whichever tab is open now and keep no object
    // of an earlier one.
    Handle<SceneObject> Content() const { return _game.World->Find("CheatsDocument")->Find("Content"); }
    // Presses a button of the open tab, even if it is scrolled out of sight.
    void Press(const std::string& path) {
        const auto object = Content()->Find(path);
        // A fatal assertion leaves only this helper. The calling test continues, with the failure
        // recorded.
        ASSERT_TRUE(object) << path;
        Press(object->Get<Engine::Button>());
    }
    // Takes a button that was found by walking through the content, for cases where a path can't
    // name it or where all buttons are pressed in turn.
    void Press(const Handle<Engine::Button>& button) {
        button->Clicked.Raise();
        _game.Step(0.1);
    }
    // Flips the present state instead of setting a given one, so the same call turns a scenario on
    // and, made again, turns it off.
    void Switch(const std::string& path) {
        const auto object = Content()->Find(path);
        ASSERT_TRUE(object) << path;
        const auto toggle = object->Get<Kavo::Core::StatefulToggle>();
        toggle->SetIsOn(!toggle->IsOn());
        _game.Step(0.5);
    }
    // Labels are joined with line breaks, so an expected piece of text has to lie within a single
    // label to be found.
    std::string Shown() const {
        std::string text;
        for (const auto& label : Content()->AllInChildren<Label>()) {
            text += label->Text + "\n";
        }
        return text;
    }
    // A missing object and an inactive one both count as not shown. A check for false therefore
    // also passes when the name isn't found at all.
    bool IsShown(const std::string& name) const {
        const auto object = _game.World->Find(name);
        return object && object->IsActiveInHierarchy();
    }
    int Balance(SkuId sku) const { return _app.Resolve<Kavo::Features::SkuSystem::IBalanceService>()->GetBalance(sku); }
    void Picture(const std::string& name) { TakePictures(_game, name); }

    TestApp _app;
    // Must stay below _app: members are initialised in the order of their declaration, and this
    // one refers into the other.
    TestGame& _game = _app.Game;
};

TEST_F(CheatTabsTests, ThePlayerAndTheAppAreInspected) {
    EXPECT_THAT(TabIds(),
                IsSupersetOf({"Console", "System", "Jsons", "FTUE", "Utils", "Summary", "Rules Popups", "Rate Us",
                              "Hourly Reward", "Hard Deprecation", "Lobby", "WidgetBar", "Momentum", "Puzzles"}));
    // Opening every registered tab also covers those that the list above doesn't name.
    for (const auto& tabId : TabIds()) {
        OpenTab(tabId);
        Picture("tab " + tabId);
    }

    OpenTab("Console");
    // The tags are part of the message and must appear as written, both here and in the JSON file
    // below, instead of being taken as markup.
    Console::Info("The <b>needle</b>");
    Console::Warning("A thorn");
    _game.Step(0.1);
    EXPECT_THAT(Shown(), AllOf(HasSubstr("] The <b>needle</b>"), HasSubstr("] A thorn")));
    // Capitals are typed on purpose: the lower-case message must still be found, while the warning
    // is filtered out.
    Content()->Find("Search…")->Get<Engine::TextInput>()->SetText("NEEDLE");
    _game.Step(0.1);
    EXPECT_THAT(Shown(), AllOf(HasSubstr("needle"), Not(HasSubstr("A thorn"))));
    Press("Clear");
    EXPECT_THAT(Shown(), Not(HasSubstr("needle")));

    // Written before the tab is opened, where it is then pressed as a button that bears the file's
    // name.
    Files::Write(Engine::Device().DataFolder() / "note.json", R"({"a":"<b>"})");
    OpenTab("Jsons");
    Press("note.json");
    EXPECT_THAT(Shown(), HasSubstr(R"({"a":"<b>"})"));

    OpenTab("System");
    Press("Performance Info");
    EXPECT_THAT(Shown(), HasSubstr("Performance Info: FpsOnly"));
    // The button goes through the modes in turn. Two more presses lead from FpsOnly to Off; the
    // mode in between isn't checked.
    Press("Performance Info");
    Press("Performance Info");
    EXPECT_THAT(Shown(), HasSubstr("Performance Info: Off"));
    const auto port = Content()->Find("Port")->Get<Engine::TextInput>();
    port->SetText("8080");
    // Text that isn't a whole number must leave the stored port alone: it stays 8080 and becomes
    // neither 80 nor 0.
    port->SetText("80x");
    using Kavo::Core::HttpProxySettings;
    EXPECT_EQ(_app.Resolve<Kavo::Core::IDataProvider>()->Get<HttpProxySettings>(HttpProxySettings::Key).Port, 8080);
}

TEST_F(CheatTabsTests, TutorialsAreForgottenOneByOne) {
    const auto ftue = _app.Resolve<Kavo::Features::Ftue::IFtueProgressService>();
    const std::string step = Kavo::Features::Ftue::FtueStepKey::RoundFtueWildDaubCompleted;
    OpenTab("FTUE");
    // The buttons of a step lie under an object named by its key. Each press below has to undo
    // what the one before it did, so none can pass by doing nothing.
    Press(step + "/Reset");
    EXPECT_FALSE(ftue->IsStepCompleted(step));
    Press(step + "/Complete");
    EXPECT_TRUE(ftue->IsStepCompleted(step));
    Press("Reset All Steps");
    EXPECT_FALSE(ftue->IsStepCompleted(step));
    Press("Complete All Steps");
    EXPECT_TRUE(ftue->IsStepCompleted(step));
}

TEST_F(CheatTabsTests, WhatFollowsARoundIsSeenWithoutOne) {
    OpenTab("Summary");
    Press("fewer rewards");
    Press("more drops");
    EXPECT_THAT(Shown(), AllOf(HasSubstr("9 rewards"), HasSubstr("3 drops")));
    // Showing a summary mustn't pay it out, so the balance is noted now and compared once the
    // reward panel is there.
    const int coins = Balance(SkuId::Coins);
    Press("Show Summary (Standard)");
    EXPECT_FALSE(IsShown("CheatsDocument/Window")) << "It would cover the summary.";
    _game.Step(3);
    Picture("summary");
    EXPECT_TRUE(IsShown("_rewardPanel"));
    EXPECT_EQ(Balance(SkuId::Coins), coins);
}

TEST_F(CheatTabsTests, AFilledTierIsShownWithoutARound) {
    OpenTab("Momentum");
    Press("Trigger post-round rewards flow");
    EXPECT_FALSE(IsShown("CheatsDocument/Window"));
    _game.Step(3);
    EXPECT_TRUE(IsShown("kavo-ui-popup-momentum"));
    // The popup alone wouldn't prove that the run moved on, so the tier is also read from the
    // service.
    EXPECT_EQ(_app.Resolve<Kavo::Features::Momentum::MomentumRunService>()->TierIndex().Value(), 1);
}

TEST_F(CheatTabsTests, TheLobbyReceivesARoundThatNobodyPlayed) {
    const int coins = Balance(SkuId::Coins);
    const int bombs = Balance(SkuId::PowerUpBomb);
    OpenTab("Lobby");
    Press("Trigger Post Round Finish Flow + Rewards");
    // At least 99 coins are expected, which leaves room for more from the same flow, while the
    // bombs must grow by exactly one.
    EXPECT_GE(Balance(SkuId::Coins), coins + 99);
    EXPECT_EQ(Balance(SkuId::PowerUpBomb), bombs + 1);
    _game.Step(5);
    OpenTab("Puzzles");
    // Read only after the round's flow has had time to finish, so that the difference of 500 comes
    // from the button alone.
    const int tokens = Balance(SkuId::PuzzlesToken);
    Press("Add 500 Puzzle Tokens");
    EXPECT_EQ(Balance(SkuId::PuzzlesToken), tokens + 500);
    Press("Reset Puzzles");
    EXPECT_EQ(Balance(SkuId::PuzzlesToken), 0);
}

TEST_F(CheatTabsTests, ABarBeforeARoundShowsAnyIcon) {
    OpenTab("WidgetBar");
    EXPECT_THAT(Shown(), HasSubstr("\"unlockRoomNumber\""));
    Press("coconut trail");
    EXPECT_THAT(Shown(), HasSubstr("There is no bar now."));
    // Closes the panel, so that the round popup is opened with the game in front. The same button
    // that only gave a message before now has a bar to change.
    PressC();
    _app.OpenRoundPopup();
    OpenTab("WidgetBar");
    Press("coconut trail");
    EXPECT_EQ(_game.World->Find("WidgetBar/_content/_icon")->Get<Image>()->Sprite,
              Assets::Load<Engine::Picture>("Pictures/Coconut"));
}

TEST_F(CheatTabsTests, RulesAndTheRatingAreSeenAtWill) {
    OpenTab("Rules Popups");
    std::size_t rules = 0;
    for (const auto& button : Content()->AllInChildren<Engine::Button>()) {
        // Raised directly, since the clicks must go on after the panel has hidden itself.
        button->Clicked.Raise();
        _game.Step(0.5);
        rules++;
        // Popups pile up here: after the third click there must be three views. A button that
        // opens none, or two, is named in the failure.
        EXPECT_EQ(_app.All<Kavo::Features::RulesPopup::RulesPopupView>().size(), rules) << button->Owner().Name();
    }
    // Without this count the loop would also pass on a tab that has no buttons.
    EXPECT_EQ(rules, 10);
    EXPECT_FALSE(IsShown("CheatsDocument/Window")) << "It would cover them.";

    OpenTab("Rate Us");
    // The first button respects the conditions for asking and only reports a refusal; the second
    // shows the popup in spite of them.
    Press("Try Show Rate Us (eligibility)");
    EXPECT_THAT(Shown(), HasSubstr("The player isn't asked now"));
    Press("Show Rate Us (forced)");
    _game.Step(1);
    EXPECT_TRUE(IsShown("kavo-ui-popup-rateus"));
}

TEST_F(CheatTabsTests, AForcedUpdateHoldsUpEachStartUntilItIsLifted) {
    OpenTab("Hard Deprecation");
    Press("Simulate hard deprecation (restart)");
    // The first pass sees the restart made by the cheat itself, the second an ordinary one, which
    // shows that the simulated state outlives a restart. No restart follows the second pass, so
    // the app is still held up when the version is restored.
    for (int start = 0; start < 2; start++) {
        _game.Step(5);
        EXPECT_TRUE(IsShown("_actionButton"));
        EXPECT_FALSE(_app.IsInLobby());
        if (start == 0) {
            _app.Restart();
        }
    }
    OpenTab("Hard Deprecation");
    Press("Restore supported version");
    // The app has to reach the lobby by itself, as the test doesn't restart it here.
    EXPECT_TRUE(_app.StepUntil([&] { return _app.IsInLobby(); }));
    EXPECT_FALSE(IsShown("_actionButton"));
}

TEST_F(CheatTabsTests, TheCannonTellsHowItAims) {
    SetRoom(6);
    _app.StartRound();
    _game.Step(12);
    Picture("round");
    // The tab exists only while there is a round, as the end of the test confirms. Going on
    // without it would mean tapping a header that isn't there.
    ASSERT_THAT(TabIds(), Contains("Cannon"));
    OpenTab("Cannon");
    Picture("tab Cannon");
    EXPECT_THAT(Shown(), AllOf(HasSubstr("Cannon ("), HasSubstr("Shot #"), HasSubstr("Free cannons: "),
                               HasSubstr("Card "), HasSubstr("Click a cell")));
    const auto cells = Content()->Find("Cells");
    // All cells are clicked before any time passes, so the tab has to cope with many clicks within
    // one frame.
    for (const auto& cell : cells->AllInChildren<Engine::Button>()) {
        cell->Clicked.Raise();
    }
    _game.Step(0.1);
    Content()->Find("Zoom")->Get<Engine::Slider>()->SetValue(1);
    _game.Step(0.1);
    EXPECT_THAT(Shown(), AllOf(HasSubstr("Bingo scores"), HasSubstr("200%")));
    Content()->FindInChildren<Engine::ScrollView>()->SetNormalizedPosition({0, 0});
    _game.Step(0.1);
    Picture("tab Cannon scores");
    _app.Restart();
    _game.Step(1);
    EXPECT_THAT(TabIds(), Not(Contains("Cannon")));
}

TEST_F(CheatTabsTests, KeysSendExamplesFlying) {
    std::string written;
    // The lambda writes into the string by reference. The string is declared first and so is
    // destroyed after the subscription's handle.
    const auto listening = Console::Written().Subscribe(
        [&](const std::string& text, const std::string&, Console::Level) { written += text + "\n"; });
    for (const auto* key : {"Y", "U"}) {
        Engine::Screen::Current().Pointers().PressKey(key);
        // Gives each key a frame of its own, so that both presses are noticed.
        _game.StepFrame();
    }
    _game.Step(5);
    // The capital letter matters: "Object 1" can't be matched by the line about "3D object 1", so
    // both flights have to report their arrival.
    EXPECT_THAT(written, AllOf(HasSubstr("Animation started!"), HasSubstr("Object 1 arrived at destination"),
                               HasSubstr("3D object 1 arrived at destination"), HasSubstr("3D Animation complete!")));
}

class QuestCheatsTests : public CheatTabsTests {
protected:
    QuestCheatsTests() : CheatTabsTests({"daily_quests"}) { OpenTab("Quests"); }

    // Leaves the tab and comes back, so the text is read from a fresh opening. This also opens the
    // panel again if a grant has hidden it. The status is taken to be the first label of the tab.
    std::string Status() {
        OpenTab("Console");
        OpenTab("Quests");
        return Content()->FindInChildren<Label>()->Text;
    }
    // Returns -1 when no quest is active, which keeps that case apart from a quest with no
    // progress. Only the first target is read, so an active quest needs at least one.
    int Progress() const {
        const auto quest = _app.Resolve<Kavo::Features::Quest::IQuestModel>()->ActiveQuest();
        return quest ? quest->TargetsProgress.front().CurrentProgress : -1;
    }
    void Grant(int points) {
        Content()->Find("Amount")->Get<Engine::TextInput>()->SetText(Text::From(points));
        Press("Grant Quest Points");
    }
};

TEST_F(QuestCheatsTests, TheChainIsWalkedThrough) {
    const int coins = Balance(SkuId::Coins);
    EXPECT_EQ(Status(), "Status: Quest 1 active | Event: island");
    // Granting nothing must have no effect: the window stays open, whereas the real grant below
    // hides it.
    Grant(0);
    EXPECT_TRUE(IsShown("CheatsDocument/Window"));
    Press("Complete Current Quest");
    EXPECT_EQ(Status(), "Status: Quest 2 active | Event: island");
    // A quest completed by the cheat moves the chain on but pays nothing.
    EXPECT_EQ(Balance(SkuId::Coins), coins);
    // Of the 25 points 5 remain as progress, so 20 went into finishing the quest. Its 1500 coins
    // are in the balance at once, before the claim button is awaited.
    Grant(25);
    EXPECT_FALSE(IsShown("CheatsDocument/Window"));
    EXPECT_EQ(Balance(SkuId::Coins), coins + 1500);
    EXPECT_EQ(Progress(), 5);
    ASSERT_TRUE(_app.StepUntil([&] { return IsShown("ClaimButton"); }));
    _game.Step(1);
    _game.Tap("ClaimButton");
    _game.Step(5);

    EXPECT_EQ(Status(), "Status: Quest 3 active | Event: island");
    Press("Complete All Quests");
    EXPECT_EQ(Status(), "Status: All Quests Completed");
    const auto record = _app.Resolve<Kavo::Features::Quest::QuestFeatureState>();
    EXPECT_EQ(record->RecompletionIndex("island"), 1);
    // Pressed with nothing left to complete, it mustn't count another completion: the index stays
    // 1.
    Press("Complete All Quests");
    EXPECT_EQ(record->RecompletionIndex("island"), 1);

    Press("Reset Quest State");
    EXPECT_EQ(Status(), "Status: Quest 1 active | Event: island");
    Press("Apply Next Event");
    EXPECT_THAT(Status(), HasSubstr("Status: Quest 1 active | Event: cheat_"));
    // A single long frame carries the game past the end of the cheat's event, which must then give
    // way.
    _game.StepFrame(3700);
    EXPECT_THAT(Status(), Not(HasSubstr("cheat_")));
}

TEST_F(QuestCheatsTests, AScenarioLeavesThePlayersOwnQuestsAlone) {
    SetRoom(13);
    // These 4 points are the player's own progress, and the number that has to be back at the end
    // of both passes.
    Grant(4);
    _game.Step(5);
    const auto cheat = _app.Resolve<Kavo::Core::FeatureOverlayCheatRegistry>()->Find("daily_quests");
    // With the server's entries hidden the scenario brings its own event. With them visible the
    // event is still "island", the very one the player has progress in, and yet the scenario must
    // start from 0 and keep its 3 points apart.
    for (const bool isServerHidden : {true, false}) {
        SCOPED_TRACE(isServerHidden);
        cheat->SetServerEntriesEnabled(!isServerHidden);
        const auto applied = cheat->ApplyAsync(cheat->Scenarios().front());
        ASSERT_TRUE(_app.StepUntil([&] { return applied.IsFinished(); }));
        _game.Step(1);
        EXPECT_EQ(Status(), isServerHidden ? "Status: Quest 1 active | Event: cheat-active"
                                           : "Status: Quest 1 active | Event: island");
        EXPECT_EQ(Progress(), 0);
        Grant(3);
        Picture("quests scenario");
        EXPECT_EQ(Progress(), 3);
        _game.Step(5);
        // The next event also ends the scenario, and clearing the scenario afterwards does no harm.
        if (isServerHidden) {
            Press("Apply Next Event");
            EXPECT_THAT(Status(), HasSubstr("Status: Quest 1 active | Event: cheat_"));
            EXPECT_FALSE(cheat->ActiveScenario());
            // Without the server's entries "island" couldn't return once the scenario is cleared.
            cheat->SetServerEntriesEnabled(true);
        }
        cheat->Clear();
        EXPECT_EQ(Status(), "Status: Quest 1 active | Event: island");
        EXPECT_EQ(Progress(), 4);
    }
}

class SagaCheatsTests : public CheatTabsTests {
protected:
    SagaCheatsTests() : CheatTabsTests({"saga"}) { OpenTab("Saga"); }

    // Both models belong to the app as first started. A test that restarts it has to resolve them
    // again instead of using these members.
    const Ref<Kavo::Features::Saga::ISagaModel> _saga = _app.Resolve<Kavo::Features::Saga::ISagaModel>();
    const Ref<Kavo::Features::Saga::ISagaProgressionModel> _progression =
        _app.Resolve<Kavo::Features::Saga::ISagaProgressionModel>();
};

TEST_F(SagaCheatsTests, RoomsAreChosen) {
    const auto progress = _app.Resolve<Kavo::Features::Room::IRoomProgressService>();
    const auto field = [this] { return Content()->Find("Room")->Get<Engine::TextInput>()->Text(); };
    EXPECT_EQ(field(), "7");
    // 7 - 10 would be -3, so the field stops at 1, the lowest room. From there +10 and +1 give 12.
    Press("-10");
    EXPECT_EQ(field(), "1");
    Press("+10");
    Press("+1");
    // The buttons change only the field; the player stays in room 7 until "Set Room" is pressed.
    EXPECT_EQ(progress->CurrentRoomNumber(), 7);
    Press("Set Room");
    EXPECT_TRUE(_app.StepUntil([&] { return progress->CurrentRoomNumber() == 12; }));
    // Too large for a 32-bit int, whose limit is 2147483647. Such a number must be ignored,
    // leaving the player in room 12.
    Content()->Find("Room")->Get<Engine::TextInput>()->SetText("99999999999");
    Press("Set Room");
    _game.Step(1);
    EXPECT_EQ(progress->CurrentRoomNumber(), 12);
    // This button moves the player at once, without "Set Room".
    Press("1");
    EXPECT_TRUE(_app.StepUntil([&] { return progress->CurrentRoomNumber() == 1; }));
}

TEST_F(SagaCheatsTests, AllIslandsAreFinishedAndNewOnesBegun) {
    // The map comes some time after the start, so the scenes are awaited before the last one is
    // taken.
    ASSERT_TRUE(_app.StepUntil([&] { return _saga->ScenesCount() == 4; }));
    const auto last = _saga->Scenes().back();
    EXPECT_TRUE(last->Items.empty()) << "The server tells of it only when the player comes near.";
    Press("Complete All Scenes");
    const auto completion = _app.Resolve<Kavo::Features::Saga::SagaSceneCompletionChecker>();
    EXPECT_TRUE(_app.StepUntil([&] { return completion->IsAllContentCompleted(); }));
    EXPECT_EQ(_progression->CurrentSceneId(), last->Id);
    Picture("tab Saga completed");

    // The second press must replace the simulated scenes, not add to them: 4 + 3 is 7 both times,
    // and the player is again at the first new one.
    for (int time = 0; time < 2; time++) {
        Press("Simulate New Scenes");
        EXPECT_EQ(_saga->ScenesCount(), 7);
        EXPECT_EQ(_progression->CurrentSceneId(), "cheat_scene_5");
    }
    EXPECT_THAT(Shown(), HasSubstr("7. cheat_scene_7"));
    PressC();
    _game.Step(1);
    Picture("simulated island");
    _app.Resolve<Kavo::Features::SkuSystem::IBalanceService>()->Set(SkuId::Stars, 100);
    _game.Tap(_app.All<Kavo::Features::Saga::SagaButtonView>().at(0)->ButtonTransform());
    _game.Step(3);
    Picture("simulated things");
    const int coins = Balance(SkuId::Coins);
    _game.Tap("_completeSceneButton");
    _game.Step(20);
    // The command is started first and time is stepped afterwards, because it can only find and
    // tap the reward while the game runs. Its result is read when that is done.
    const auto claimed = Make<Kavo::Cheats::TapRewardClaimAnywhereCommand>()->ExecuteAsync({});
    _game.Step(12);
    EXPECT_EQ(Settle(claimed).Value().Body, "ok");
    EXPECT_GT(Balance(SkuId::Coins), coins);
    EXPECT_EQ(_progression->CurrentSceneId(), "cheat_scene_6") << "The server has told its map again.";
    Picture("next simulated island");

    _app.Restart();
    _game.Step(5);
    EXPECT_TRUE(_app.IsInLobby());
    // The simulated scenes don't survive a restart, so the player is back at the last real one.
    // Simulating them again must also bring back their rewards.
    EXPECT_EQ(_app.Resolve<Kavo::Features::Saga::ISagaProgressionModel>()->CurrentSceneId(), last->Id);
    OpenTab("Saga");
    Press("Simulate New Scenes");
    const auto rewards = _app.Resolve<Kavo::Features::SkuSystem::IRewardsRegistry>();
    EXPECT_FALSE(rewards->GetRewardContent("cheat_scene_5_rewards").Skus.empty());
}

TEST_F(SagaCheatsTests, TheIslandShowsHowFarThePlayerWasPut) {
    ASSERT_TRUE(_app.StepUntil([&] { return _saga->ScenesCount() == 4; }));
    Press("4. Fun Park");
    _game.Step(2);
    EXPECT_FALSE(_saga->Scenes().back()->Items.empty()) << "There would be nothing to build.";
    Press("Complete Current Scene (Unclaimed)");
    EXPECT_TRUE(IsShown("Gate"));
    // The title gains "(current)" once the scene is chosen. Choosing it again starts it over, so
    // the gate shown for the completed scene disappears.
    Press("4. Fun Park (current)");
    EXPECT_FALSE(IsShown("Gate"));
}

TEST_F(SagaCheatsTests, AnythingCanBePressedBeforeTheGameIsThere) {
    OpenTab("Hard Deprecation");
    Press("Simulate hard deprecation (restart)");
    _game.Step(5);
    for (const auto* tabId : {"Leagues", "Quests", "Saga"}) {
        OpenTab(tabId);
        for (const auto& button : Content()->AllInChildren<Engine::Button>()) {
            // A press may rebuild the tab and destroy buttons collected before it, so each handle
            // is checked before use.
            if (button) {
                Press(button);
            }
        }
    }
    OpenTab("Hard Deprecation");
    Press("Restore supported version");
    OpenTab("Saga");
    EXPECT_THAT(Shown(), HasSubstr("No scenes"));
    EXPECT_TRUE(_app.StepUntil([&] { return _app.IsInLobby(); }));
    _game.Step(5);
    // The tab was opened while there were no scenes and isn't opened again, so it has to refresh
    // itself when the game arrives.
    EXPECT_THAT(Shown(), HasSubstr("Restart Current Scene"));
}

class LeaguesCheatsTests : public CheatTabsTests {
protected:
    LeaguesCheatsTests() : CheatTabsTests({"leagues"}) {}
};

TEST_F(LeaguesCheatsTests, EveryWonLeaguePaysAndTheServersComesBack) {
    SetRoom(8);
    const auto cheat = _app.Resolve<Kavo::Core::FeatureOverlayCheatRegistry>()->Find("leagues");
    // The first entry is used right after this, so the test can't go on without it.
    ASSERT_EQ(cheat->GetServerEntries().size(), 1);
    const auto eventId = cheat->GetServerEntries()[0]->EventId;
    cheat->SetServerEntryEnabled(eventId, false);
    // The second pass expects the same payments and counts as the first, which shows that clearing
    // the scenario leaves nothing behind.
    for (int time = 0; time < 2; time++) {
        const auto applied = cheat->ApplyAsync(cheat->Scenarios().front());
        _game.Step(0.1);
        ASSERT_TRUE(applied.IsFinished());
        OpenTab("Leagues");
        int coins = Balance(SkuId::Coins);
        // Both buttons pay 75, so the balance is 75 and then 150 above the start. The tab still
        // counts one granted reward afterwards, as the reset begins the count anew.
        for (const auto* button : {"End cycle now", "Reset local state"}) {
            Press(button);
            coins += 75;
            EXPECT_EQ(Balance(SkuId::Coins), coins) << button;
        }
        Press("Mark result shown");
        EXPECT_THAT(Shown(), HasSubstr("rewards granted 1, results shown 1"));
        cheat->Clear();
    }
    cheat->SetServerEntryEnabled(eventId, true);
    EXPECT_TRUE(cheat->IsServerEntryEnabled(eventId));
}

TEST_F(CheatTabsTests, ALeagueIsPlayedAgainstBots) {
    OpenTab("Leagues");
    Press("End cycle now");
    EXPECT_THAT(Shown(), AllOf(HasSubstr("There is no mock scenario"), HasSubstr("no active entry")));
    OpenTab("Feature manager");
    Press("Leagues");
    Switch("Active: mock bucket");

    OpenTab("Leagues");
    EXPECT_THAT(Shown(), AllOf(HasSubstr("rank 1, Promotion, 1450 pts"),
                               HasSubstr("mock · event cheat-active-mock-bucket · 1/daub 1/bingo ×[1:1,2:2,3:3] · "
                                         "capacity 30"),
                               HasSubstr("history 1, rewards granted 0, results shown 0")));
    for (const auto& button : Content()->AllInChildren<Engine::Button>()) {
        // The name contains slashes, which a path would take for levels of the hierarchy, so the
        // button is sought by its owner's name.
        if (button->Owner().Name() == "Simulate round 20 daubs / 2 bingos / mode 2") {
            Press(button);
        }
    }
    // The pending 40 points already count in the total: 1450 + 40 is 1490. When the server credits
    // the round, the total must stay the same, or the points would be counted twice.
    EXPECT_THAT(Shown(), AllOf(HasSubstr("1 round(s): +40"), HasSubstr("1490 pts")));
    Press("Mock server: credit pending rounds");
    EXPECT_THAT(Shown(), AllOf(Not(HasSubstr("round(s)")), HasSubstr("1490 pts")));
    Picture("tab Leagues mock");

    Content()->Find("Level 1-4")->Get<Engine::TextInput>()->SetText("3");
    Press("Start, rank last");
    Press("Bots gain points");
    // The league holds 30, so rank 30 is the last place.
    EXPECT_THAT(Shown(), AllOf(HasSubstr("level 3 of 4"), HasSubstr("rank 30, Demotion, 0 pts"),
                               HasSubstr("1. Bot 1 — 1740 ↑")));
    for (const auto& label : Content()->AllInChildren<Engine::Label>()) {
        // Any label that contains a bot's name has to be masked. The search also catches names
        // such as "Bot 10", which begin the same way.
        EXPECT_TRUE(label->Masked || label->Text.find("Bot 1") == std::string::npos);
    }
    Press("End cycle now");
    EXPECT_THAT(Shown(), HasSubstr("Demoted, rank 30 of 30, 0 reward(s)"));
    Press("Mark result shown");
    EXPECT_THAT(Shown(), AllOf(Not(HasSubstr("Demoted")), HasSubstr("results shown 1")));

    OpenTab("Feature manager");
    Switch("Active: mock bucket");
    OpenTab("Leagues");
    // The history made with the mock goes away with it, and the player's own empty record is back.
    EXPECT_THAT(Shown(), HasSubstr("history 0, rewards granted 0, results shown 0"));
}

}  // namespace App

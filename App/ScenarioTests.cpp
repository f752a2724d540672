/*
 * Plays the cheat scenarios against a whole test app and checks what the player then sees and
 * earns. The constructor brings the player to a known state, Apply() switches a feature to a named
 * scenario, and Tap(), LookAway() and Collect() act as the player would. Shown() and IsShown()
 * read the result from the running game. The helpers step the game themselves after acting, so a
 * test can check right after calling them.
 */
#include <gmock/gmock.h>

#include "App/Testing/PlayerFixture.h"
#include "Kavo/Core/FeatureManager/Cheats/Overlay/FeatureOverlayCheat.h"
#include "Kavo/Features/Monetization/OvraOfferFeature.h"

namespace App {

using testing::HasSubstr;
using testing::Not;

// Tests the scenarios in which developers see a feature that the server doesn't offer.
class ScenarioTests : public testing::Test {
protected:
    // Runs after _app and _game are built, though they are declared further down. Each test gets
    // its own fixture, so each starts with the same completed steps and in room 6.
    ScenarioTests() {
        for (const auto* step : Kavo::Features::Ftue::FtueStepKey::All) {
            _app.Resolve<Kavo::Features::Ftue::IFtueProgressService>()->CompleteStep(step);
        }
        EXPECT_TRUE(RunCommand(*_app.Commands, "setRoom", R"({"room":6})"));
        _game.Step(2);
    }

    Ref<Kavo::Core::IFeatureOverlayCheat> Cheat(const std::string& feature) const {
        return _app.Resolve<Kavo::Core::FeatureOverlayCheatRegistry>()->Find(feature);
    }
    // Applies the scenario with the server's entries switched off, so that what appears comes from
    // the cheat. The task only finishes while the app is stepped, hence the wait, and two more
    // seconds let the game react.
    void Apply(const std::string& feature, const std::string& scenario) {
        const auto cheat = Cheat(feature);
        cheat->SetServerEntriesEnabled(false);
        // The name must match one of the cheat's scenarios exactly, because the next line
        // dereferences the result.
        const auto found = std::ranges::find(cheat->Scenarios(), scenario, &Kavo::Core::FeatureOverlayScenario::Name);
        const auto applying = cheat->ApplyAsync(*found);
        EXPECT_TRUE(_app.StepUntil([&] { return applying.IsFinished(); }));
        EXPECT_EQ(cheat->ActiveScenario(), *found);
        _game.Step(2);
    }
    void Tap(const std::string& path) {
        _game.Tap(path);
        _game.Step(2);
    }
    // Opens and closes a popup, because the lobby then looks for news.
    void LookAway() {
        Tap("_settingsButton");
        Tap("kavo-ui-popup-settings-var/_closeButton");
        _game.Step(2);
    }
    // Looks for the claim button every 0.2 seconds for up to about 20 seconds and stops looking as
    // soon as it shows. The steps around the tap leave time for the popup to settle and for the
    // coins to arrive.
    void Collect() {
        for (double time = 0; time < 20 && !IsShown("ClaimButton"); time += 0.2) {
            _game.Step(0.2);
        }
        _game.Step(1);
        _game.Tap("ClaimButton");
        _game.Step(5);
    }
    // An active object below an inactive parent doesn't count as shown.
    bool IsShown(const std::string& name) const {
        const auto object = _game.World->Find(name);
        return object && object->IsActiveInHierarchy();
    }
    std::string Shown() const {
        std::string text;
        for (const auto& label : _app.All<Label>()) {
            text += label->Text + "\n";
        }
        return text;
    }

    TestApp _app{TestPlayer::Regular, "", {}, DeveloperTools::Panel};
    // Refers into _app, so it has to be declared after it.
    TestGame& _game = _app.Game;
};

// The store tab is opened once and stays open, so each scenario has to replace the one before it
// on a visible screen.
TEST_F(ScenarioTests, TheStoreSellsWhatTheyBring) {
    _app.Tap("_bottomPanelView/_storeTab");
    const struct {
        const char* Scenario;
        const char* Text;
    } cases[] = {
        {"Available", "Starter pack"}, {"Coins", "$99.99"}, {"Under maintenance", "The store is closed for a moment."}};
    for (const auto& [scenario, text] : cases) {
        Apply("store", scenario);
        EXPECT_THAT(Shown(), HasSubstr(text));
    }
}

TEST_F(ScenarioTests, OffersOpenFromTheLobbyAndAreTheDevelopersOwn) {
    constexpr auto button = "RightButtons/_buttonsContainer/kavo-ui-lobby-widget-offer";
    const std::pair<const char*, std::string> cases[] = {
        {"FTD", "treasure"}, {"One + X", "one-plus-three"}, {"Free FTD", "gift"}};
    for (const auto& [scenario, popup] : cases) {
        Apply("ovra_offer", scenario);
        Tap(button);
        EXPECT_TRUE(IsShown("PopupsContainer/" + popup)) << scenario;
        // The gift is the last case and stays open, because its price is tapped after the loop.
        if (popup != "gift") {
            Tap("PopupsContainer/" + popup + "/_closeButton");
        }
    }
    Tap("PopupsContainer/gift/Content/Price");
    Collect();
    EXPECT_EQ(_app.Coins(), 22'000);
    EXPECT_FALSE(IsShown(button));
    const auto state = _app.Resolve<Kavo::Features::Monetization::OvraOfferFeatureState>();
    EXPECT_TRUE(state->IsRetired("cheat-free-ftd"));
    // Collecting the free offer retired it and took its button away. Clearing the cheat takes the
    // retirement back too.
    Cheat("ovra_offer")->Clear();
    EXPECT_FALSE(state->IsRetired("cheat-free-ftd"));
}

// Each reward adds 1,000 coins: 21,000 after the first, 22,000 after the second, and 23,000 once
// Clear() ends the third uncollected.
TEST_F(ScenarioTests, ADailyRewardIsHandedOver) {
    for (const int coins : {21'000, 22'000}) {
        Apply("daily_reward", "Active 24h");
        LookAway();
        Collect();
        EXPECT_EQ(_app.Coins(), coins);
    }
    // If the scenario ends before its reward is collected, the reward counts at once.
    Apply("daily_reward", "Active 24h");
    EXPECT_EQ(_app.Coins(), 22'000);
    Cheat("daily_reward")->Clear();
    _game.Step(1);
    EXPECT_EQ(_app.Coins(), 23'000);
    LookAway();
    EXPECT_FALSE(IsShown("ClaimButton"));
}

TEST_F(ScenarioTests, FriendsAreInvitedMadeUpAndRewarded) {
    Apply("invite_link", "Cheat link");
    Apply("invite_friends", "Active");
    Apply("friends_center_mock", "Mock: full");
    EXPECT_TRUE(RunCommand(*_app.Commands, "addInviteFriendsInvitedFriends", R"({"count":4})"));
    LookAway();
    Collect();
    Tap("kavo-ui-popup-invite/_inviteButton");
    EXPECT_THAT(_game.Data.Device->Copied, HasSubstr("/r/cheat-invite-link"));
    Tap("kavo-ui-popup-invite/_closeButton");
    _game.Step(3);
    EXPECT_EQ(_app.Coins(), 20'500);
    _app.Tap("_bottomPanelView/_friendsTab");
    _game.Step(2);
    EXPECT_THAT(Shown(), HasSubstr("Percy"));

    Tap("_searchPanel/_bar/_openButton");
    Screen::Current().Pointers().Type("11111111");
    _game.Step(2);
    EXPECT_THAT(Shown(), HasSubstr("Hugo"));
    // The search is still open here, so its result has to disappear without another tap.
    Cheat("friends_center_mock")->Clear();
    _game.Step(3);
    EXPECT_THAT(Shown(), Not(HasSubstr("Hugo"))) << "The server doesn't know him.";
}

}  // namespace App

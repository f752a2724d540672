/*
 * Tests the lookup with its fallbacks, the choice of a language at the start, and labels that
 * follow a change, all on two small languages added as assets. German lacks Menu/back and the
 * whole Room table, so these have to come from English.
 */
#include "Engine/Localization/Localization.h"

#include <gmock/gmock.h>

#include "Base/Testing/CapturedErrors.h"
#include "Engine/Assets/Template.h"
#include "Engine/Localization/LocalizedLabel.h"
#include "Engine/Preferences.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {

class LocalizationTests : public testing::Test {
protected:
    // The member _game is built before this body runs, so the assets are added with the game in
    // place.
    LocalizationTests() {
        Assets::Add("Localization/en", R"({ "Name": "English", "Tables": {
            "Menu": { "play": "Play", "coins": "{0} coins for {name}", "back": "Back" }, "Room": { "back": "Leave" } } })");
        Assets::Add("Localization/de", R"({ "Name": "Deutsch", "EnglishName": "German", "Tables": {
            "Menu": { "play": "Spielen", "coins": "{name} hat {0} Münzen" } } })");
    }

    TestGame _game;
};

TEST_F(LocalizationTests, TextsComeFromTheLanguageThenEnglishThenTheKey) {
    const CapturedErrors errors;
    EXPECT_EQ(Localization::Text("Menu", "play"), "Play");
    Localization::Select("de");
    EXPECT_EQ(Localization::Text("Menu", "play"), "Spielen");
    // The German text names its placeholders in the other order: {0} takes the 5 by position,
    // {name} takes Ann by name.
    EXPECT_EQ(Localization::Text("Menu", "coins", 5, Text::Named("name", "Ann")), "Ann hat 5 Münzen");
    EXPECT_EQ(Localization::Text("Menu", "back"), "Back");
    EXPECT_EQ(Localization::Text("Menu", "none"), "none");
    EXPECT_EQ(Localization::Text("Menu", "none"), "none");
    _game.StepFrame();
    // Menu/none was asked for twice, but a gap is reported once.
    EXPECT_EQ(errors.Lines().size(), 1u);
    EXPECT_THROW(Localization::Select("fr"), ArgumentError);
}

TEST_F(LocalizationTests, StartsWithTheStoredChoiceThenTheDevicesLanguage) {
    // Codes are sorted, which puts "de" before "en".
    EXPECT_EQ(Localization::Languages()[0].Name, "Deutsch");
    // French has no file and the empty text skips the search, so both end at English.
    const std::pair<std::string, std::string> cases[] = {{"German", "de"}, {"French", "en"}, {"", "en"}};
    for (const auto& [device, expected] : cases) {
        Localization::Start(device);
        EXPECT_EQ(Localization::Selected(), expected) << device;
    }
    // Select stores "en", which then wins over the device's German.
    Localization::Select("en");
    Localization::Start("German");
    EXPECT_EQ(Localization::Selected(), "en");
}

TEST_F(LocalizationTests, LabelsFollowTheLanguageUnlessSomebodyElseWritesThem) {
    Assets::Add("Test/Menu", R"({ "children": {
        "Play": { "Label": { "text": "play" } }, "Back": { "LocalizedLabel": {}, "text": "Room/back", "Label": {} },
        "Plain": { "Label": { "text": "as written" } }, "Later": { "active": false, "Label": { "text": "play" } } } })");
    auto menu = Instantiate(Assets::Load<Template<>>("Test/Menu"), nullptr);
    auto label = [&](std::string_view name) { return menu->Find(name)->Get<Label>(); };
    EXPECT_EQ(label("Play")->Text, "Play");
    EXPECT_EQ(label("Back")->Text, "Leave");
    EXPECT_EQ(label("Plain")->Text, "as written");

    auto bound = menu->Find("Plain")->Add<LocalizedLabel>();
    bound->Bind("Menu", "coins", 3, Text::Named("name", "Ann"));
    EXPECT_EQ(label("Plain")->Text, "3 coins for Ann");
    // Replaces the argument called "name" and leaves the 3 as it was, which the German text below
    // shows.
    bound->SetVariable("name", "Ben");
    Localization::Select("de");
    EXPECT_EQ(label("Plain")->Text, "Ben hat 3 Münzen");
    EXPECT_EQ(label("Play")->Text, "Spielen");

    // The label now differs from the _shown of its LocalizedLabel, which takes that as a sign to
    // leave it alone.
    label("Play")->Text = "42";
    // Written while the object is inactive. Once it is active, its text differs from the one the
    // template gave, so it stays too.
    label("Later")->Text = "43";
    menu->Find("Later")->SetActive(true);
    Localization::Select("en");
    EXPECT_EQ(label("Play")->Text, "42");
    EXPECT_EQ(label("Later")->Text, "43");

    // Both Menu and Room have the key "back", so without a table in front Find can't decide and
    // the template doesn't load.
    Assets::Add("Test/Unclear", R"({ "Label": { "text": "back" } })");
    EXPECT_THROW(Assets::Load<Template<>>("Test/Unclear"), AssetError);
}

}  // namespace Engine

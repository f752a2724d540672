/*
 * Taps each toggle of the scene and checks that exactly the page of its name is shown. It also
 * compares the toggles with the page assets, so a page that no toggle leads to fails the test.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Console.h"
#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/UI/Toggles/StatefulToggle.h"

namespace App {

// The pages have tests of their own; here each of them opens by its toggle, without a complaint.
TEST(StylesScene, EveryToggleShowsItsPage) {
    TestGame game;
    std::vector<std::string> complaints;
    // Subscribed before the scene is made, so that complaints from its creation count too.
    auto written = Console::Written().Subscribe([&](const std::string& text, const std::string&, Console::Level level) {
        if (level != Console::Level::Info) {
            complaints.push_back(text);
        }
    });
    auto scene = Instantiate(Assets::Load<Template<>>("Scenes/Styles"), nullptr);
    game.Step(0.2);
    std::set<std::string> pages;
    for (const auto& key : Assets::KeysWithPrefix("Scenes/Styles/")) {
        // Keeps what follows the last slash: "Scenes/Styles/Economy" gives "Economy".
        pages.insert(key.substr(key.rfind('/') + 1));
    }
    for (const auto& toggle : scene->Find("_toggles")->AllInChildren<StatefulToggle>()) {
        game.Tap(toggle->Owner().Path());
        game.Step(0.3);
        auto shown = scene->Find("_page")->Children();
        // One child means that the previous page is gone; the lines below also rely on it for
        // shown[0].
        ASSERT_EQ(shown.size(), 1u);
        EXPECT_EQ(shown[0]->Name(), toggle->Owner().Name());
        pages.erase(shown[0]->Name());
    }
    EXPECT_THAT(pages, testing::IsEmpty()) << "No toggle leads there.";
    EXPECT_FALSE(game.Screenshot().empty());
    EXPECT_THAT(complaints, testing::IsEmpty());
}

}  // namespace App

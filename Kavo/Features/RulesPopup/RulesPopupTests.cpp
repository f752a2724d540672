/*
 * Runs the rules popup in a simulated game and checks how it passes from page to page and when it
 * closes. Show() adds a definition with the wanted number of pages, opens the popup and lets a
 * first 0.1 seconds pass, so the times in the tests count on from there. Step() moves the time on,
 * taps and presses stand for the player, and the results are read from the scene and from whether
 * the popup's task has finished.
 */
#include <gmock/gmock.h>

#include "Engine/UI/Screen.h"
#include "Kavo/Core/Testing/TestPopups.h"
#include "Kavo/Core/Testing/TestUiAnalytics.h"
#include "Kavo/Core/TimerService/TimerService.h"
#include "Kavo/Core/Utility/DigitWidth.h"
#include "Kavo/Features/RulesPopup/RulesPopupController.h"
#include "Kavo/Features/UI/GenericErrorPopupController.h"

namespace Kavo::Features::RulesPopup {

class RulesPopupTests : public testing::Test {
protected:
    Task<> Show(int pages) {
        std::string list;
        for (int i = 0; i < pages; i++) {
            list += std::string(i ? "," : "") + R"({ "use": "Styles/RulesPage" })";
        }
        Assets::Add("TestRules", R"({ "titleText": "common.got-it", "pages": [)" + list + "] }");
        auto popup = _popups.Show->ShowAsync<RulesPopupController>(
            RulesPopupControllerArguments{.DefinitionPath = "TestRules", .TimerId = "event"});
        _popups.Game.Step(0.1);
        return popup;
    }
    Handle<SceneObject> Find(const char* path) { return _popups.Game.World->Find(path); }
    // How far the bar of each page has filled.
    std::vector<float> Progress() {
        std::vector<float> progress;
        for (const auto& bar : Find("_slidersContainer")->AllInChildren<Slider>()) {
            // Rounded to tenths, so that a short delay doesn't matter: a bar at 0.49 counts as
            // 0.5.
            progress.push_back(std::round(bar->Value() * 10) / 10);
        }
        return progress;
    }

    TestPopups _popups{[](ContainerBuilder& builder) {
        builder.Register<TestUiAnalytics>(Lifetime::Singleton).As<IUiAnalyticsTracker>();
        // A single timer service for the whole container, so that a timer created by a test is the
        // one the popup finds by its id.
        builder.Register<TimerService>(Lifetime::Singleton).As<ITimerService>();
    }};
};

TEST_F(RulesPopupTests, ThreePagesCloseByThemselves) {
    _popups.Resolve<ITimerService>()->CreateTimer("event", TimerType::Scaled, 5 * 3600 + 3 * 60 + 9);
    const auto popup = Show(3);
    EXPECT_EQ(Find("_timerView/_timerText")->Get<Label>()->Text, WithEvenDigits("05:03:09", 0.62f));
    // This makes 9 seconds. Three pages of 3 seconds take slightly longer, because the first two
    // also need 0.2 / 1.5 = 0.13 seconds each to disappear: about 9.27 in all.
    _popups.Game.Step(8.9);
    EXPECT_FALSE(popup.IsFinished());
    _popups.Game.Step(1.5);
    EXPECT_TRUE(popup.IsFinished());
}

TEST_F(RulesPopupTests, APlayerGoesForthAndBackAndHolds) {
    const auto popup = Show(3);
    _popups.Game.Step(1.4);
    EXPECT_THAT(Progress(), testing::ElementsAre(0.5f, 0, 0));
    _popups.Game.Tap("_nextPressDetector");
    _popups.Game.Step(1.6);
    EXPECT_THAT(Progress(), testing::ElementsAre(1, 0.5f, 0));

    auto& pointers = Engine::Screen::Current().Pointers();
    const auto point = Engine::Screen::Current().PointOf(*Find("_nextPressDetector"));
    pointers.Press(1, point);
    _popups.Game.Step(2);
    const auto held = Progress();
    _popups.Game.Step(2);
    EXPECT_EQ(Progress(), held);
    // This release ends a long press, so it must not count as a tap that leads to the third page.
    pointers.Release(1, point);
    _popups.Game.Step(0.1);

    _popups.Game.Tap("_prevPressDetector");
    // The first tap leads from the second page to the first; this one can only start the first
    // page again.
    _popups.Game.Tap("_prevPressDetector");
    _popups.Game.Step(0.1);
    EXPECT_THAT(Progress(), testing::ElementsAre(0, 0, 0)) << "Before the first page there is none.";
    // Three steps on from page 0 lead past the last page, which closes the popup without waiting
    // for the bars.
    for (int i = 0; i < 3; i++) {
        _popups.Game.Tap("_nextPressDetector");
    }
    _popups.Game.Step(1);
    EXPECT_TRUE(popup.IsFinished());
}

TEST_F(RulesPopupTests, CoveredAtAnyTimeItGoesOnToItsEnd) {
    for (const int pages : {1, 3}) {
        for (double seconds = 0; seconds < 4; seconds += 0.9) {
            SCOPED_TRACE(testing::Message() << pages << " pages, covered after " << seconds);
            const auto popup = Show(pages);
            _popups.Game.Step(seconds);
            const auto cover = _popups.Show->ShowAsync<UI::GenericErrorPopupController>(
                {{"Common", "common.error"}, {"Common", "common.error"}, {"Common", "common.ok"}});
            _popups.Game.Step(1);
            _popups.Game.Tap("_actionButton");
            // Longer than a whole run of either popup, so the test doesn't depend on how far the
            // pages had come when they were covered.
            _popups.Game.Step(16);
            ASSERT_TRUE(cover.IsFinished());
            ASSERT_TRUE(popup.IsFinished());
        }
    }
}

TEST_F(RulesPopupTests, APictureMovesInAndGoesOn) {
    const auto popup = _popups.Show->ShowAsync<RulesPopupController>(RulesPopupControllerArguments{
        .DefinitionPath = "BingoRoom/Prefabs/Ftue/Rules/PowerUpBomb/RulesPopupDefinition"});
    _popups.Game.Step(0.3);
    const auto moving = Find("Moving")->Get<ClipPlayer>();
    EXPECT_TRUE(moving->IsPlaying("Intro"));
    _popups.Game.Step(3);
    EXPECT_TRUE(moving->IsPlaying("Loop"));
}

TEST_F(RulesPopupTests, ASinglePageAsksForATap) {
    auto popup = Show(1);
    EXPECT_FALSE(Find("_nextPressDetector")->IsActiveInHierarchy());
    // With the 0.1 seconds from Show() the bar has had 3.3 seconds, so it is full and the prompt
    // has taken over.
    _popups.Game.Step(3.2);
    EXPECT_TRUE(Find("_tapToContinueButton")->IsActiveInHierarchy());
    EXPECT_FALSE(popup.IsFinished());
    _popups.Game.Step(10);
    EXPECT_TRUE(popup.IsFinished());

    popup = Show(1);
    _popups.Game.Step(4);
    _popups.Game.TapPicture(100, 100);
    _popups.Game.Step(0.5);
    EXPECT_TRUE(popup.IsFinished()) << "Anywhere will do.";
}

}  // namespace Kavo::Features::RulesPopup

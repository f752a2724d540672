/*
 * Drags and taps through simulated pointers and checks where carousel and snapper come to rest.
 * Positions are normalized, so the expected values follow from the layouts: five pages lie 0.25
 * apart, and the map hides 3000 units of its content. The tests step past the snap before they
 * compare, and some stop midway to switch the view off.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Layouts.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Scrolling/CarouselScrollView.h"
#include "Kavo/Core/UI/Scrolling/ScrollSnapper.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;

struct ScrollingTest : testing::Test, TestCanvas {
    // Scrolls by x in total, to the left for a negative one, which moves the view on. More frames
    // make the same way slower, so less speed is left at the release.
    void Drag(float x, int frames = 5) {
        auto& pointers = Screen::Current().Pointers();
        Vector2 at{540, 960};
        pointers.Press(1, at);
        // The first movement only begins the drag, and scrolls nothing yet.
        float first = std::copysign(PointerInput::DragThreshold, x);
        pointers.Move(1, at + Vector2{first, 0});
        Game.StepFrame();
        for (int i = 1; i <= frames; ++i) {
            pointers.Move(1, at + Vector2{first + x * static_cast<float>(i) / static_cast<float>(frames), 0});
            Game.StepFrame();
        }
        pointers.Release(1, at + Vector2{first + x, 0});
        // Handles the release without letting time pass.
        Game.StepFrame(0);
    }
    // The children's middles lie at 300, 1300, 2300 and 3700. Less half the view of 1000 and
    // divided by 3000, that gives 0 (clamped), 0.27, 0.6 and 1 (clamped).
    Handle<ScrollSnapper> PutMap() {
        Assets::Add("Test/Map", R"({ "ScrollView": { "horizontal": true, "vertical": false }, "ScrollSnapper": {},
        "Shape": {}, "rect": [0, 0, 1000, 400], "children": { "Content": { "rect": { "left": 0, "width": 4000 },
            "children": { "A": { "rect": { "left": 0, "width": 600 } }, "B": { "rect": { "left": 1000, "width": 600 } },
                "C": { "rect": { "left": 2000, "width": 600 } }, "D": { "rect": { "left": 3400, "width": 600 } } } } } })");
        return Instantiate(Assets::Load<Template<ScrollSnapper>>("Test/Map"), Root.Get());
    }
    static float PositionOf(const Component& component) { return component.Get<ScrollView>()->NormalizedPosition().X; }
};

TEST_F(ScrollingTest, ASwipeTurnsOnePage) {
    auto carousel = Instantiate(Assets::Load<Template<CarouselScrollView>>("Defaults/CarouselScrollView"), Root.Get());
    auto& content = carousel->Get<ScrollView>()->Content->Owner();
    std::vector<int> pages;
    auto changed = carousel->ActiveIndexChanged.Subscribe([&](int page) { pages.push_back(page); });
    Game.StepFrame();
    EXPECT_FALSE(carousel->Indicator->Owner().IsActiveSelf()) << "There is nothing to choose.";
    for (int i = 0; i < 5; ++i) {
        Put("Page", {0, 0, 800, 400}, &content);
    }
    // No frame has passed since the pages were added, so the call has to count them itself.
    carousel->SetActiveIndex(2, false);
    Game.StepFrame();
    Game.StepFrame();
    EXPECT_NEAR(PositionOf(*carousel), 0.5f, 0.001f);

    Drag(-190);
    Game.Step(0.35);
    EXPECT_NEAR(PositionOf(*carousel), 0.5f, 0.001f) << "Less than a quarter of a page.";
    // 210 of a page 800 wide is 0.26, just over the threshold; the 190 before were 0.24.
    Drag(-210);
    Game.Step(0.35);
    EXPECT_NEAR(PositionOf(*carousel), 0.75f, 0.001f);
    Drag(1500);
    Game.Step(0.35);
    EXPECT_NEAR(PositionOf(*carousel), 0.5f, 0.001f) << "However far it goes.";
    // There is no page 9, so it goes to the last one, 4.
    auto scrolling = carousel->ScrollToAsync(9);
    Game.Step(0.35);
    EXPECT_TRUE(scrolling.IsFinished());
    Drag(-300);
    // The short drag and the one beyond the last page changed nothing and raised nothing.
    EXPECT_THAT(pages, ElementsAre(2, 3, 2, 4));
    Game.Step(1);

    auto dots = carousel->Indicator->Owner().AllInChildren<CarouselPageDotView>();
    ASSERT_EQ(dots.size(), 5u);
    carousel->Indicator->SetPosition(0.625f);
    for (std::size_t i = 0; i < 5; ++i) {
        float grown = i == 2 || i == 3 ? 0.5f : 0;
        EXPECT_EQ(dots[i]->Get<LayoutElement>()->PreferredWidth, 31 + grown * 24);
        EXPECT_EQ(dots[i]->Selected->Alpha, grown);
    }
}

TEST_F(ScrollingTest, ComesToRestWithAChildInTheMiddle) {
    auto snapper = PutMap();
    auto scroll = snapper->Get<ScrollView>();
    auto child = [&](const char* name) { return Handle(&snapper->Owner().Find(name)->OwnTransform()); };
    Game.StepFrame();

    // B's middle lies 1300 from the left: 800 are hidden then, of 3000.
    Drag(-600, 60);
    // The drag leaves the view's middle near 1100, which is 200 from B but 800 from A.
    Game.Step(3);
    EXPECT_NEAR(PositionOf(*snapper), 800 / 3000.0f, 0.001f);
    // From 800 back by 700 leaves 100 of 3000, or 0.03, which is within the boundary of 0.05.
    Drag(700, 60);
    Game.Step(3);
    EXPECT_NEAR(PositionOf(*snapper), 0, 0.001f) << "The first child counts near the beginning.";

    // So few frames leave enough speed to roll on after the release.
    Drag(-900, 4);
    Game.StepFrame();
    EXPECT_GT(scroll->Velocity.Length(), snapper->VelocityThreshold);
    Game.Tap("Map");
    Game.Step(1);
    EXPECT_NEAR(PositionOf(*snapper), 800 / 3000.0f, 0.001f) << "A touch that stops it leaves it at a child, too.";

    auto snapping = snapper->SnapToChildAsync(child("C"));
    Game.Step(0.35);
    EXPECT_TRUE(snapping.IsFinished());
    EXPECT_NEAR(PositionOf(*snapper), 1800 / 3000.0f, 0.001f);
    snapper->SnapToChildNextFrame(child("D"));
    // The first frame only hands the child on; the second one jumps.
    Game.StepFrame();
    EXPECT_NEAR(PositionOf(*snapper), 1800 / 3000.0f, 0.001f);
    Game.StepFrame();
    EXPECT_NEAR(PositionOf(*snapper), 1, 0.001f);
    scroll->SetNormalizedPosition({0.5f, 1});
    Game.Step(1);
    EXPECT_NEAR(PositionOf(*snapper), 0.5f, 0.001f) << "It leaves alone what code chose, until the next drag.";
    // The view isn't a child of its own content, so there is nothing to wait for.
    EXPECT_TRUE(snapper->SnapToChildAsync(&snapper->OwnTransform()).IsFinished());
}

// This happens on a popup that another one covers.
TEST_F(ScrollingTest, RestsInPlaceAfterItWasSwitchedOffOnTheWay) {
    auto switchOffAndOn = [&](const Component& component) {
        component.Owner().SetActive(false);
        Game.StepFrame();
        component.Owner().SetActive(true);
        Game.Step(1);
    };
    auto carousel = Instantiate(Assets::Load<Template<CarouselScrollView>>("Defaults/CarouselScrollView"), Root.Get());
    for (int i = 0; i < 5; ++i) {
        Put("Page", {0, 0, 800, 400}, &carousel->Get<ScrollView>()->Content->Owner());
    }
    Game.StepFrame();
    carousel->SetActiveIndex(2, true);
    // Stops within the snap. The carousel already counts page 2 as active, so it goes there when
    // it is switched on again.
    Game.Step(0.1);
    switchOffAndOn(*carousel);
    EXPECT_NEAR(PositionOf(*carousel), 0.5f, 0.001f);

    auto& pointers = Screen::Current().Pointers();
    pointers.Press(1, {540, 960});
    pointers.Move(1, {500, 960});
    // The drag covers 260 of 800, enough to turn the page if it ended normally. Switching off
    // drops it, so the release changes nothing and page 2 stays.
    pointers.Move(1, {240, 960});
    Game.StepFrame();
    EXPECT_GT(PositionOf(*carousel), 0.55f);
    switchOffAndOn(*carousel);
    pointers.Release(1, {240, 960});
    Game.Step(1);
    EXPECT_NEAR(PositionOf(*carousel), 0.5f, 0.001f);
    Destroy(&carousel->Owner());

    auto snapper = PutMap();
    Game.StepFrame();
    Forget(snapper->SnapToChildAsync(&snapper->Owner().Find("C")->OwnTransform()));
    Game.Step(0.1);
    switchOffAndOn(*snapper);
    // The snapper gets there differently: it completes its snap while it is being switched off.
    EXPECT_NEAR(PositionOf(*snapper), 1800 / 3000.0f, 0.001f);
    Forget(snapper->SnapToChildAsync(&snapper->Owner().Find("A")->OwnTransform()));
    Game.Step(0.1);
    // Destroying it amid a snap has no result to compare; the frame after it just has to run
    // through.
    Destroy(&snapper->Owner());
    Game.StepFrame();
}

}  // namespace
}  // namespace Kavo::Core

/*
 * Plays the tooltip's life in simulated time and checks its place on a screen whose middle is
 * {540, 960}. The fixture registers a template with a body of 400 by 100 and four tails, and
 * PutTooltip makes an instance of it. The steps of time are chosen against the view's defaults:
 * 0.5 to show, 0.5 to hide and 2 until it hides by itself.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Host/Device.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/ScreenRect.h"
#include "Kavo/Core/UI/Tooltips/RichTextLinkHandler.h"
#include "Kavo/Core/UI/Tooltips/TooltipAlignmentHelper.h"
#include "Kavo/Core/UI/Tooltips/TooltipView.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;
using Side = TooltipAlignmentHelper::Side;

struct TooltipTest : testing::Test, TestCanvas {
    TooltipTest() {
        Assets::Add("Test/Tooltip", R"({ "Shape": {}, "Button": {}, "TooltipView": {}, "TooltipAlignmentHelper": {},
            "children": { "Body": { "Shape": {}, "rect": [0, 0, 400, 100], "children": {
                "TailTop": { "rect": { "top": -20, "width": 20, "height": 20 } },
                "TailBottom": { "rect": { "bottom": -20, "width": 20, "height": 20 } },
                "TailLeft": { "rect": { "left": -20, "width": 20, "height": 20 } },
                "TailRight": { "rect": { "right": -20, "width": 20, "height": 20 } } } } } })");
    }
    Handle<TooltipView> PutTooltip(Engine::Rect rect) {
        auto tooltip = Instantiate(Assets::Load<Template<TooltipView>>("Test/Tooltip"), Root.Get());
        auto& transform = tooltip->OwnTransform();
        // Anchored to the middle of the root, so the rect's X and Y are offsets from there.
        transform.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
        transform.SetSizeDelta(rect.Size());
        transform.SetAnchoredPosition({rect.X, rect.Y});
        return tooltip;
    }
    static bool IsSeen(const Handle<TooltipView>& tooltip) { return tooltip->Body->Owner().IsActiveInHierarchy(); }
};

TEST_F(TooltipTest, PopsInAndGoesByItself) {
    auto tooltip = PutTooltip({0, 0, 100, 100});
    std::vector<std::string> calls;
    EXPECT_FALSE(IsSeen(tooltip));
    auto whole = tooltip->ShowAndWaitUntilHiddenAsync(
        1, {}, [&] { calls.push_back("open"); }, [&] { calls.push_back("close"); });
    // The placing at full size is over by now, and the animation starts from 0.
    EXPECT_EQ(tooltip->Body->LocalScale().X, 0);
    Game.Step(0.5);
    EXPECT_EQ(tooltip->Body->LocalScale().X, 1);
    // This makes 1.02 in all, past the delay of 1. The close callback comes as hiding begins,
    // while the task waits for its end.
    Game.Step(0.52);
    EXPECT_THAT(calls, ElementsAre("open", "close"));
    EXPECT_FALSE(whole.IsFinished());
    // Goes frame by frame to stop in the very frame in which the tooltip went, which the next
    // check needs.
    for (int frame = 0; frame < 31 && !whole.IsFinished(); ++frame) {
        Game.StepFrame();
    }
    EXPECT_TRUE(whole.IsFinished());
    EXPECT_FALSE(IsSeen(tooltip));

    // The tooltip can't be shown in the frame in which it disappeared.
    tooltip->Show();
    EXPECT_FALSE(IsSeen(tooltip));
    Game.StepFrame();
    tooltip->Show(9, {}, [&] { calls.push_back("lost"); });
    EXPECT_TRUE(IsSeen(tooltip));
    // Refused, as the tooltip is seen already. This drops the stored callback, so the hide below
    // calls nothing.
    tooltip->Show();
    Forget(tooltip->HideAsync());
    Game.Step(1);
    EXPECT_EQ(calls.size(), 2u) << "The refused show forgot it.";
}

TEST_F(TooltipTest, ACancelledWaitLeavesItUsable) {
    auto tooltip = PutTooltip({0, 0, 100, 100});
    CancellationSource source;
    auto whole = tooltip->ShowAndWaitUntilHiddenAsync(source.Token());
    // This second show is refused, but its task watches the animation of the first.
    auto showing = tooltip->ShowAsync(source.Token());
    Game.Step(0.1);
    source.Cancel();
    EXPECT_EQ(whole.Status(), TaskStatus::Cancelled);
    // Completes the 0.5 of the animation, which cancelling didn't stop.
    Game.Step(0.4);
    EXPECT_EQ(tooltip->Body->LocalScale().X, 1) << "It stays until it goes by itself.";
    CancellationSource second;
    auto hiding = tooltip->HideAsync(second.Token());
    second.Cancel();
    Game.Step(0.6);
    EXPECT_FALSE(IsSeen(tooltip));
    tooltip->Show();
    EXPECT_TRUE(IsSeen(tooltip));
    Destroy(&tooltip->Owner());
}

TEST_F(TooltipTest, CanBeShownRightAfterHidingItInVain) {
    auto tooltip = PutTooltip({0, 0, 100, 100});
    // Hiding a hidden tooltip still starts the animation. If Show didn't kill it, it would end
    // within the step of 1 below and take the tooltip away. That step stays short of the 2 after
    // which the tooltip hides by itself.
    tooltip->Hide();
    Game.Step(0.1);
    auto whole = tooltip->ShowAndWaitUntilHiddenAsync();
    EXPECT_TRUE(IsSeen(tooltip));
    Game.Step(1);
    EXPECT_TRUE(IsSeen(tooltip));
    EXPECT_FALSE(whole.IsFinished());
}

TEST_F(TooltipTest, AnyPressHidesIt) {
    auto tooltip = PutTooltip({0, 0, 100, 100});
    auto& help = *tooltip->Get<Button>();
    auto clicked = help.Clicked.Subscribe([&] { tooltip->Show(); });
    Game.Tap("Tooltip");
    Game.Step(0.5);
    EXPECT_TRUE(IsSeen(tooltip)) << "The tap that opens it doesn't close it,";
    auto& pointers = Screen::Current().Pointers();
    // This press lands on the tooltip's own button, so letting go is a click that asks to show it.
    pointers.Press(1, {540, 960});
    Game.Step(1);
    EXPECT_FALSE(IsSeen(tooltip));
    pointers.Release(1, {540, 960});
    Game.Step(0.1);
    EXPECT_FALSE(IsSeen(tooltip)) << "and the one that closes it doesn't open it.";

    tooltip->IsSkippable = false;
    Game.Tap("Tooltip");
    Game.StepFrame();
    // A press away from the tooltip, which would close it if it were skippable. The time stays
    // below 2, so the delay doesn't interfere.
    Game.TapPicture(5, 5);
    Game.Step(1);
    EXPECT_TRUE(IsSeen(tooltip));
}

TEST_F(TooltipTest, StaysOnTheScreenAndPointsAtItsParent) {
    // With a margin of 20 the body must stay within 20 to 1060 across and 20 to 1900 up. The
    // parent at {0, 880} has its top edge at 1890, so a body above it would reach 1990 and goes
    // below instead: 1790 - 50 = 1740. At {450, 880} it is pushed as well: a middle of 990 would
    // reach 1190, so it moves by -130 to 860.
    const struct {
        Engine::Rect Parent;
        Side Preferred, Expected;
        Vector2 Body;  // its middle on the screen
    } cases[] = {
        {{0, 0, 100, 100}, Side::Top, Side::Top, {540, 1060}},
        {{0, 0, 100, 100}, Side::Left, Side::Left, {290, 960}},
        {{0, 880, 100, 100}, Side::Top, Side::Bottom, {540, 1740}},
        {{0, -880, 100, 100}, Side::Bottom, Side::Top, {540, 180}},
        {{-450, 0, 100, 100}, Side::Left, Side::Right, {340, 960}},
        {{-450, 0, 100, 100}, Side::Top, Side::Top, {220, 1060}},
        {{450, 880, 100, 100}, Side::Top, Side::Bottom, {860, 1740}},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << one.Parent.X << ", " << one.Parent.Y);
        auto tooltip = PutTooltip(one.Parent);
        auto helper = tooltip->Get<TooltipAlignmentHelper>();
        helper->PreferredAlignment = one.Preferred;
        tooltip->Show();
        // Show left the scale at 0, which gives no rect to measure.
        tooltip->Body->SetLocalScale(1);
        auto centre = ScreenRectOf(*tooltip->Body).Centre();
        EXPECT_NEAR(centre.X, one.Body.X, 0.1f);
        EXPECT_NEAR(centre.Y, one.Body.Y, 0.1f);

        // The tail that is seen lies at the edge towards the parent: a body above it shows its
        // bottom tail.
        const std::pair<Side, Handle<RectTransform>> tails[] = {{Side::Bottom, helper->TailTop},
                                                                {Side::Top, helper->TailBottom},
                                                                {Side::Right, helper->TailLeft},
                                                                {Side::Left, helper->TailRight}};
        for (const auto& [side, tail] : tails) {
            ASSERT_EQ(tail->Owner().IsActiveSelf(), side == one.Expected);
            if (side == one.Expected) {
                auto parent = ScreenRectOf(tooltip->OwnTransform()).Centre();
                auto tip = ScreenRectOf(*tail).Centre();
                bool isVertical = side == Side::Top || side == Side::Bottom;
                EXPECT_NEAR(isVertical ? tip.X : tip.Y, isVertical ? parent.X : parent.Y, 0.1f);
                // The tooltip grows out of the tail.
                auto pivot = tooltip->Body->Position();
                EXPECT_NEAR(isVertical ? pivot.X : pivot.Y, isVertical ? parent.X : parent.Y, 0.1f);
            }
        }
        Destroy(&tooltip->Owner());
        Game.StepFrame();
    }
}

TEST_F(TooltipTest, LinksTellTheirId) {
    auto label = Put<Label>("Terms", {0, 0, 600, 100});
    label->Text = "Read <link=\"terms\">these terms</link> first";
    auto handler = label->Owner().Add<RichTextLinkHandler>();
    std::vector<std::string> links;
    auto clicked = handler->LinkClicked.Subscribe([&](const std::string& link) { links.push_back(link); });
    Game.Tap("Terms");
    Game.TapPicture(250, 960);
    handler->AllTextAsLink = true;
    Game.TapPicture(250, 960);
    // Three taps give two events: of the first two, at different spots, one misses the link. The
    // last counts wherever it lands on the label and brings no id.
    EXPECT_THAT(links, ElementsAre("terms", ""));
}

}  // namespace
}  // namespace Kavo::Core

/*
 * Builds one screen from JSON text and checks that its values arrive where they are used: colours,
 * a picture, enum names, layout sizes, a tap and a slider. The template is loaded and instantiated
 * below the canvas root, one frame runs, and the components found in the result are then read or
 * operated.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Image.h"
#include "Engine/UI/Label.h"
#include "Engine/UI/ScrollView.h"
#include "Engine/UI/Shape.h"
#include "Engine/UI/Slider.h"
#include "Engine/UI/Testing/TestCanvas.h"

namespace Engine {
namespace {

struct ControlTemplateTest : testing::Test, TestCanvas {};

// A whole screen by its file alone: what templates write must reach the members that are drawn and tapped.
TEST_F(ControlTemplateTest, ScreensComeFromTemplates) {
    // Content starts with a height of 0 and is fitted along y alone. Its pivot and anchors lie at
    // the top, so it grows downwards.
    Assets::Add("Test/Screen", R"({ "Shape": { "fill": ["#FF0000", "#00FF00"], "radius": 20 }, "children": {
        "Icon": { "Image": { "sprite": "🎁", "mode": "Filled", "amount": 0.5 }, "rect": [0, 700, 100, 100] },
        "List": { "ScrollView": {}, "rect": [0, 0, 800, 600], "children": {
            "Content": { "VerticalLayout": { "spacing": 10, "padding": { "top": 5 } }, "FitToContent": { "width": false },
                "pivot": [0.5, 1], "rect": { "left": 0, "right": 0, "top": 0, "height": 0 }, "children": {
                "Row": { "repeat": 8, "Shape": { "fill": "#0000FF" }, "Button": {}, "rect": [0, 0, 700, 100], "children": {
                    "Text": { "Label": { "text": "Tap me", "horizontal": "Left", "colour": "#FFFF00" } } } } } } } },
        "Volume": { "Shape": {}, "Slider": {}, "rect": [0, -500, 400, 40], "children": {
            "Fill": { "Shape": { "fill": "#123456" } } } } } })");
    auto screen = Instantiate(Assets::Load<Template<>>("Test/Screen"), Root.Get());
    Game.StepFrame();

    EXPECT_EQ(screen->Get<Shape>()->Fill, ShapeFill(Colour::Parse("#FF0000"), Colour::Parse("#00FF00")));
    EXPECT_EQ(screen->Find("Icon")->Get<Image>()->Sprite, PictureStore::Shared().Find("🎁"));
    EXPECT_EQ(screen->Find("Icon")->Get<Image>()->Mode, PictureMode::Filled);
    auto label = screen->FindInChildren<Label>();
    EXPECT_EQ(label->Text, "Tap me");
    EXPECT_EQ(label->Horizontal, HorizontalAlignment::Left);

    auto scroll = screen->FindInChildren<ScrollView>();
    // The template doesn't tell the ScrollView which child is its content, so it must have found
    // that itself.
    EXPECT_EQ(scroll->Content->Owner().Name(), "Content");
    // Eight rows of 100 with seven gaps of 10 make 870, and the padding at the top brings it to
    // 875.
    EXPECT_EQ(scroll->Content->Size(), Vector2(800, 8 * 110 - 10 + 5));
    EXPECT_EQ(scroll->NormalizedPosition(), Vector2(0, 1));
    // Asked for before the tap, as it waits for a click still to come.
    auto next = screen->FindInChildren<Button>()->NextClick();
    Game.Tap("List/Content/Row");
    EXPECT_TRUE(next.IsFinished());

    auto slider = screen->FindInChildren<Slider>();
    slider->SetValue(0.25f);
    // A quarter of the slider's 400 units.
    EXPECT_EQ(slider->Fill->Size(), Vector2(100, 40));
}

}  // namespace
}  // namespace Engine

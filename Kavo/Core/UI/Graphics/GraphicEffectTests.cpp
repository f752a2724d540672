#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Console.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Graphics/LookEffect.h"
#include "Kavo/Core/UI/Graphics/SaturationGroup.h"
#include "Kavo/Core/UI/Graphics/UISpriteSheetAnimator.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;

struct GraphicEffectTest : testing::Test, TestCanvas {};

TEST_F(GraphicEffectTest, LooksLastAsLongAsTheirEffects) {
    auto shape = Put<Shape>("Shape", {});
    auto grey = shape->Owner().Add<ImageSaturationEffect>();
    auto tint = shape->Owner().Add<TintedSpriteRenderer>();
    grey->Saturation = 0.3f;
    tint->FillColor = {1, 0, 0, 0.5f};
    Game.StepFrame();
    EXPECT_EQ(shape->Look.Get("_Saturation"), 0.3f);
    EXPECT_EQ(shape->Look.Get("_FillColor", Colour()), tint->FillColor);
    grey->SetEnabled(false);
    EXPECT_FALSE(shape->Look.Has("_Saturation"));
    EXPECT_TRUE(shape->Look.Has("_FillColor"));
}

TEST_F(GraphicEffectTest, AGroupTurnsGreyAndBack) {
    auto panel = Put<Shape>("Target", {});
    auto inner = Put<Shape>("Inner", {}, &panel->Owner());
    inner->Owner().SetActive(false);
    auto group = Root->Add<SaturationGroup>();
    group->Target = {&panel->Owner()};
    group->SetSaturation(0);
    EXPECT_EQ(inner->Look.Get("_Saturation", 1), 0);
    group->SetSaturation(1);
    EXPECT_TRUE(panel->Look.Empty() && inner->Look.Empty());
}

TEST_F(GraphicEffectTest, SheetsPlayTheirFrames) {
    auto shape = Put<Shape>("Shape", {});
    auto sheet = shape->Owner().Add<UISpriteSheetAnimator>();
    sheet->SetFps(10);
    std::vector<int> landed;
    for (int frame : {0, 2, 4}) {
        sheet->RegisterFrameEvent(frame, [&, frame] { landed.push_back(frame); });
    }
    sheet->SetFrameRange(2, 4);
    Game.StepFrame(0);
    Game.StepFrame(0.1);
    EXPECT_EQ(shape->Look.Get("_Frame"), 3);
    EXPECT_EQ(shape->Look.Get("_Columns"), 4);
    Game.StepFrame(0.25);
    EXPECT_EQ(sheet->CurrentFrameIndex(), 2) << "It goes round.";
    EXPECT_THAT(landed, ElementsAre(2, 2)) << "What is skipped calls nothing.";

    sheet->SetLoop(false);
    Game.StepFrame(0.3);
    EXPECT_FALSE(sheet->IsPlaying());
    EXPECT_EQ(shape->Look.Get("_Frame"), 4);
    sheet->Reset();
    EXPECT_EQ(shape->Look.Get("_Frame"), 2);

    std::vector<std::string> warnings;
    auto written = Console::Written().Subscribe(
        [&](const std::string& text, const std::string&, Console::Level) { warnings.push_back(text); });
    sheet->RegisterFrameEvent(16, [] {});
    EXPECT_THAT(warnings, ElementsAre("Frame index 16 is out of range (0-15)"));
    sheet->SetColumns(0);
    sheet->SetFps(0);
    EXPECT_EQ(sheet->TotalFrames(), 4);
    EXPECT_EQ(sheet->Fps(), 0.1f);
}

}  // namespace
}  // namespace Kavo::Core

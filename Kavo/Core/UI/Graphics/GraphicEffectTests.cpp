/*
 * Checks graphic effects by what they leave in a graphic's Look, in a screenshot or in the scene.
 * The tests put objects on the test canvas or load a small template. Effects and sheets are
 * stepped, because they write their values during a frame; saturation groups and states work at
 * once.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Console.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Graphics/EdgeExtendedImage.h"
#include "Kavo/Core/UI/Graphics/LookEffect.h"
#include "Kavo/Core/UI/Graphics/PsdStateContainer.h"
#include "Kavo/Core/UI/Graphics/SaturationGroup.h"
#include "Kavo/Core/UI/Graphics/ShadowedParticlesView.h"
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
    // The effects came on with their default values; the LateUpdate of this frame writes the new
    // ones.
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
    // The group must reach objects that are switched off too, or they would come back in full
    // colour.
    inner->Owner().SetActive(false);
    auto group = Root->Add<SaturationGroup>();
    group->Target = {&panel->Owner()};
    group->SetSaturation(0);
    EXPECT_EQ(inner->Look.Get("_Saturation", 1), 0);
    group->SetSaturation(1);
    // At 1 the value is removed, not written, so the looks are empty again.
    EXPECT_TRUE(panel->Look.Empty() && inner->Look.Empty());
}

TEST_F(GraphicEffectTest, APictureGoesOnBeyondItsEdges) {
    // Red at the left, blue at the right, with a green top.
    Pixels pixels{3, 2, {}};
    // The first three pixels are the top row. White in the middle of the lower row would show if
    // the wrong column were repeated.
    for (const auto& [red, green, blue] :
         {std::tuple(0, 255, 0), {0, 255, 0}, {0, 255, 0}, {255, 0, 0}, {255, 255, 255}, {0, 0, 255}}) {
        for (const int part : {red, green, blue, 255}) {
            pixels.Rgba.push_back(static_cast<std::uint8_t>(part));
        }
    }
    auto image = Root->Add<EdgeExtendedImage>();
    image->Sprite = Picture::FromPixels(std::move(pixels));
    const auto seen = ReadPixels(Game.Screenshot());
    // Rows count from the top, so Height - 1 is the lowest. The picture is 3 by 2 pixels in the
    // middle at the bottom, so these points lie beyond it.
    EXPECT_EQ(TestGame::ColourAt(seen, 5, seen.Height - 1), "#FF0000");
    EXPECT_EQ(TestGame::ColourAt(seen, seen.Width - 5, seen.Height - 1), "#0000FF");
    EXPECT_EQ(TestGame::ColourAt(seen, seen.Width / 2, 5), "#00FF00");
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
    // 0.35 s at 10 frames a second is 3.5 frames. Three whole frames in the range of three, 2 to
    // 4, lead back to 2, and frame 4 is passed over.
    Game.StepFrame(0.25);
    EXPECT_EQ(sheet->CurrentFrameIndex(), 2) << "It goes round.";
    EXPECT_THAT(landed, ElementsAre(2, 2)) << "What is skipped calls nothing.";

    sheet->SetLoop(false);
    // Without the loop, a long step stops at the last frame of the range. Reset goes back to the
    // first of the range, not to 0.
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
    // 0 columns count as 1, which leaves 4 of the 16 frames, and a rate of 0 becomes 0.1.
    sheet->SetColumns(0);
    sheet->SetFps(0);
    EXPECT_EQ(sheet->TotalFrames(), 4);
    EXPECT_EQ(sheet->Fps(), 0.1f);
}

TEST_F(GraphicEffectTest, LayersShowOneState) {
    Assets::Add("Test/Chest",
                R"({ "PsdStateContainer": { "states": { "closed": ["Lid", "Lock"], "open": ["Glow", "Lid"] },
        "defaultState": "none" }, "children": { "Lid": {}, "Lock": {}, "Glow": {}, "Ground": {} } })");
    auto chest = Instantiate(Assets::Load<Template<PsdStateContainer>>("Test/Chest"), Root.Get());
    auto seen = [&] {
        std::vector<std::string> names;
        for (const auto& child : chest->Owner().Children()) {
            if (child->IsActiveSelf()) {
                names.push_back(child->Name());
            }
        }
        return names;
    };
    EXPECT_EQ(seen().size(), 4u) << "As it was made, until somebody asks.";
    // The default, "none", isn't a state, so the first one, "closed", is taken. No state names
    // Ground, which stays on.
    chest->ApplyDefaultState();
    EXPECT_THAT(seen(), ElementsAre("Lid", "Lock", "Ground"));
    EXPECT_FALSE(chest->SetState("Open"));
    EXPECT_TRUE(chest->SetState("open"));
    EXPECT_THAT(seen(), ElementsAre("Lid", "Glow", "Ground"));
    EXPECT_EQ(chest->CurrentState(), "open");
}

TEST_F(GraphicEffectTest, AShadowRepeatsItsParticles) {
    Assets::Add("Test/Burst", R"({ "ShadowedParticlesView": {}, "children": {
        "_shadow": { "Particles": { "burst": 9, "lifetime": [0.1, 0.5] } },
        "_particles": { "Particles": { "burst": 9, "lifetime": [0.1, 0.5] } } } })");
    auto view = Instantiate(Assets::Load<Template<ShadowedParticlesView>>("Test/Burst"), Root.Get());
    auto particles = view->Owner().AllInChildren<Particles>();
    auto played = view->PlayAsync({});
    auto seed = particles[0]->Seed;
    EXPECT_EQ(particles[1]->Seed, seed);
    // Lifetimes run from 0.1 to 0.5 s, so some particles may be gone by now; the counts agree
    // because the seeds do.
    Game.Step(0.2);
    EXPECT_EQ(particles[0]->Count(), particles[1]->Count());
    EXPECT_FALSE(played.IsFinished());
    Game.Step(1.5);
    EXPECT_TRUE(played.IsFinished());
    auto again = view->PlayAsync({});
    EXPECT_NE(particles[0]->Seed, seed);
}

}  // namespace
}  // namespace Kavo::Core

/*
 * The tests put a label on a test canvas, add effects to its object, step the game by chosen times
 * and compare the letters or the label's position with values worked out from the settings. The
 * letters change only when a frame is drawn or an effect is switched off, so a step comes before
 * the checks.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Texts/CurvedTextLetterReveal.h"
#include "Kavo/Core/UI/Texts/JumpingText.h"

namespace Kavo::Core {
namespace {

struct TextEffectTest : testing::Test, TestCanvas {
    Handle<Label> PutText(const std::string& text) {
        auto label = Put<Label>("Text", {0, 0, 800, 200});
        label->Text = text;
        return label;
    }
};

TEST_F(TextEffectTest, BendsAText) {
    auto label = PutText("BINGO");
    auto curved = label->Owner().Add<CurvedText>();
    curved->Curve = Curve::Straight({0, 0}, {1, 1});
    curved->Amplitude = 100;
    curved->Mode = CurvedText::CurveMode::Fixed;
    Game.StepFrame();
    for (const auto& letter : label->Letters().Letters()) {
        float straight = letter.Origin.X + letter.Advance / 2;
        EXPECT_NEAR(letter.Centre().X, straight, 0.01f);
        // The rectangle runs from -400 to 400, so the curve gives (straight + 400) / 800, times
        // the amplitude of 100. The 0.35 is the height of a letter's centre over its baseline, as
        // a share of its size.
        EXPECT_NEAR(letter.Centre().Y - letter.Origin.Y - letter.Size * 0.35f, (straight + 400) / 8, 0.01f);
        EXPECT_NEAR(std::atan2(letter.Turned.Y, letter.Turned.X), std::atan(0.125f), 0.001f);
    }
    // Switching off the only effect makes the letters plain at once, without another frame.
    curved->SetEnabled(false);
    EXPECT_FALSE(label->Letters().Letters()[0].IsMoved());
}

TEST_F(TextEffectTest, LettersComeOneByOne) {
    auto label = PutText("A B\nCDE");
    auto scale = label->Owner().Add<ScaleText>();
    auto opacity = label->Owner().Add<OpacityText>();
    scale->Curve = opacity->Curve = Curve::Straight({0, 0}, {1, 1});
    scale->Progress = opacity->Progress = 0.5f;
    Game.StepFrame();
    // Five visible letters, each taking half of the time: they begin at 0, 1/8, 2/8 …
    float expected = 1;
    // At a Progress of 0.5 a letter that begins at 1/8 is (0.5 - 0.125) / 0.5 = 0.75 of the way,
    // and each later one is 0.25 less.
    for (const auto& letter : label->Letters().Letters()) {
        if (letter.Visible) {
            EXPECT_NEAR(letter.Turned.X, expected, 0.001f);
            EXPECT_NEAR(letter.Corners[2].A, expected, 0.001f);
            EXPECT_NEAR(letter.Place(letter.Origin).Y, letter.Origin.Y, 0.001f) << "It stands on its line.";
            expected -= 0.25f;
        }
    }
    // Five steps down from 1 show that the blanks were not counted.
    EXPECT_NEAR(expected, -0.25f, 0.001f);
}

TEST_F(TextEffectTest, ATitleRevealsItself) {
    Assets::Add("Test/Sparks", R"({ "Particles": { "burst": 3, "lifetime": 0.2 } })");
    auto settings = std::make_shared<CurvedTextRevealSettings>();
    settings->SettleParticlesPrefab = *Assets::Load<Template<>>("Test/Sparks");
    settings->ReboundDuration = 0;
    auto label = PutText("AB");
    // The object is off while the effect is added, so that OnEnabled starts the reveal with these
    // settings in place.
    label->Owner().SetActive(false);
    auto reveal = label->Owner().Add<CurvedTextLetterReveal>();
    reveal->RevealSettings = settings;
    label->Owner().SetActive(true);
    // A frame of no length shows the very start: no alpha, and StartScale.
    Game.StepFrame(0);
    const auto& letters = [&]() -> const std::vector<Letter>& { return label->Letters().Letters(); };
    EXPECT_EQ(letters()[0].Corners[0].A, 0);
    EXPECT_FLOAT_EQ(letters()[0].Turned.X, 0.75f);
    Game.StepFrame(0.12);
    EXPECT_NEAR(letters()[0].Turned.X, 1.2f, 0.001f);
    EXPECT_NEAR(letters()[0].Flash, 1, 0.001f);
    // The second letter's own time is 0.08 s, 2/3 of the growth from 0.75 to 1.2.
    EXPECT_NEAR(letters()[1].Turned.X, 0.75f + 0.45f * 2 / 3, 0.001f) << "0.04 s behind.";
    EXPECT_EQ(label->Owner().Children().size(), 1u) << "The first letter's sparks.";
    // By 0.62 s both letters have settled, and their sparks of 0.2 s are gone.
    Game.Step(0.5);
    EXPECT_EQ(letters()[1].Turned.X, 1);
    EXPECT_EQ(letters()[1].Flash, 0);
    EXPECT_EQ(letters()[1].Corners[0].A, 1);
    EXPECT_TRUE(label->Owner().Children().empty());
    label->Text = "C";
    Game.StepFrame();
    EXPECT_LT(letters()[0].Corners[0].A, 0.2f) << "A new text comes in the same way.";
}

TEST_F(TextEffectTest, CountersHop) {
    auto label = PutText("");
    auto jumping = label->Owner().Add<JumpingText>();
    auto height = [&] { return label->OwnTransform().AnchoredPosition().Y; };
    jumping->ForceMonospace = true;
    jumping->SetCount(12);
    // At 0.1 s of 0.25 s the hop is near its top, which is 20 high.
    Game.Step(0.1);
    EXPECT_GT(height(), 10);
    jumping->SetCount(13);
    EXPECT_EQ(label->Text, "<mspace=0.55em>13</mspace>");
    // The first hop ends at 0.25 s. One begun by the 13 would still be in the air.
    Game.Step(0.15);
    EXPECT_EQ(height(), 0) << "Too soon for another hop.";
}

}  // namespace
}  // namespace Kavo::Core

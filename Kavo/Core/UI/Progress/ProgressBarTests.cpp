/*
 * Runs the default templates of the three progress views on a test canvas and steps the game's
 * time by hand. The tests check what is seen (slider values, label texts, glow, the ring's tip)
 * and how the tasks end when they arrive, are replaced or are cancelled.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Progress/ProgressBarView.h"
#include "Kavo/Core/UI/Progress/ProgressView.h"
#include "Kavo/Core/UI/Progress/RadialProgressBarView.h"

namespace Kavo::Core {
namespace {

struct ProgressBarTest : testing::Test, TestCanvas {
    template <class T>
    Handle<T> PutDefault() {
        // The template is found by the component's type name, so each view tested needs one of
        // that name under "Defaults/".
        return Instantiate(Assets::Load<Template<T>>("Defaults/" + ComponentType::Of<T>().Name), Root.Get());
    }
};

TEST_F(ProgressBarTest, RunsFromTheCountAtRest) {
    auto view = PutDefault<ProgressBarView>();
    auto slider = view->FindInChildren<Slider>();
    auto label = view->FindInChildren<Label>();
    auto glow = view->FindInChildren<Particles>();
    view->SetProgress(0, 20);
    // 0 of 20 would be 0, which is raised to the minimum of 0.1.
    EXPECT_FLOAT_EQ(slider->Value(), 0.1f) << "Never less than looks like something.";
    view->SetProgress(3, 10);
    EXPECT_FLOAT_EQ(slider->Value(), 0.3f);

    auto first = view->SetProgressAsync(4, 10, 1);
    Game.Step(0.5);
    EXPECT_TRUE(glow->IsEmitting());
    auto second = view->SetProgressAsync(6, 10, 1);
    // Starting the second run kills the first, and its waiting task ends within that call. It must
    // not stop the glow, which now belongs to the second run.
    EXPECT_TRUE(first.IsFinished());
    EXPECT_TRUE(glow->IsEmitting());
    Game.StepFrame();
    // The first run never arrived, so the counter starts again from 3, the last count at rest, and
    // not from 4.
    EXPECT_EQ(label->Text, "3/10");
    Game.Step(1);
    EXPECT_TRUE(second.IsFinished());
    EXPECT_FALSE(glow->IsEmitting());
    EXPECT_EQ(label->Text, "6/10");
    EXPECT_FLOAT_EQ(slider->Value(), 0.6f);

    CancellationSource source;
    auto cancelled = view->SetProgressAsync(10, 10, 1, source.Token());
    Game.Step(0.5);
    source.Cancel();
    Game.Step(1);
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    // Halfway from 0.6 to 1 the bar was stopped, and the further second must not have moved it on.
    EXPECT_LT(slider->Value(), 0.95f);
    // A total of 0 must give the minimum instead of a division by zero.
    view->SetProgress(1, 0);
    EXPECT_FLOAT_EQ(slider->Value(), 0.1f);
    EXPECT_FALSE(glow->IsEmitting());
}

TEST_F(ProgressBarTest, TellsHowManyStepsAreLeft) {
    auto view = PutDefault<ProgressView>();
    auto text = [&](const std::string& name) { return view->Owner().Find(name)->Get<Label>()->Text; };
    view->UpdateProgress(2, 5);
    EXPECT_EQ(text("_text"), "2/5");
    // 5 - 2 = 3 steps are left.
    EXPECT_THAT(text("_tooltipText"), testing::HasSubstr("3"));
    Game.Tap("_tooltipButton");
    EXPECT_TRUE(view->Owner().Find("_tooltipText")->IsActiveInHierarchy());
    auto run = view->UpdateProgressAnimatedAsync(2, 5, 5, 0.5f);
    Game.Step(0.5);
    EXPECT_TRUE(run.IsFinished());
    EXPECT_EQ(text("_text"), "5/5");
    EXPECT_EQ(view->FindInChildren<Slider>()->Value(), 1);
}

TEST_F(ProgressBarTest, ARingFillsClockwise) {
    auto view = PutDefault<RadialProgressBarView>();
    view->SetProgress(0.25f);
    Game.StepFrame();
    EXPECT_EQ(view->Bar->Amount, 0.25f);
    EXPECT_EQ(view->Bar->Colour, view->Gradient->At(0.25f));
    auto tip = view->TipHolder->ToWorld({0, 100}) - view->TipHolder->Position();
    // A quarter turns the holder by -90 degrees, which takes the point (0, 100) above the middle
    // to (100, 0).
    EXPECT_NEAR(tip.X, 100, 0.01f) << "At three o'clock.";
}

}  // namespace
}  // namespace Kavo::Core

/*
 * Runs a prompt that goes on by itself or at a tap against a clock that only the tests step. Start
 * builds the prompt from a template and returns its waiting task, while a callback counts
 * completions in the fixture. The tests then compare three signs: the counter, which rises first,
 * the task, which ends only after the strip has left, and the vibration pulses. Vibrator and
 * haptics are global, so each fixture resets them first and shuts the haptics down at its end.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/Host/Vibrator.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/UI/Prompts/ClickOrTimeoutPrompt.h"
#include "Kavo/Core/Vibration/HapticController.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct ClickOrTimeoutPromptTest : testing::Test, TestCanvas {
    ClickOrTimeoutPromptTest() {
        Vibrator::Current() = {};
        HapticController::Initialize();
    }
    ~ClickOrTimeoutPromptTest() override { HapticController::Shutdown(); }

    // The fields are pasted into the component's JSON object, so an empty string keeps the
    // defaults. Each call overwrites Prompt, so a test that starts a second one destroys the first
    // before.
    Task<> Start(const std::string& fields = "", CancellationToken token = {}) {
        Assets::Add("Test/Prompt",
                    R"({ "use": "Defaults/ClickOrTimeoutPrompt", "ClickOrTimeoutPrompt": { )" + fields + R"( } })");
        Prompt = Instantiate(Assets::Load<Template<ClickOrTimeoutPrompt>>("Test/Prompt"), Root.Get());
        return Prompt->WaitForClickOrTimeoutAsync(std::move(token), [this] { ++Completed; });
    }
    float Covered() const { return Prompt->Owner().Find("_incomingMaskContainer")->OwnTransform().Size().X; }

    static constexpr double SlideIn = 0.45;
    Handle<ClickOrTimeoutPrompt> Prompt;
    int Completed = 0;
};

TEST_F(ClickOrTimeoutPromptTest, GoesOnByItselfOrAtATap) {
    auto untouched = Start();
    // 3.35 seconds in all, just short of the end; the next 0.15 pass it.
    Game.Step(SlideIn + 2.9);
    EXPECT_EQ(Completed, 0);
    EXPECT_GT(Covered(), 100);
    Game.Step(0.15);
    EXPECT_EQ(Completed, 1);
    EXPECT_THAT(Vibrator::Current().TakePulses(), ElementsAre(Vibrator::Pulsed{25, 40}));
    EXPECT_FALSE(untouched.IsFinished()) << "It slides out first.";
    Game.Step(0.3);
    EXPECT_TRUE(untouched.IsFinished());

    // The same strip once more.
    auto tapped = Prompt->WaitForClickOrTimeoutAsync({}, [this] { ++Completed; });
    Game.Step(SlideIn);
    Game.Tap("_continueButton");
    EXPECT_EQ(Completed, 2);
    Game.Step(0.3);
    EXPECT_TRUE(tapped.IsFinished());
}

TEST_F(ClickOrTimeoutPromptTest, WaitsForATapWhereItMust) {
    for (const std::string fields : {R"("_loopAnimation": true, "_isSecondBumpEnabled": true)",
                                     R"("_autoContinueOnAnimationComplete": false, "_hapticsEnabled": false)"}) {
        SCOPED_TRACE(fields);
        // Only the first set of fields contains "loop", so this tells the two cases apart.
        bool isLooping = fields.find("loop") != std::string::npos;
        auto prompt = Start(fields);
        Game.Step(SlideIn + 1);
        EXPECT_EQ(Covered() > 0, isLooping) << "Laid out, but nothing moves.";
        Game.Step(1.2);
        EXPECT_EQ(Prompt->Get<ClipPlayer>()->IsPlaying("ClickOrTimeout_Bump"), isLooping);
        Game.Step(20);
        EXPECT_FALSE(prompt.IsFinished());
        Game.Tap("_continueButton");
        Game.Step(3);
        EXPECT_TRUE(prompt.IsFinished());
        EXPECT_FALSE(Prompt->Get<ClipPlayer>()->IsPlaying());
        // Taking the pulses empties the list, or the second round would still find the one of the
        // first.
        EXPECT_EQ(Vibrator::Current().TakePulses().size(), isLooping ? 1u : 0u);
        Destroy(&Prompt->Owner());
        Game.StepFrame();
    }
}

TEST_F(ClickOrTimeoutPromptTest, SlidesInAnewAfterItWasCovered) {
    auto prompt = Start(R"("_loopAnimation": true)");
    // Stops within the slide of 0.45 seconds, so a full one is due after the return.
    Game.Step(0.05);
    Prompt->Owner().SetActive(false);
    Game.Step(1);
    Prompt->Owner().SetActive(true);
    Game.Step(SlideIn + 0.1);
    EXPECT_EQ(Prompt->Get<CanvasGroup>()->Alpha, 1);
    Game.Tap("_continueButton");
    EXPECT_EQ(Completed, 1);
}

TEST_F(ClickOrTimeoutPromptTest, EndsQuietlyWhenCancelled) {
    // The first time falls into the slide, the second into the wait after it.
    for (double after : {0.1, SlideIn + 1}) {
        CancellationSource source;
        auto prompt = Start("", source.Token());
        Game.Step(after);
        source.Cancel();
        Game.StepFrame();
        // A cancelled wait ends like a finished one, but without the callback.
        EXPECT_EQ(prompt.Status(), TaskStatus::Completed);
        Destroy(&Prompt->Owner());
        Game.StepFrame();

        // The strip itself may also be destroyed.
        prompt = Start();
        Game.Step(after);
        Destroy(&Prompt->Owner());
        Game.StepFrame();
        EXPECT_TRUE(prompt.IsFinished());
    }
    EXPECT_EQ(Completed, 0);
    EXPECT_THAT(Vibrator::Current().TakePulses(), IsEmpty());
}

}  // namespace
}  // namespace Kavo::Core

/*
 * Checks the skip service together with the things it hurries: tweens, delays, flights, clips and
 * animators. A test makes something that would last long, triggers a skip, and compares speeds or
 * steps just far enough for the hurried thing to end. With the usual config the speed becomes 100,
 * so 50 seconds pass in half a second.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Engine/UI/Screen.h"
#include "Engine/UI/Testing/TestCanvas.h"

#include "Kavo/Core/A2BAnimation/A2B2DAnimation.h"
#include "Kavo/Core/UI/AnimationSkip/AnimationSkipComponents.h"
#include "Kavo/Core/UI/AnimationSkip/AnimationSkipService.h"
#include "Kavo/Core/UI/AnimationSkip/MakeSkippable.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;

struct AnimationSkipTest : testing::Test, TestCanvas {
    Ref<IAnimationSkipService> Service = Self(&AnimationSkipService::Current());
    void Trigger() { Service->TriggerSkipAnimations("Test"); }
    // Long enough that it ends within a test only when hurried.
    static Tween Wait() {
        return Tween::Value(0, 1, 100, [](float) {});
    }
};

TEST_F(AnimationSkipTest, EachTriggerHurriesWhatIsRegistered) {
    const AnimationSkipConfig steps{.SkipType = AnimationSkipType::SpeedUp};
    auto skipped = MakeSkippable(Wait());
    auto hurried = MakeSkippable(Wait(), steps);
    auto delay = MakeSkippable(Make<TimeScalableDelay>(100), steps);
    auto waiting = delay->RunAsync();
    std::vector<float> speeds;
    for (int i = 0; i < 6; i++) {
        Trigger();
        speeds.push_back(hurried.TimeScale());
        EXPECT_EQ(delay->TimeScale, hurried.TimeScale());
        EXPECT_EQ(skipped.TimeScale(), 100);
    }
    // Each trigger adds 1.8 to the speed, from 1 + 1.8 = 2.8 up to 10 at the fifth. The sixth
    // changes nothing more.
    EXPECT_THAT(speeds, testing::Pointwise(testing::FloatEq(), {2.8f, 4.6f, 6.4f, 8.2f, 10.0f, 10.0f}));
    // A hundred seconds at speed 100 are over after one second. The delay runs at 10 and needs
    // ten, which the next step completes.
    Game.Step(1);
    EXPECT_FALSE(skipped.IsAlive());
    Game.Step(9);
    EXPECT_TRUE(waiting.IsFinished());
    hurried.Kill();
    // What has ended is no longer hurried.
    delay->TimeScale = 1;
    // A registration left behind would set the scale to 10 again.
    Trigger();
    EXPECT_EQ(delay->TimeScale, 1);
}

TEST_F(AnimationSkipTest, AFlightIsHurriedToItsEnd) {
    Assets::Add("Test/Coin", R"({ "Flying2DObject": {}, "rect": [0, 0, 50, 50] })");
    auto flight = Make<A2B2DAnimation>();
    flight->WithCanvas(Root->Get<Canvas>()).WithAmount(1).WithDuration(20);
    flight->WithPrefab(*Assets::Load<Template<Flying2DObject>>("Test/Coin"), Root);
    MakeSkippable(*flight, {.SkipSpeed = 40});
    auto playing = flight->PlayAsync();
    // Leaves 19.9 of the 20 seconds, which at speed 40 take just under 0.5.
    Game.Step(0.1);
    Trigger();
    Game.Step(0.55);
    EXPECT_TRUE(playing.IsFinished());
    // Set by hand, so that a skip reaching the ended flight would show as 40.
    flight->SetSpeedMultiplier(1);
    Trigger();
    EXPECT_EQ(flight->SpeedMultiplier(), 1);
}

TEST_F(AnimationSkipTest, AutoSkipHurriesWhatComesLater) {
    std::vector<std::string> sources;
    auto triggered = Service->SkipTriggered().Subscribe([&](const std::string& source) { sources.push_back(source); });
    const auto speedOfNext = [] {
        auto tween = MakeSkippable(Wait());
        // Read right after the tween is made, so only a skip during registration can have raised
        // it.
        const float speed = tween.TimeScale();
        tween.Kill();
        return speed;
    };
    Trigger();
    // Turning auto skip on is not enough: the trigger before it doesn't count, and the next tween
    // still runs at 1.
    Service->StartAutoSkip();
    EXPECT_EQ(speedOfNext(), 1);
    Trigger();
    EXPECT_EQ(speedOfNext(), 100);
    // Forgets the trigger as well, so new tweens have their own speed at once.
    Service->StopAutoSkip();
    EXPECT_EQ(speedOfNext(), 1);
    EXPECT_THAT(sources, ElementsAre("Test", "Test"));
}

TEST_F(AnimationSkipTest, TwoQuickTapsTrigger) {
    Put<AnimationSkipClickComponent>("Clicks", {});
    int count = 0;
    auto triggered = Service->SkipTriggered().Subscribe([&](const std::string&) { count++; });
    std::vector<int> counts;
    // Each pause follows its tap. The second and third taps come soon enough to trigger, the 0.6
    // after the third makes the fourth a first tap again, and the fifth triggers once more.
    for (const double pause : {0.3, 0.3, 0.6, 0.3, 1.0}) {
        Screen::Current().Pointers().Press(0, {5, 5});
        Screen::Current().Pointers().Release(0, {5, 5});
        Game.Step(pause);
        counts.push_back(count);
    }
    EXPECT_THAT(counts, ElementsAre(0, 1, 2, 2, 3));
}

TEST_F(AnimationSkipTest, ClipsHaveTheirSpeedAgainOnceTheyStopped) {
    Assets::Add("Test/Clips", R"({ "AnimationSkipAnimationComponent": { "ignoredClips": ["Slow"] }, "ClipPlayer": {
        "clips": { "Show": { "length": 50 }, "Idle": { "length": 50 }, "Slow": { "length": 50 } } } })");
    auto clips = Instantiate(Assets::Load<Template<AnimationSkipAnimationComponent>>("Test/Clips"), Root.Get());
    auto player = clips->Get<ClipPlayer>();
    const auto speeds = [&] {
        return std::vector{player->Find("Show")->Speed, player->Find("Idle")->Speed, player->Find("Slow")->Speed};
    };
    player->Play("Show");
    Game.StepFrame();
    Trigger();
    // Idle isn't playing and Slow is on the ignored list, so both keep their speed.
    EXPECT_THAT(speeds(), ElementsAre(100, 1, 1));
    // The clip's 50 seconds take 0.5 at speed 100, so it has stopped and been given its own speed
    // back.
    Game.Step(0.6);
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_THAT(speeds(), ElementsAre(1, 1, 1));

    player->Play("Show");
    Game.StepFrame();
    Trigger();
    // Turned off in the middle of a hurried clip. No update comes once the component is
    // unregistered, so turning it off has to restore the speed.
    clips->Owner().SetActive(false);
    clips->Owner().SetActive(true);
    player->Play("Show");
    Game.StepFrame();
    EXPECT_THAT(speeds(), ElementsAre(1, 1, 1)) << "Seen again, it was not hurried yet.";
    player->Stop();
    clips->IsSkipBeforePlay = true;
    // Nothing plays now, yet Show and Idle are hurried, and the frame that follows doesn't slow
    // them. Slow stays ignored even so.
    Trigger();
    Game.StepFrame();
    EXPECT_THAT(speeds(), ElementsAre(100, 100, 1));
}

TEST_F(AnimationSkipTest, AnAnimatorIsHurriedToTheEndOfItsState) {
    Assets::Add("Test/Animator", R"({ "AnimationSkipAnimatorComponent": {}, "StateAnimator": { "graph": {
        "States": { "Open": { "Length": 50 }, "Idle": { "Length": 50 } },
        "Transitions": [{ "From": "Open", "To": "Idle" }] } } })");
    auto hurried = Instantiate(Assets::Load<Template<AnimationSkipAnimatorComponent>>("Test/Animator"), Root.Get());
    auto animator = hurried->Get<StateAnimator>();
    // Gets Open under way, because a state at time 0 doesn't count as playing and wouldn't be
    // hurried.
    Game.Step(0.1);
    Trigger();
    EXPECT_EQ(animator->Speed, 100);
    // The 49.9 seconds left of Open take 0.499 at speed 100. Idle then begins at normal speed, as
    // the hurry was for Open alone.
    Game.Step(0.6);
    EXPECT_EQ(animator->State(), "Idle");
    EXPECT_EQ(animator->Speed, 1);
    // Hurries Idle, so that the speed of 1 below can come only from turning the object off.
    Trigger();
    hurried->Owner().SetActive(false);
    EXPECT_EQ(animator->Speed, 1);
    Destroy(&hurried->Owner());
    Game.StepFrame();
    // Must find no handler of the destroyed object still registered.
    Trigger();
}

}  // namespace
}  // namespace Kavo::Core

/*
 * Drives a state animator on a box through a small graph, frame by frame, and checks the current
 * state, the normalized time and what the clip events reach. The clips call Say on a component
 * beside the animator, which logs the words, so the log shows which events ran and how often. The
 * graph covers triggers, a value with a number, a transition from any state and ones that wait for
 * the end. Replacement clips, another graph and the waiting tasks are tested on the same box.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Base/Testing/CapturedErrors.h"
#include "Engine/Animation/StateAnimator.h"
#include "Engine/Scene/ComponentType.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {
namespace {

using testing::ElementsAre;

class Chest : public Component {
public:
    std::vector<std::string> Log;
    void Say(std::string text) { Log.push_back(std::move(text)); }

private:
    // The description lets clip events find Say by its name.
    BOOST_DESCRIBE_CLASS(Chest, (Component), (Say), (), ())
};
COMPONENT(Chest);

class StateAnimatorTest : public testing::Test {
protected:
    StateAnimatorTest() {
        Animator->Graph = Json::Read<Ref<const AnimatorGraph>>(R"({
            "states": {
                "Idle": { "length": 1, "loop": true, "clip": { "name": "Breathe", "length": 0.5,
                    "events": [{ "at": 0.25, "call": "Say", "with": "breath" }] } },
                "Open": { "clip": { "length": 0.5, "events": [{ "at": 0.5, "call": "Say", "with": "open" }],
                    "tracks": [{ "member": "scale", "keys": [[0, 1], [0.5, 2]] }] } },
                "Shown": { "length": 0.25 }, "Two": { "length": 1 }, "Gone": { "length": 1 } },
            "transitions": [
                { "from": "Idle", "to": "Open", "when": "Open" }, { "from": "Open", "to": "Shown" },
                { "from": "Shown", "to": "Idle" }, { "from": "Idle", "to": "Two", "when": "Count", "is": 2 },
                { "from": "Two", "to": "Idle", "when": "Back", "atEnd": true },
                { "to": "Gone", "when": "IsGone" } ] })");
        Box->SetActive(true);
    }

    TestGame Game;
    // Stays inactive until the constructor body has set the graph, because OnEnabled enters the
    // default state and without a graph there is none.
    Handle<SceneObject> Box = [] {
        auto box = SceneObject::Create("Box");
        box->SetActive(false);
        return box;
    }();
    Handle<Chest> Owner = Box->Add<Chest>();
    Handle<StateAnimator> Animator = Box->Add<StateAnimator>();
};

TEST_F(StateAnimatorTest, GoesThroughItsStatesWithTheFrames) {
    std::vector<std::string> entered;
    auto listening = Animator->StateEntered.Subscribe([&](const std::string& state) { entered.push_back(state); });
    EXPECT_EQ(Animator->State(), "Idle");
    Game.Step(1);
    // The clip lasts 0.5 s and loops, so its event at 0.25 comes again at 0.75.
    EXPECT_THAT(Owner->Log, ElementsAre("breath", "breath"));
    EXPECT_NEAR(Animator->NormalizedTime(), 1, 1e-4);
    Game.Step(0.5);
    EXPECT_NEAR(Animator->NormalizedTime(), 1.5, 1e-4);
    Owner->Log.clear();

    Animator->SetTrigger("Open");
    EXPECT_EQ(Animator->State(), "Idle");
    Game.StepFrame();
    EXPECT_EQ(Animator->State(), "Open");
    Game.Step(0.25);
    EXPECT_NEAR(Box->OwnTransform().LocalScale().X, 1.5f, 1e-3);
    // The time by which a frame goes past the end of a state counts for the next one.
    Game.StepFrame(0.3);
    EXPECT_EQ(Animator->State(), "Shown");
    // Open lasts 0.5 s and was at 0.55, so Shown begins at 0.05 of its 0.25 s.
    EXPECT_NEAR(Animator->NormalizedTime(), 0.2, 1e-3);
    EXPECT_THAT(Owner->Log, ElementsAre("open"));
    Game.Step(0.2);
    EXPECT_THAT(entered, ElementsAre("Idle", "Open", "Shown", "Idle"));
    Game.Step(1);
    EXPECT_EQ(Animator->State(), "Idle");  // the trigger is used up
}

TEST_F(StateAnimatorTest, TransitionsLookAtValuesAndTriggersThatStaySet) {
    Animator->SetValue("Count", 1);
    Animator->SetTrigger("Back");
    Game.StepFrame();
    EXPECT_EQ(Animator->State(), "Idle");
    Animator->SetValue("Count", 2);
    Game.StepFrame();
    EXPECT_EQ(Animator->State(), "Two");
    // The value only matters while the transition is looked for. Back has been set since the start
    // and still waits for the end of Two.
    Animator->SetValue("Count", 0);
    Game.Step(0.9);
    EXPECT_EQ(Animator->State(), "Two");
    Game.Step(0.1);
    EXPECT_EQ(Animator->State(), "Idle");
    Animator->SetTrigger("Open");
    Animator->ResetTrigger("Open");
    Game.StepFrame();
    EXPECT_EQ(Animator->State(), "Idle");
    Animator->SetValue("IsGone", true);
    Game.Step(0.5);
    EXPECT_EQ(Animator->State(), "Gone");
    // IsGone stays 1, but a transition from any state passes over its own target, so the time runs
    // on to 0.5 instead of starting anew.
    EXPECT_NEAR(Animator->NormalizedTime(), 0.5, 0.02);  // entered once
    // Has to forget IsGone, or the next frame would lead back to Gone.
    Animator->Rebind();
    EXPECT_EQ(Animator->State(), "Idle");
    Game.StepFrame();
    EXPECT_EQ(Animator->State(), "Idle");
}

TEST_F(StateAnimatorTest, SwitchedOffItReturnsToTheDefaultState) {
    Animator->SetTrigger("Open");
    Game.StepFrame();
    // Set again after the first was used up, so a trigger is waiting when the box is switched off.
    Animator->SetTrigger("Open");
    Box->SetActive(false);
    EXPECT_EQ(Animator->State(), "Idle");
    Box->SetActive(true);
    Game.Step(0.1);
    EXPECT_EQ(Animator->State(), "Idle");
}

TEST_F(StateAnimatorTest, AnotherGraphStartsWithRebind) {
    Animator->Graph = nullptr;
    // Without a graph the animator drops out of the frames; Rebind has to bring it back.
    Game.StepFrame();
    Animator->Graph = Json::Read<Ref<const AnimatorGraph>>(
        R"({ "default": "B", "states": { "A": {}, "B": { "length": 1 } }, "transitions": [{ "from": "B", "to": "A" }] })");
    Animator->Rebind();
    EXPECT_EQ(Animator->State(), "B");
    Game.Step(1);
    EXPECT_EQ(Animator->State(), "A");
}

TEST_F(StateAnimatorTest, OtherClipsTakeTheirPlaceByName) {
    Animator->Replace("Breathe",
                      Json::Read<Ref<const Clip>>(R"({ "events": [{ "at": 0.1, "call": "Say", "with": "snore" }] })"));
    Animator->Rebind();
    Game.Step(0.3);
    // Three calls in 0.3 s: the new clip has no length of its own and loops every 0.1 s, the time
    // of its last event.
    EXPECT_THAT(Owner->Log, ElementsAre("snore", "snore", "snore"));
}

TEST_F(StateAnimatorTest, WaitsFollowStates) {
    EXPECT_TRUE(Animator->WaitForState("Idle").IsFinished());
    EXPECT_TRUE(Animator->WaitForStateEnd("Open").IsFinished());
    auto open = Animator->WaitForState("Open");
    Animator->SetTrigger("Open");
    Game.StepFrame();
    EXPECT_TRUE(open.IsFinished());
    auto end = Animator->WaitForStateEnd("Open");
    Game.Step(0.45);
    EXPECT_FALSE(end.IsFinished());
    Game.Step(0.05);
    EXPECT_TRUE(end.IsFinished());

    // Each of these ends a wait that would last for ever.
    const std::function<void(CancellationSource&)> ends[] = {
        [](auto& source) { source.Cancel(); },
        [&](auto&) { Box->SetActive(false); },
        [&](auto&) { Destroy(Box); },
    };
    // Nothing sets IsGone, so only the act can end the wait. Destroying the box comes last, as the
    // others need it.
    for (const auto& act : ends) {
        Box->SetActive(true);
        CancellationSource source;
        auto wait = Animator->WaitForState("Gone", source.Token());
        auto index = &act - ends;
        EXPECT_FALSE(wait.IsFinished()) << index;
        act(source);
        Game.StepFrame();
        Game.StepFrame();
        // Cancelling too ends it as completed, not as cancelled.
        EXPECT_EQ(wait.Status(), TaskStatus::Completed) << index;
    }
}

TEST_F(StateAnimatorTest, AnUnknownStateIsAnErrorAndNoWait) {
    const CapturedErrors errors;
    EXPECT_TRUE(Animator->WaitForState("Nowhere").IsFinished());
    EXPECT_TRUE(Animator->WaitForStateEnd("Nowhere").IsFinished());
    EXPECT_EQ(errors.Lines().size(), 2u);
}

}  // namespace
}  // namespace Engine

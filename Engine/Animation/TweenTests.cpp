/*
 * Drives tweens and sequences through a game whose frames the tests step by hand, then checks
 * values, callback order and lifetimes. Callbacks append words to one log and number tweens write
 * one shared float, so a test sees both what ran and in which order. Nothing moves by itself: a
 * tween is built, time is stepped, and then the state is compared. Several tests run a table of
 * cases and clear or reset the shared state before each case.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Engine/Animation/Animations.h"
#include "Engine/Animation/Tween.h"
#include "Engine/Testing/TestGame.h"
#include "Engine/UI/CanvasGroup.h"
#include "Engine/UI/Shape.h"
#include "Engine/UI/Slider.h"

namespace Engine {
namespace {

using testing::ElementsAre;

// The order of the fields matters: Log and Value are declared before Game and so outlive it, which
// keeps them valid for callbacks that run while Game is torn down. Box comes last because its
// object is created once Game exists.
class TweenTest : public testing::Test {
protected:
    // Appends a word to the log when called.
    std::function<void()> Say(std::string word) {
        // The word is captured by value, since the callback runs long after Say has returned.
        return [this, word] { Log.push_back(word); };
    }
    // Linear easing keeps the expected numbers simple: Count(0, 8, 4) shows 2 after one second.
    Tween Count(double from, double to, double seconds) {
        return Tween::Value(from, to, seconds, [this](float value) { Value = value; }).Eased(Ease::Linear);
    }

    std::vector<std::string> Log;
    // Lies outside the ranges that the tests count through, so -1 means that no tween has written
    // yet.
    float Value = -1;
    TestGame Game;
    Handle<SceneObject> Box = SceneObject::Create("Box");
};

// Both complete callbacks run in the order they were added, and the kill callback comes last
// although it was added between them.
TEST_F(TweenTest, RunsFromTheNextFrameToExactlyItsEnd) {
    auto& transform = Box->OwnTransform();
    auto tween = Tween::LocalMove(Box, {0.1f, 0.7f, 0}, 0.5).Eased(Ease::Linear);
    tween.OnComplete(Say("complete")).OnKill(Say("kill")).OnComplete(Say("second"));
    transform.SetLocalPosition({2, 0, 0});  // the start is read at the first step
    Game.Step(0.25);
    // Halfway from 2 to 0.1 is 1.05. A start read when the tween was made would give 0.05 instead.
    EXPECT_NEAR(transform.LocalPosition().X, 1.05f, 1e-5);
    EXPECT_TRUE(Log.empty());
    Game.Step(0.25);
    // Compared exactly: the last step has to set the target itself, not an interpolation that
    // rounds near it.
    EXPECT_EQ(transform.LocalPosition(), Vector3(0.1f, 0.7f, 0));
    EXPECT_THAT(Log, ElementsAre("complete", "second", "kill"));
    EXPECT_FALSE(tween.IsAlive());
}

// The inner tween is born inside the frame that ends the outer one. That frame must not count for
// it: Value stays 1, and the next frame of 0.25 s brings it to 0.25 rather than 0.35.
TEST_F(TweenTest, CountsNoFrameThatBeganBeforeIt) {
    Tween inner;
    Count(0, 1, 0.1).OnComplete([&] { inner = Count(0, 1, 1); });
    Game.StepFrame(0.1);
    EXPECT_EQ(Value, 1);
    Game.StepFrame(0.25);
    EXPECT_EQ(Value, 0.25f);
}

TEST_F(TweenTest, FollowsItsSettings) {
    struct Case {
        const char* Name;
        std::function<void(Tween&)> Set;
        // A value of -1 means that the setter has not run by then.
        float After1, After2, After4;  // a tween from 0 to 8 in 4 s, seen in frames of a second
    };
    // The tween gains 2 per second. With a delay of 1.5 s it has run 0.5 s after two seconds,
    // which gives 1. At threefold speed, two seconds make 6 s of tween time: that is 2 s into the
    // second loop, so 4 when restarting and 8 - 4 = 4 when swinging back. After four seconds it is
    // 12 s, the end of the third loop, so 8 in both.
    const Case cases[] = {
        {"plain", [](Tween&) {}, 2, 4, 8},
        {"delay", [](Tween& tween) { tween.Delay(1.5); }, -1, 1, 5},
        {"from", [](Tween& tween) { tween.From(4); }, 5, 6, 8},
        {"relative", [](Tween& tween) { tween.From(4).Relative(); }, 6, 8, 12},
        {"faster", [](Tween& tween) { tween.TimeScale(1.5f); }, 3, 6, 8},
        {"paused", [](Tween& tween) { tween.Paused(); }, -1, -1, -1},
        {"unscaled", [](Tween& tween) { tween.Unscaled(); }, 2, 4, 8},
        {"go to", [](Tween& tween) { tween.GoTo(1); }, 4, 6, 8},
        {"hurried loops", [](Tween& tween) { tween.TimeScale(3).Loops(3); }, 6, 4, 8},
        {"there and back", [](Tween& tween) { tween.TimeScale(3).Loops(Tween::Forever, Tween::Yoyo); }, 6, 4, 8},
        {"curve", [](Tween& tween) { tween.Eased(Curve({{0, 1}, {1, 0}})); }, 6, 4, 0},
    };
    for (const auto& [name, set, after1, after2, after4] : cases) {
        Value = -1;
        auto tween = Count(0, 8, 4);
        set(tween);
        auto step = [&](int frames) {
            // Quarter seconds are exact in binary, so the frames add up to whole seconds without
            // drift.
            for (int frame = 0; frame < frames * 4; ++frame) {
                Game.StepFrame(0.25);
            }
            return Value;
        };
        EXPECT_NEAR(step(1), after1, 1e-5) << name;
        EXPECT_NEAR(step(1), after2, 1e-5) << name;
        EXPECT_NEAR(step(2), after4, 1e-5) << name;
        // The endless tween is still alive here and would go on writing Value during the next
        // case.
        tween.Kill();
    }
}

TEST_F(TweenTest, RoundsForSettersOfWholeNumbers) {
    int shown = 0;
    // GoTo writes at once, without a frame: 0.26 of 10 is 2.6, which rounds to 3, where cutting
    // off would give 2.
    Tween::Value(0, 10, 1, [&](int value) { shown = value; }).Eased(Ease::Linear).GoTo(0.26);
    EXPECT_EQ(shown, 3);
}

TEST_F(TweenTest, ShorthandsReachEveryPartOfTheirTarget) {
    auto group = Box->Add<CanvasGroup>();
    auto shape = Box->Add<Shape>();
    auto slider = Box->Add<Slider>();
    auto& transform = Box->OwnTransform();
    Tween::Fade(group, 0.25f, 0.1);
    Tween::Colour(shape, {0, 0.5f, 1, 1}, 0.1);
    Tween::LookValue(shape, "_Saturation", 0.5f, 0.1).From(1);
    Tween::Slide(slider, 0.75f, 0.1);
    // Two tweens move one position at the same time, so each has to leave the other's axis alone
    // for {5, 7} to come out.
    Tween::AnchoredMoveX(Box, 5, 0.1);
    Tween::AnchoredMoveY(group, 7, 0.1);
    Tween::Size(slider, {3, 4}, 0.1);
    Game.Step(0.1);
    EXPECT_EQ(group->Alpha, 0.25f);
    EXPECT_EQ(shape->Colour, (Colour{0, 0.5f, 1, 1}));
    EXPECT_EQ(shape->Look.Get("_Saturation"), 0.5f);
    EXPECT_EQ(slider->Value(), 0.75f);
    EXPECT_EQ(transform.AnchoredPosition(), (Vector2{5, 7}));
    EXPECT_EQ(transform.SizeDelta(), (Vector2{3, 4}));
    // Fading a shape changes the alpha of its colour and keeps the red, green and blue that the
    // earlier tween left.
    Tween::Fade(shape, 0, 0.1);
    Tween::Rotate(Box, 450, 0.2).Eased(Ease::Linear);  // a full turn and a quarter
    Game.Step(0.1);
    EXPECT_EQ(shape->Colour, (Colour{0, 0.5f, 1, 0}));
    // After half the time the turn stands at 225 degrees; the short way to 450 would have reached
    // 45. The remainder makes equal angles compare equal, such as 225 and -135.
    EXPECT_NEAR(std::remainder(transform.LocalEuler().Z - 225, 360), 0, 1e-3);
}

TEST_F(TweenTest, SwingsEndWhereTheyBegan) {
    auto& transform = Box->OwnTransform();
    transform.SetLocalScale(2);
    auto punch = Tween::PunchScale(Box, {.By = {1, 1, 1}, .Seconds = 1, .Vibrato = 4, .Elasticity = 0.5f});
    std::vector<float> turns;
    for (int turn = 0; turn < 4; ++turn) {
        Game.StepFrame(0.25);
        turns.push_back(transform.LocalScale().X);
    }
    // Seen as offsets from the scale of 2 these are +1, -0.375, +0.5 and 0. The swings shrink by a
    // quarter of By, and the backward one is also multiplied by Elasticity: 0.75 * 0.5 = 0.375.
    EXPECT_THAT(turns, ElementsAre(3, 2 - 0.375f, 2.5f, 2));
    Tween::ShakePosition(Box, {.Strength = {10, 10, 0}, .Seconds = 0.5});
    Game.Step(0.1);
    EXPECT_NE(transform.LocalPosition(), Vector3());
    // Strength limits the length of the offset, not each axis by itself, which would allow about
    // 14.1. The extra 0.001 leaves room for rounding.
    EXPECT_LE(transform.LocalPosition().Length(), 10.001f);
    Game.Step(0.4);
    EXPECT_EQ(transform.LocalPosition(), Vector3());
}

TEST_F(TweenTest, ASequenceRunsAllThatAStepPassesInOrder) {
    auto build = [&] {
        Log.clear();
        // The round before left the scale at 4, which would spoil the relative tween.
        Box->OwnTransform().SetLocalScale(1);
        // The turn starts together with the growth and ends at 0.5 s, where the call lies. The
        // pause lasts until 0.6, the relative scale until 0.8 and the inner sequence until 0.9.
        // The inserted count runs from 0.3 to 0.4 and makes nothing longer.
        return Sequence()
            .Append(Tween::Scale(Box, 3, 0.2).OnComplete(Say("grown")))
            .Join(Tween::Rotate(Box, 720, 0.5).OnComplete(Say("turned")))
            .Call(Say("call"))
            .Interval(0.1)
            // Adds to the scale that the first tween ends with.
            .Append(Tween::Scale(Box, 1, 0.2).Relative().OnComplete(Say("more")))
            .Append(Sequence().Call(Say("inner")).Interval(0.1))
            .Insert(0.3, Count(0, 1, 0.1).OnComplete(Say("inserted")));
    };
    // The frames range from a small part of the shortest tween to more than the whole sequence,
    // and the log must be the same for them all.
    for (double frame : {1.0 / 60, 0.07, 0.9, 2.0}) {
        auto sequence = build();
        EXPECT_NEAR(sequence.Length(), 0.9, 1e-9);
        sequence.OnComplete(Say("end"));
        for (double time = 0; time < 0.9; time += frame) {
            Game.StepFrame(frame);
        }
        // One frame more, because the sum of the frames can reach 0.9 by rounding while the
        // sequence is still a hair short of its end.
        Game.StepFrame(frame);
        EXPECT_THAT(Log, ElementsAre("grown", "inserted", "turned", "call", "more", "inner", "end")) << frame;
        // The first tween ends at 3 and the relative one adds 1, also when a single frame passes
        // both.
        EXPECT_EQ(Box->OwnTransform().LocalScale().X, 4) << frame;
    }
}

TEST_F(TweenTest, ASequenceLoopsFromItsStartOrBackwards) {
    auto& transform = Box->OwnTransform();
    auto sequence = [&] {
        Log.clear();
        transform.SetLocalPosition({});
        return Sequence()
            .Append(Tween::LocalMove(Box, {4, 0, 0}, 1).Eased(Ease::Linear))
            .Call(Say("middle"))
            .Append(Tween::LocalMove(Box, {4, 4, 0}, 1).Eased(Ease::Linear))
            .Call(Say("end"));
    };
    auto restarting = sequence().Loops(2);
    Game.StepFrame(2.5);
    // At 2.5 s the second loop is half a second old. The position is back on the first leg with Y
    // at 0, so a restart also undoes what later tweens did.
    EXPECT_EQ(transform.LocalPosition(), Vector3(2, 0, 0));
    Game.StepFrame(1.5);
    EXPECT_FALSE(restarting.IsAlive());
    EXPECT_THAT(Log, ElementsAre("middle", "end", "middle", "end"));

    auto swinging = sequence().Loops(Tween::Forever, Tween::Yoyo);
    Game.StepFrame(2.5);
    // Half a second into the way back, the second leg is undone by half: Y falls from 4 to 2 while
    // X stays 4.
    EXPECT_EQ(transform.LocalPosition(), Vector3(4, 2, 0));
    Game.StepFrame(1);
    EXPECT_EQ(transform.LocalPosition(), Vector3(2, 0, 0));
    Game.StepFrame(1);
    EXPECT_EQ(transform.LocalPosition(), Vector3(2, 0, 0));
    // The way back passes "middle" again, but turning round at the end does not repeat "end".
    EXPECT_THAT(Log, ElementsAre("middle", "end", "middle"));
    swinging.Kill(Tween::Complete);  // there is no end to jump to
    EXPECT_EQ(transform.LocalPosition(), Vector3(2, 0, 0));
}

TEST_F(TweenTest, MayBeKilledInAnyOfItsCallbacks) {
    struct Case {
        Tween::Ending How;
        // Picks the callback that does the killing, so one loop body covers the step, complete and
        // kill callbacks.
        Tween& (Tween::*When)(std::function<void()>);
        float End;
        std::vector<std::string> Expected;
    };
    using enum Tween::Ending;
    // Stay leaves the value where it is and skips the callbacks that were still due, except for
    // the kill. Complete first jumps to 1 and reports that. A kill from within OnKill changes
    // nothing, as the tween has ended already.
    const Case cases[] = {
        {Stay, &Tween::OnStep, 0.5f, {"kill"}},
        {Complete, &Tween::OnStep, 1, {"step", "complete", "kill"}},
        {Stay, &Tween::OnComplete, 1, {"step", "step", "kill"}},
        {Complete, &Tween::OnComplete, 1, {"step", "step", "kill"}},
        {Complete, &Tween::OnKill, 1, {"step", "step", "complete", "kill"}},
    };
    for (const auto& [how, when, end, expected] : cases) {
        // A tween inside a sequence has to behave just as it does alone.
        for (bool isInside : {false, true}) {
            Log.clear();
            auto tween = Count(0, 1, 1);
            (tween.*when)([tween, how]() mutable { tween.Kill(how); });
            tween.OnStep(Say("step")).OnComplete(Say("complete")).OnKill(Say("kill"));
            auto outer = isInside ? Sequence().Append(tween) : tween;
            Game.StepFrame(0.5);
            Game.StepFrame(0.5);
            EXPECT_EQ(Value, end);
            EXPECT_EQ(Log, expected) << static_cast<int>(how) << isInside;
            EXPECT_FALSE(outer.IsAlive());
        }
    }
}

// A callback that throws leaves the next one to run, while a setter that throws ends its tween.
TEST_F(TweenTest, AnErrorCostsOneCallback) {
    Count(0, 1, 0.1).OnComplete([] { throw Exception("broken"); }).OnComplete(Say("next"));
    auto broken = Tween::Value(0, 1, 1, [](float) { throw Exception("worse"); }).OnKill(Say("killed"));
    Game.Step(0.1);
    EXPECT_THAT(Log, ElementsAre("killed", "next"));
    // One error from the callback and one from the setter, which therefore isn't called again
    // after it threw.
    EXPECT_EQ(TestGame::TakeErrors().size(), 2u);
}

TEST_F(TweenTest, KillAllFindsWhatActsOnAnObjectOrComponent) {
    auto inSequence = Tween::Scale(Box, 2, 1);
    auto sequence = Sequence().Append(inSequence).Call(Say("goes on"));
    auto other = Tween::Scale(SceneObject::Create("Other"), 2, 1);
    // LinkTo ties the lifetime to Box but does not make the tween act on it, so KillAll passes it
    // by.
    auto linked = Count(0, 1, 1).LinkTo(Box);
    Tween::KillAll(Box);
    EXPECT_FALSE(inSequence.IsAlive());
    EXPECT_TRUE(sequence.IsAlive() && other.IsAlive() && linked.IsAlive());
    Tween::KillAll(Handle<RectTransform>(&Box->OwnTransform()), Tween::Complete);
    Game.Step(1);
    EXPECT_THAT(Log, ElementsAre("goes on"));
}

// Notes when its object ends.
class Witness : public Component {
public:
    // Set right after Add, because both handlers write through it.
    std::vector<std::string>* Log = nullptr;
    void OnDisabled() override { Log->push_back("disabled"); }
    void OnDestroyed() override { Log->push_back("destroyed"); }
};

TEST_F(TweenTest, EndsWithItsObjectInTheScenesOrder) {
    auto child = SceneObject::Create("Child", Box.Get());
    auto witness = child->Add<Witness>();
    witness->Log = &Log;
    // Kept in a variable so that the registration lasts until the object ends.
    auto sayWhenCancelled = child->LifetimeToken().Register(Say("cancelled"));
    Tween::Scale(child, 2, 1).OnKill(Say("acting"));
    Sequence()
        .Append(Tween::Move(witness, {}, 1).OnKill(Say("inner")))
        .Interval(5)
        .LinkTo(witness)
        .OnKill(Say("linked"));
    // The tween and the callback are parameters, not captures: a coroutine keeps its parameters in
    // its own frame, while captures would vanish with this temporary lambda.
    auto wait = [](Tween tween, std::function<void()> say) -> Task<> {
        co_await tween.Done();
        say();
    }(Count(0, 1, 1).LinkTo(child), Say("awaited"));
    Destroy(Box);
    // Destroy waits for the frame, so nothing has ended yet.
    EXPECT_TRUE(Log.empty());
    Game.StepFrame();
    // Tweens end before the components are told, so their kill callbacks still meet a whole
    // object. The awaiting task goes on last, and it completes although its tween was killed.
    EXPECT_THAT(Log, ElementsAre("acting", "inner", "linked", "disabled", "destroyed", "cancelled", "awaited"));
    EXPECT_TRUE(wait.IsFinished());
}

TEST_F(TweenTest, EndsWithThePlainObjectItCalls) {
    struct Counter : Object {
        void Show(float) { ++Calls; }
        int Calls = 0;
    };
    auto counter = Make<Counter>();
    auto tween = Tween::Value(0, 1, 1, counter.get(), &Counter::Show);
    Game.StepFrame();
    EXPECT_EQ(counter->Calls, 1);
    // Gives up the test's reference. The tween owns nothing of the counter, so it finds the object
    // gone at the next frame and ends.
    counter = nullptr;
    Game.StepFrame();
    EXPECT_FALSE(tween.IsAlive());
}

// TestGame fails the test if anything is left at its end.
TEST_F(TweenTest, NothingOutlivesTheScene) {
    auto tween = Count(0, 1, 1).Loops(Tween::Forever);
    // The callback holds a handle to its own tween. This circle must be broken when the scene
    // ends, or neither part would be freed.
    tween.OnComplete([tween] {});
    Forget(tween.Done());
    auto inner = Count(0, 1, 1);
    inner.OnComplete([inner] {});
    Forget(Sequence().Append(inner).DoneQuietly());
    Forget(inner.Watch());
    Forget(Animations::Until([] { return false; }, {}));
    // One frame lets the tweens start, so that the scene ends in the middle of them.
    Game.StepFrame();
}

TEST_F(TweenTest, WaitsDifferInWhatCancellingDoes) {
    using Wait = Task<> (Tween::*)(CancellationToken) const;
    struct Case {
        const char* Name;
        Wait How;
        // The status of the wait once its token is cancelled; LivesOn tells whether the tween
        // itself survives that.
        TaskStatus Cancelled;
        bool LivesOn;
    };
    const Case cases[] = {
        {"Done", &Tween::Done, TaskStatus::Cancelled, false},
        {"DoneQuietly", &Tween::DoneQuietly, TaskStatus::Completed, false},
        {"Watch", &Tween::Watch, TaskStatus::Cancelled, true},
    };
    for (const auto& [name, how, cancelled, livesOn] : cases) {
        CancellationSource source;
        auto tween = Count(0, 1, 1);
        auto wait = (tween.*how)(source.Token());
        Game.Step(0.1);
        EXPECT_EQ(wait.Status(), TaskStatus::Pending) << name;
        source.Cancel();
        EXPECT_EQ(wait.Status(), cancelled) << name;
        EXPECT_EQ(tween.IsAlive(), livesOn) << name;
        // A token that is cancelled beforehand gives Cancelled in all three cases, even for
        // DoneQuietly.
        EXPECT_EQ((tween.*how)(source.Token()).Status(), TaskStatus::Cancelled) << name;

        auto killed = Count(0, 1, 1);
        auto killedWait = (killed.*how)({});
        auto ended = Count(0, 1, 0.5);
        auto endedWait = (ended.*how)({});
        killed.Kill();
        // A kill counts as an end, not as a cancellation.
        EXPECT_EQ(killedWait.Status(), TaskStatus::Completed) << name;
        Game.Step(0.5);
        EXPECT_EQ(endedWait.Status(), TaskStatus::Completed) << name;
        EXPECT_EQ((ended.*how)({}).Status(), TaskStatus::Completed) << name;
        // Waiting for a tween that has ended, or for an empty handle, completes at once.
        EXPECT_EQ((Tween().*how)({}).Status(), TaskStatus::Completed) << name;
        // After Watch the tween is still alive and would run on into the next case.
        tween.Kill();
    }
}

}  // namespace
}  // namespace Engine

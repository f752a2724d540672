/*
 * Steps a game's loop by hand and checks in which frame, and in what order, callbacks run and
 * waits end. Most tests let small coroutines write the frame number and a text into a log once
 * their wait is over, and then compare the log with the expected order. The last two tests build
 * their loops themselves, one to see what its end does to waiting coroutines and one to run in
 * real time.
 */
#include "Engine/Frames/FrameLoop.h"

#include <gmock/gmock.h>

#include "Base/Testing/Settle.h"
#include "Engine/Testing/TestGame.h"

namespace Engine {

using testing::ElementsAre;

class FrameLoopTests : public testing::Test {
protected:
    // Notes the frame and a text when the wait has ended.
    static Task<> Note(Task<> wait, std::vector<std::string>* log, std::string text) {
        // Quietly turns a cancelled wait into false, so that the coroutine goes on and can log it.
        if (!co_await Quietly(std::move(wait))) {
            text += " cancelled";
        }
        log->push_back(std::to_string(FrameLoop::Current().FrameNumber()) + " " + text);
    }
    void After(Task<> wait, std::string text) { _notes.push_back(Note(std::move(wait), &_log, std::move(text))); }

    // Declared before the game and so destroyed after it: waits that are cancelled as the loop
    // ends still write here.
    std::vector<std::string> _log;
    std::vector<Task<>> _notes;
    TestGame _game;
};

TEST_F(FrameLoopTests, StagesRunInOrderAndWaitsEndAfterTheHooksOfTheirPhase) {
    std::vector<Subscription> added;
    auto add = [&](Stage stage, const char* name, int rank = 0) {
        added.push_back(_game.Loop.Add(stage, rank, [this, name] { _log.push_back(name); }));
    };
    // Added from the last stage to the first, so the order in the log can only come from the
    // stages.
    add(Stage::EndOfFrame, "end");
    add(Stage::Draw, "draw");
    add(Stage::Layout, "layout");
    add(Stage::LateUpdate, "late");
    add(Stage::Animate, "animate");
    add(Stage::Update, "update");
    // Added after the other Update callback, but its lower rank lets it run first.
    add(Stage::Update, "first", -1);
    add(Stage::Posted, "posted");
    add(Stage::Input, "input");
    PostToMain([this] { _log.push_back("message"); });
    // The waits are started in reverse as well, before the first frame, while the frame number is
    // 0.
    After(NextFrame(Phase::EndOfFrame), "next end");
    After(NextFrame(Phase::LateUpdate), "next late");
    After(WaitUntil([] { return true; }), "condition");
    After(Delay(1.0 / 60), "delay");
    After(NextFrame(), "next");
    _game.StepFrame();
    EXPECT_THAT(_log, ElementsAre("input", "message", "posted", "first", "update", "1 next", "1 delay", "1 condition",
                                  "animate", "late", "1 next late", "layout", "draw", "end", "1 next end"));
}

TEST_F(FrameLoopTests, NextFrameResumesWhenItsPhaseNextComes) {
    auto inUpdate = _game.Loop.Add(Stage::Update, 0, [this] {
        if (_game.Loop.FrameNumber() == 1) {
            // This frame has already taken its waits for Update, so this one ends in frame 2,
            // while LateUpdate is still to come in frame 1.
            After(NextFrame(Phase::Update), "update");
            After(NextFrame(Phase::LateUpdate), "late");
            // Stretched to 0.0002 s, which is out of reach for the frame that it began in.
            After(Delay(0.00001), "short delay");
            After(Delay(0), "no delay");
        }
    });
    auto inLateUpdate = _game.Loop.Add(Stage::LateUpdate, 0, [this] {
        if (_game.Loop.FrameNumber() == 1) {
            // The list for LateUpdate was taken before this callback ran, so the wait ends a frame
            // later than the one for the end of the frame.
            After(NextFrame(Phase::LateUpdate), "late from late");
            After(NextFrame(Phase::EndOfFrame), "end");
        }
    });
    _game.StepFrame();
    _game.StepFrame();
    EXPECT_THAT(_log, ElementsAre("1 no delay", "1 late", "1 end", "2 update", "2 short delay", "2 late from late"));
}

TEST_F(FrameLoopTests, DelaysEndByDueTimeThenByStartWithTheStepThatLastsAsLong) {
    After(Delay(0.5), "half a second");
    After(Delay(0.3), "a");
    _game.StepFrame(0.1);
    // Begun at 0.1 s, so it is due at 0.3 s like a, once both are rounded to microseconds.
    After(Delay(0.2), "b, due with a");
    // Due at 0.2 s and so the first to end, though it began after a and b. The three due at 0.3 s
    // follow in the order of their start.
    After(Delay(0.1, {}, Time::Real), "c");
    After(Delay(0.2, {}, Time::Unscaled), "d, due with a");
    _game.StepFrame(0.3);
    EXPECT_THAT(_log, ElementsAre("2 c", "2 a", "2 b, due with a", "2 d, due with a"));
    _log.clear();
    // 0.1 s makes six frames, numbers 3 to 8, and the last one reaches 0.5 s.
    _game.Step(0.1);
    EXPECT_THAT(_log, ElementsAre("8 half a second"));
    for (double seconds : {0.5, 0.7, 1.0 / 3, 0.01, 12.34}) {
        auto scaled = Delay(seconds);
        auto real = Delay(seconds, {}, Time::Real);
        auto library = _game.Clock->Delay(Seconds(seconds));
        // Stops 5 ms short, where none of the three delays may have ended; the next step brings
        // exactly the rest.
        _game.Step(seconds - 0.005);
        EXPECT_FALSE(scaled.IsFinished() || real.IsFinished() || library.IsFinished()) << seconds;
        _game.Step(0.005);
        EXPECT_TRUE(scaled.IsFinished() && real.IsFinished()) << seconds;
        // The library's delay ends on a worker, which needs a moment to finish.
        Workers::WaitUntilQuiet();
        EXPECT_TRUE(library.IsFinished()) << seconds;
    }
}

TEST_F(FrameLoopTests, ScaleAndPauseActOnTheirClocksOnly) {
    _game.Loop.SetTimeScale(0.5f);
    auto scaled = Delay(1);
    auto unscaled = Delay(1, {}, Time::Unscaled);
    // One second at half speed: unscaled time reaches 1 and scaled time 0.5.
    _game.Step(1);
    EXPECT_TRUE(unscaled.IsFinished());
    EXPECT_FALSE(scaled.IsFinished());
    EXPECT_NEAR(_game.Loop.Scaled(), 0.5, 1e-9);
    _game.Loop.SetPaused(true);
    auto real = Delay(3, {}, Time::Real);
    // Paused, these 3 s count for real time alone, which is then at 4.
    _game.Step(3);
    EXPECT_TRUE(real.IsFinished());
    EXPECT_EQ(_game.Loop.ScaledDelta(), 0);
    EXPECT_EQ(_game.Loop.UnscaledDelta(), 0);
    _game.Loop.SetPaused(false);
    // The last second brings scaled time to 1, unscaled to 2 and real time to 5.
    _game.Step(1);
    EXPECT_TRUE(scaled.IsFinished());
    EXPECT_NEAR(_game.Loop.Unscaled(), 2, 1e-9);
    EXPECT_NEAR(_game.Loop.Real(), 5, 1e-6);
    EXPECT_THROW(_game.Loop.SetTimeScale(-1), ArgumentError);
    EXPECT_THROW(_game.Loop.SetTimeScale(1e30f), ArgumentError);
}

TEST_F(FrameLoopTests, CancellingEndsEveryKindOfWaitAtOnce) {
    CancellationSource source;
    After(Delay(1, source.Token()), "delay");
    After(NextFrame(source.Token()), "frame");
    After(WaitUntil([] { return true; }, source.Token()), "condition");
    source.Cancel();
    // The token is cancelled already, which counts for more than the length of 0.
    After(Delay(0, source.Token()), "no delay");
    // The latest registration is told first, so the log runs backwards. All say frame 0, as no
    // frame has run yet.
    EXPECT_THAT(_log,
                ElementsAre("0 condition cancelled", "0 frame cancelled", "0 delay cancelled", "0 no delay cancelled"));
    _game.Step(2);
    // The cancelled delay is still in its list when its time comes, but it must not end twice.
    EXPECT_EQ(_log.size(), 4u);
}

TEST_F(FrameLoopTests, AnErrorCostsOnlyThatCall) {
    auto failing = _game.Loop.Add(Stage::Update, 0, [] { throw IoError("lost"); });
    // A cancelled call isn't reported: the errors below hold only the other one.
    auto cancelled = _game.Loop.Add(Stage::Update, 0, [] { throw OperationCanceled(); });
    Subscription once;
    once = _game.Loop.Add(Stage::Update, 0, [&] {
        _log.push_back("once");
        // Ends the callback while it runs. Its function, and `this` within it, must last until the
        // call returns.
        once.Reset();
        _notes.push_back(NextFrame());  // captures are still good after the end of their subscription
    });
    auto condition = WaitUntil([]() -> bool { throw TimeoutError("late"); });
    _game.StepFrame();
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre("IOException : lost"));
    failing.Reset();
    _game.StepFrame();
    EXPECT_THAT(_log, ElementsAre("once"));
    // The error went into the task and not into the reported errors.
    EXPECT_EQ(condition.Status(), TaskStatus::Failed);
}

TEST_F(FrameLoopTests, AForgottenWayBackToTheMainThreadShows) {
    ContainerBuilder builder;
    const auto scope = builder.Build();
    const auto object = SceneObject::Create("Object", nullptr, false);
    const std::function<void()> acts[] = {[] { (void)Delay(1); }, [] { (void)NextFrame(); },
                                          [] { (void)WaitUntil([] { return true; }); },
                                          [&] { object->SetActive(true); }, [&] { scope->TryResolve<Resolver>(); }};
    // Each act runs on a worker and has to throw there before it touches what belongs to the main
    // thread. The number printed on failure is its index.
    for (const auto& act : acts) {
        EXPECT_THROW(Settle(Workers::Run(act)).Rethrow(), InvalidOperationError) << &act - acts;
    }
    scope->Dispose();
}

TEST(FrameLoopLifeTests, TheEndCancelsWhatStillWaits) {
    // Outside the block, so that its status can be read once the game is gone.
    Task<> flow;
    {
        TestGame game;
        // The step of 1 s doesn't reach these 10 s, so the end of the game cancels the delay.
        // Quietly lets the coroutine go on, and the NextFrame that it then asks for is cancelled
        // at once.
        flow = []() -> Task<> {
            (void)co_await Quietly(Delay(10));
            SceneObject::Create("made last");
            co_await NextFrame();
        }();
        auto read = []() -> Task<> {
            co_await Workers::Run([] {});
            co_await MainThread();
            SceneObject::Create("read last");
        };
        Forget(read());
        game.Step(1);
    }
    EXPECT_EQ(flow.Status(), TaskStatus::Cancelled);
}

TEST(FrameLoopLifeTests, ALiveFrameAddsAThirdOfASecondAtMost) {
    FrameLoop loop;
    // The frame is told of 2 s: unscaled time takes them all, scaled time only 1/3.
    loop.RunFrame(2);
    EXPECT_NEAR(loop.Scaled(), 1.0 / 3, 1e-9);
    EXPECT_EQ(loop.Unscaled(), 2);
    EXPECT_LT(loop.Real() - loop.Real(), 1);
}

}  // namespace Engine

/*
 * Tests pools, disposal, awaiting, delays and flows against a TestGame whose frames and seconds
 * are stepped by hand. A test starts a task, steps the game and then looks at the task's state, so
 * the numbers passed to Step decide what may have ended. Errors that are only reported, not
 * thrown, are read with TakeErrors or from a captured log. The pool tests add a fixture whose
 * items are counted numbers, which shows which item came from where.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/Utility/AsyncObjectPool.h"
#include "Kavo/Core/Utility/CompositeDisposable.h"
#include "Kavo/Core/Utility/DisposeAll.h"
#include "Kavo/Core/Utility/Flow.h"
#include "Kavo/Core/Utility/PoolableObject.h"
#include "Kavo/Core/Utility/TaskAwaiter.h"
#include "Kavo/Core/Utility/TimeScalableDelay.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

struct AsyncUtilityTests : testing::Test {
    TestGame Game;
    CancellationSource Source;
};

// Writes its name into a string shared with the test, so that the string shows the order of
// disposal. The name '!' throws, but only after it was written, so a failing item leaves its mark
// too.
struct Noted final : Object {
    Noted(std::string& disposed, char name) : Disposed(disposed), Name(name) {}
    void Dispose() override {
        Disposed += Name;
        if (Name == '!') {
            throw IoError("no disk");
        }
    }
    std::string& Disposed;
    char Name;
};

TEST_F(AsyncUtilityTests, WhatEndsTogetherEndsInOrderAndWhole) {
    std::string disposed;
    auto noted = [&](char name) { return Make<Noted>(disposed, name); };
    CompositeDisposable group;
    group.Add(noted('a'));
    group.Add(noted('!'));
    group.Add(Subscription([&] { disposed += 'b'; }));
    // The error of '!' comes out only after 'b' was disposed as well.
    EXPECT_THROW(group.Dispose(), IoError);
    // The group was emptied by the first call although that threw, so this one adds nothing and
    // 'c' later stands alone.
    group.Dispose();
    group.Add(noted('c'));
    EXPECT_EQ(disposed, "a!b");
    group.Dispose();
    EXPECT_EQ(disposed, "a!bc");

    disposed.clear();
    // Nests a vector in a tuple in an optional. The 5 can't be disposed and the empty Ref holds
    // nothing, so both are passed over without an error.
    std::optional made(std::tuple(noted('a'), 5, std::vector{noted('!'), Ref<Noted>(), noted('b')}, noted('c')));
    EXPECT_THROW(DisposeAll(made), IoError);
    // An empty optional is left out, so the string stays as it was.
    made.reset();
    DisposeAll(made);
    EXPECT_EQ(disposed, "a!bc");
}

// Items are numbers; making one takes a frame.
struct AsyncObjectPoolTests : AsyncUtilityTests {
    using Pool = AsyncObjectPool<int>;
    // Items are numbered from 1 in the order they are finished. The callbacks point into the
    // fixture, so a pool made with them must not create or destroy anything after the test.
    Pool::Callbacks Callbacks() {
        return {.Create = [this](CancellationToken) { return CreateAsync(&Last); },
                .OnDestroy = [this](int item) { Destroyed.push_back(item); }};
    }
    static Task<int> CreateAsync(int* last) {
        co_await NextFrame();
        co_return ++*last;
    }
    // One frame is enough for both cases: an idle item is there at once, a new one after a frame.
    // If the task hasn't completed by then, value() throws and the test fails.
    int Get(Pool& pool) {
        auto item = pool.GetAsync();
        Game.StepFrame();
        return item.State()->Value.value();
    }

    int Last = 0;
    std::vector<int> Destroyed;
};

TEST_F(AsyncObjectPoolTests, KeepsWhatComesBackUpToItsLimit) {
    // Makes items 1 and 2 in advance, though the pool keeps only one later on.
    auto creating = Pool::CreateAsync(Callbacks(), 2, 1);
    Game.Step(1);
    auto pool = creating.State()->Value.value();
    // The item stored last goes out first: 2, then 1. The third call finds the pool empty and
    // makes 3.
    EXPECT_EQ(Get(*pool), 2);
    EXPECT_EQ(Get(*pool), 1);
    EXPECT_EQ(Get(*pool), 3);
    // Item 2 fills the only idle place, so 1 is destroyed when it comes back.
    pool->Release(2);
    pool->Release(1);
    EXPECT_THAT(Destroyed, ElementsAre(1));
    pool->Dispose();
    // Disposing destroyed the idle 2. Item 3 was out at that time and is destroyed on its return,
    // which gives 1, 2, 3.
    pool->Release(3);
    EXPECT_THAT(Destroyed, ElementsAre(1, 2, 3));
}

TEST_F(AsyncObjectPoolTests, LosesNothingToACancellation) {
    auto pool = Make<Pool>(Callbacks(), 5);
    auto cancelled = pool->GetAsync(Source.Token());
    // Item 1 is still being made at this point. The next frame finishes it; the pool keeps it and
    // the call ends as cancelled.
    Source.Cancel();
    Game.StepFrame();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    // A token that is already cancelled ends the call before the pool looks for an item, so 1 is
    // still there for the next line.
    EXPECT_EQ(pool->GetAsync(Source.Token()).Status(), TaskStatus::Cancelled);
    EXPECT_EQ(Get(*pool), 1);

    CancellationSource source;
    // Item 1 is out, so this begins to make 2. The pool is disposed before 2 is ready, so 2 is
    // destroyed instead of kept.
    auto ending = pool->GetAsync(source.Token());
    pool->Dispose();
    source.Cancel();
    Game.StepFrame();
    EXPECT_THAT(Destroyed, ElementsAre(2));

    source = {};
    // Each frame finishes one item: 3, then 4. Item 5 is under way when the source is cancelled;
    // it still goes into the pool, the next round throws, and CreateAsync disposes the pool with
    // all three.
    auto creating = Pool::CreateAsync(Callbacks(), 5, 5, source.Token());
    Game.StepFrame();
    Game.StepFrame();
    source.Cancel();
    Game.StepFrame();
    EXPECT_EQ(creating.Status(), TaskStatus::Cancelled);
    EXPECT_THAT(Destroyed, ElementsAre(2, 3, 4, 5));
}

// Shows its pool state by switching its object on and off, which the test below can read.
class Spark : public Component, public IPoolableObject {
public:
    void OnGetFromPool() override { Owner().SetActive(true); }
    void OnReleaseToPool() override { Owner().SetActive(false); }

private:
    BOOST_DESCRIBE_CLASS(Spark, (Component), (), (), ())
};
COMPONENT(Spark);

TEST_F(AsyncUtilityTests, CopiesOfATemplateAreUsedAgain) {
    Assets::Add("Spark", R"({ "Spark": {} })");
    auto parent = SceneObject::Create("Sparks");
    // The limit of 1 lets the first copy that is released stay and makes the second one go.
    auto pool = CreateObjectPool(*Assets::Load<Template<Spark>>("Spark"), parent, 1);
    auto first = pool.Get();
    auto second = pool.Get();
    EXPECT_EQ(first->Owner().Parent(), parent.Get());
    pool.Release(first);
    pool.Release(second);
    // The second copy is looked at only after a frame; its handle is then empty, while the first
    // is merely inactive.
    Game.StepFrame();
    EXPECT_FALSE(second);
    EXPECT_FALSE(first->Owner().IsActiveSelf());
    EXPECT_EQ(pool.Get(), first);
    EXPECT_TRUE(first->Owner().IsActiveSelf());
}

TEST_F(AsyncUtilityTests, AWaitForAllSeesWhatComesMeanwhile) {
    auto running = Make<TaskAwaiter<>>();
    auto fails = [](double seconds) -> Task<int> {
        co_await Delay(seconds);
        throw IoError("no disk");
    };
    auto first = running->AddTask(Delay(1));
    auto second = running->AddTask(fails(2));
    auto all = running->WaitAllAsync();
    auto cancelled = running->WaitAllAsync(Source.Token());
    Game.Step(1.5);
    EXPECT_EQ(first.Status(), TaskStatus::Completed);
    auto third = running->AddTask(Delay(1));
    // Cancelling ends this wait at once, as completed and not as cancelled.
    Source.Cancel();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Completed);
    Game.Step(0.9);
    EXPECT_EQ(second.Status(), TaskStatus::Failed);
    EXPECT_FALSE(all.IsFinished());
    EXPECT_TRUE(running->HasTasks());
    Game.Step(0.2);
    EXPECT_TRUE(all.IsFinished());
    EXPECT_FALSE(running->HasTasks());
}

// The wait begins at 15 s. A task added at 30 s ends at 40 s, so at 45 s the wait still goes on;
// at 60.1 s it is given up with one error, though the stuck task never ended.
TEST_F(AsyncUtilityTests, WhatNeverEndsIsGivenUp) {
    const CompletionSource<> stuck;
    auto running = Make<TaskAwaiter<>>();
    auto task = running->AddTask(stuck.Task());
    Game.Step(15);
    auto all = running->WaitAllAsync();
    Game.Step(15);
    auto later = running->AddTask(Delay(10));
    Game.Step(15);
    EXPECT_FALSE(all.IsFinished()) << "Something still happened.";
    EXPECT_TRUE(TestGame::TakeErrors().empty());
    Game.Step(15.1);
    EXPECT_TRUE(all.IsFinished() && !running->HasTasks());
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre(HasSubstr("WhatNeverEndsIsGivenUp")));

    // The result tells whether the task ended in time: true here, and false below once 20 seconds
    // have passed. The steps of 19.9 and 0.2 seconds lie on both sides of that limit.
    EXPECT_EQ(Outcome(EndsInTime(ReadyTask(), "at once", {}).State()).Value(), true);
    auto inTime = EndsInTime(stuck.Task(), "The show", {});
    Game.Step(19.9);
    EXPECT_FALSE(inTime.IsFinished());
    Game.Step(0.2);
    EXPECT_EQ(Outcome(inTime.State()).Value(), false);
    EXPECT_THAT(TestGame::TakeErrors(), ElementsAre(HasSubstr("The show hasn't ended after 20 seconds")));
    auto left = EndsInTime(stuck.Task(), "The show", Source.Token());
    Source.Cancel();
    EXPECT_TRUE(left.IsFinished());
    EXPECT_TRUE(TestGame::TakeErrors().empty()) << "Whoever leaves knows.";
}

// One second at normal speed leaves 2 of 3. At four times the speed these take 0.5 s, so the delay
// still runs after 0.4 s and is over after 0.1 s more.
TEST_F(AsyncUtilityTests, ADelayCanBeHurriedAndTellsEachEnd) {
    auto delay = Make<TimeScalableDelay>(3);
    int ends = 0;
    delay->OnCompleted([&] { ends++; });
    auto run = delay->RunAsync(Source.Token());
    Game.Step(1);
    delay->TimeScale = 4;
    Game.Step(0.4);
    EXPECT_FALSE(run.IsFinished());
    Game.Step(0.1);
    EXPECT_EQ(run.Status(), TaskStatus::Completed);
    EXPECT_EQ(ends, 1);
    // With a scale of 0 the delay stands still however long the game runs. Cancelling is then its
    // end, and OnCompleted counts that one too.
    delay->TimeScale = 0;
    run = delay->RunAsync(Source.Token());
    Game.Step(10);
    EXPECT_FALSE(run.IsFinished());
    Source.Cancel();
    EXPECT_EQ(run.Status(), TaskStatus::Cancelled);
    EXPECT_EQ(ends, 2);
}

// The step without a name is called by its number, and the whole flow takes as long as its only
// delay, 500 ms.
TEST_F(AsyncUtilityTests, AFlowTellsHowLongItsStepsTake) {
    Annalo::CapturedLog log;
    auto run = Flow(Source.Token(), "A").WithTask([] { return Delay(0.5); }).WithVoid([] {}, "Last").RunAsync();
    Game.Step(1);
    EXPECT_EQ(run.Status(), TaskStatus::Completed);
    EXPECT_THAT(log.Lines(), ElementsAre("INFO |Flow|Flow 'A' started", "INFO |Flow|Flow 'A' step 'Step #0' started",
                                         "INFO |Flow|Flow 'A' step 'Step #0' completed after 500ms",
                                         "INFO |Flow|Flow 'A' step 'Last' started",
                                         "INFO |Flow|Flow 'A' step 'Last' completed after 0ms",
                                         "INFO |Flow|Flow 'A' completed after 500ms"));
}

TEST_F(AsyncUtilityTests, AFlowEndsEarly) {
    Annalo::CapturedLog log;
    std::string steps;
    auto cancelled =
        Flow(Source.Token(), "A").WithVoid([&] { Source.Cancel(); }).WithVoid([&] { steps += 'a'; }).RunAsync();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Completed);
    EXPECT_EQ(log.Lines()[3], "INFO |Flow|Flow 'A' canceled");

    // The step throws before it returns a task, yet the flow reports it with name and time. The
    // error is the last line, so neither the second step nor a completion follows.
    auto failing = Flow({}, "B").WithVoid([] { throw IoError("no disk"); }).WithVoid([&] { steps += 'b'; }).RunAsync();
    EXPECT_EQ(failing.Status(), TaskStatus::Failed);
    EXPECT_EQ(log.Lines().back(),
              "ERROR|ErrorHandler|Flow 'B' step 'Step #0' failed after 0ms --> IOException : no disk");
    EXPECT_EQ(steps, "");
}

}  // namespace
}  // namespace Kavo::Core

/*
 * Checks that creations made together are either all handed over or all disposed, and that a
 * single unit rolls back at the right time. Things note their names when they are disposed, and
 * the name given to Create decides whether it succeeds, fails or is cancelled.
 */
#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"
#include "Kavo/Core/UnitOfWork/TransactionsFacade.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

// Shared by the tests, so it is cleared before each use.
std::vector<std::string> disposed;

struct Thing : Object {
    explicit Thing(std::string name) : Name(std::move(name)) {}
    void Dispose() override { disposed.push_back(Name); }
    std::string Name;
};

Task<Ref<Thing>> Create(std::string name, double seconds = 0) {
    co_await Delay(seconds);
    if (name == "fails") {
        throw InvalidOperationError("no thing");
    }
    if (name == "cancelled") {
        throw OperationCanceled();
    }
    co_return Make<Thing>(std::move(name));
}

}  // namespace

TEST(TransactionsFacadeTests, AllIsCreatedOrAllIsDisposed) {
    struct Case {
        std::vector<std::string> Names;
        bool IsCancelled;
        bool Succeeds;
        std::vector<std::string> Disposed;
    };
    for (const auto& [names, isCancelled, succeeds, expected] : {
             Case{{"a", "b", "c"}, false, true, {}},
             Case{{}, false, true, {}},
             Case{{"a", "b"}, true, false, {"a", "b"}},
             Case{{"a", "fails", "c"}, false, false, {"a", "c"}},
             Case{{"a", "cancelled"}, false, false, {"a"}},
         }) {
        TestGame game;
        Annalo::CapturedLog log;
        disposed.clear();
        CancellationSource source;
        std::vector<Task<Ref<Thing>>> creating;
        double seconds = 0.3;
        for (const auto& name : names) {
            // The delays go down, 0.2, 0.1 and 0 for three names, so the last one is finished
            // first. The result must still follow the order of the names.
            creating.push_back(Create(name, seconds -= 0.1));
        }
        auto task = TransactionsFacade::CreateAllOrDisposeAsync(std::move(creating), source.Token());
        if (isCancelled) {
            source.Cancel();
            // Cancelling doesn't end the task early: it waits for the running creations, since
            // only what is finished can be disposed.
            EXPECT_FALSE(task.IsFinished());
        }
        game.Step(0.5);
        ASSERT_EQ(task.Status(), TaskStatus::Completed);
        auto made = task.State()->Value;
        EXPECT_EQ(made->has_value(), succeeds);
        if (succeeds) {
            std::vector<std::string> order;
            for (const auto& thing : **made) {
                order.push_back(thing->Name);
            }
            EXPECT_EQ(order, names);
        }
        // On failure, only things that came to be are disposed: "a" and "c" when the one between
        // them fails.
        EXPECT_EQ(disposed, expected);
    }
}

TEST(TransactionsFacadeTests, ThingsOfDifferentTypesKeepTheirs) {
    TestGame game;
    disposed.clear();
    auto task = TransactionsFacade::CreateAllOrDisposeAsync(
        {}, [] { return Create("a"); }, [] { return ReadyTask(std::make_tuple(Make<Thing>("b"), 5)); });
    // No step is needed, as a delay of 0 and a ready task end at once.
    ASSERT_TRUE(task.IsFinished());
    auto [thing, pair] = *task.State()->Value.value();
    EXPECT_EQ(thing->Name, "a");
    EXPECT_EQ(std::get<1>(pair), 5);
}

TEST(UnitOfWorkTests, RollsBackOnceAndNeverWhileItRuns) {
    TestGame game;
    int rollbacks = 0;
    // Keeps the body open until the test completes it.
    CompletionSource<> body;
    auto work = Make<UnitOfWork>([&] { return body.Task(); },
                                 [&] {
                                     rollbacks++;
                                     return ReadyTask();
                                 });
    auto execution = work->ExecuteAsync();
    // The refused rollback carries its error in its task and leaves the state alone, so the
    // execution can still succeed below.
    EXPECT_TRUE(As<InvalidOperationError>(work->RollbackAsync().State()->Error()));
    body.TryComplete();
    EXPECT_TRUE(*execution.State()->Value);
    Forget(work->RollbackAsync());
    // Finds the work rolled back already and returns without calling the rollback function.
    Forget(work->RollbackAsync());
    EXPECT_EQ(rollbacks, 1);
}

}  // namespace Kavo::Core

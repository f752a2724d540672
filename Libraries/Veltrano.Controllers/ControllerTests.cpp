/*
 * Checks the controller tree through the order of events. The small controllers below write to a
 * shared journal as they start, stop and are disposed, and the tests compare it with the expected
 * sequence. The fixture launches a root in a fresh scope for each test and takes both down
 * afterwards. Waiting flows resume synchronously here, so a test can examine states and tasks
 * right after the call that caused them.
 */
#include "Libraries/Veltrano.Controllers/ControllerBase.h"

#include <gmock/gmock.h>

#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Veltrano::Controllers {

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Shared by the controllers in these tests. The fixture's constructor clears it, so that entries
// from an earlier teardown don't count.
std::vector<std::string> journal;

class Factory : public Object, public IControllerFactory {
public:
    explicit Factory(Ref<Resolver> scope) : _scope(std::move(scope)) {}
    Ref<ControllerBase> Create(const ControllerType& type) override { return type.Make(*_scope.lock()); }

private:
    // Weak, because the scope holds this factory as a scoped service, and a strong reference back
    // would keep both alive. Create() therefore needs a scope that still exists.
    Weak<Resolver> _scope;
};

// Tells a Child how to behave. The Child records what happens to it.
struct Plan {
    std::string Name;
    bool FailsOnStart = false;
    bool FailsOnStop = false;
};

class Child : public ControllerWithArgument<Plan> {
protected:
    void OnStart() override {
        journal.push_back(Args().Name + " starts");
        // Added before the possible failure, so that a child whose start fails still shows its
        // disposal. The name is copied, which leaves the entry independent of the argument.
        AddDisposable(Subscription([name = Args().Name] { journal.push_back(name + " goes"); }));
        if (Args().FailsOnStart) {
            throw InvalidOperationError("no start");
        }
    }
    void OnStop() override {
        journal.push_back(Args().Name + " stops");
        if (Args().FailsOnStop) {
            throw InvalidOperationError("no stop");
        }
    }
};

class Question : public ControllerWithResultBase<std::string, int> {
public:
    // Gives a test access to the child that ExecuteAndWaitResultAsync() makes internally. It
    // doesn't own the object, so a test that needs the child after its end takes a Ref first.
    static inline Question* Last = nullptr;
    using ControllerWithResultBase::Complete;
    using ControllerWithResultBase::Fail;
    using ControllerWithResultBase::LifetimeToken;

protected:
    void OnStart() override {
        Last = this;
        // Covers a result that is there before the parent begins to wait for it.
        if (Args() == "at once") {
            Complete(7);
        }
    }
    void OnStop() override {
        // The base comes first here, and this ends the parent's wait. The parent's flow can
        // therefore go on before "question stops" is written.
        ControllerWithResultBase::OnStop();
        journal.push_back("question stops");
        if (Args() == "fails to stop") {
            throw InvalidOperationError("no stop");
        }
    }
};

// Awaits a Question, or another controller of its own kind that does.
class Asking : public ControllerWithResultBase<int, int> {
protected:
    void OnStart() override {
        AddDisposable(Subscription([this] { journal.push_back(Text::Format("{0} goes", Args())); }));
    }
    void OnStopping() override {
        // OnStopping() runs before the children stop, while the state hasn't changed yet.
        EXPECT_EQ(State(), ControllerState::Running);
        journal.push_back(Text::Format("{0} is stopping", Args()));
    }
    void OnStop() override {
        journal.push_back(Text::Format("{0} stops", Args()));
        ControllerWithResultBase::OnStop();
    }

private:
    Task<> FlowAsync(CancellationToken) override {
        // The argument counts the levels: 2 waits for an Asking with 1, which waits for a
        // Question. Settled() lets the flow go on after a cancellation, to write its entry and try
        // another start.
        auto outcome = Args() == 1 ? co_await Settled(ExecuteAndWaitResultAsync<Question>("later"))
                                   : co_await Settled(ExecuteAndWaitResultAsync<Asking>(Args() - 1));
        journal.push_back(Text::Format("{0} goes on", Args()));
        // While the tree is ending, nothing new can be started in it.
        EXPECT_EQ(ExecuteAndWaitResultAsync<Question>("again").Status(), TaskStatus::Cancelled);
        Complete(outcome.Value());
    }
};

// Subscribes for as long as it runs, and once more when it has stopped already.
class Listening : public ControllerBase {
    void OnStart() override {
        Execute<Child>(Plan{"child"});
        ListenTo("first");
        ListenTo("second");
    }
    void OnStop() override {
        journal.push_back("stops");
        // By now the subscriptions have been disposed, so this one ends within the call.
        ListenTo("late");
    }
    void ListenTo(const std::string& event) {
        UntilStopped(Subscription([event] { journal.push_back(event + " ends"); }));
    }
};

class IDealer {
public:
    virtual ~IDealer() = default;
};
class Dealer : public ControllerWithResultBase<>, public IDealer {
    Task<> FlowAsync(CancellationToken) override {
        journal.push_back("deals");
        return {};
    }
};
// Calls the base's hooks first, then writes its own entries. "welcomes" still comes before
// "deals", because the flow waits for the whole OnStart().
class WelcomeDealer final : public Dealer {
    void OnStart() override {
        Dealer::OnStart();
        journal.push_back("welcomes");
    }
    void OnStop() override {
        Dealer::OnStop();
        journal.push_back("leaves");
    }
};

// Its flow uses an object that has been destroyed.
class Lost : public ControllerWithResultBase<> {
    Task<> FlowAsync(CancellationToken) override { throw DestroyedError("The view is gone."); }
};

// Makes protected members public, so that the tests can act as the code of a parent.
class Root : public RootController {
public:
    using RootController::Execute;
    using RootController::ExecuteAndWaitResultAsync;
    using RootController::LifetimeToken;
};

class ControllerTests : public testing::Test {
protected:
    ControllerTests() {
        journal.clear();
        ContainerBuilder builder;
        builder.Register<Factory>(Lifetime::Scoped).As<IControllerFactory>();
        // Registered under its base class and the interface. A request for Dealer thus yields the
        // scope's own WelcomeDealer rather than a new Dealer.
        builder.Register<WelcomeDealer>(Lifetime::Scoped).As<Dealer, IDealer>();
        _scope = builder.Build();
        root = _scope->Create<Root>();
        root->LaunchTree(app.Token());
    }
    ~ControllerTests() override {
        // The root goes first, since its factory needs the scope. The coroutine count is taken
        // last, when both are gone and no flow should be left waiting.
        root->Dispose();
        root = nullptr;
        _scope->Dispose();
        _scope = nullptr;
        EXPECT_EQ(LiveCoroutines(), 0u);
    }

    // Returns null if the action doesn't throw, so that a test can examine the type and contents
    // of an error afterwards.
    std::exception_ptr ErrorOf(auto&& action) {
        try {
            action();
        } catch (...) {
            return std::current_exception();
        }
        return nullptr;
    }

    CancellationSource app;
    Ref<Root> root;
    Ref<Resolver> _scope;
};

TEST_F(ControllerTests, ATreeStopsChildrenFirstAndThenDisposes) {
    root->Execute<Child>(Plan{"a"});
    root->Execute<Child>(Plan{.Name = "b", .FailsOnStop = true});
    root->Execute<Child>(Plan{"c"});
    auto token = root->LifetimeToken();
    EXPECT_EQ(root->ToString(), "Root");

    // The root's registration on this token disposes the tree within the call, and the errors come
    // out of Cancel(). The failing stop of "b" keeps neither "c" from stopping nor the three from
    // being disposed.
    auto error = ErrorOf([&] { app.Cancel(); });

    EXPECT_THAT(journal, ElementsAre("a starts", "b starts", "c starts", "a stops", "b stops", "c stops", "a goes",
                                     "b goes", "c goes"));
    ASSERT_TRUE(As<AggregateError>(error));
    // The failure of "b" is the single entry: it is wrapped although no other error joined it.
    EXPECT_EQ(As<AggregateError>(error)->Errors().size(), 1u);
    EXPECT_TRUE(token.IsCancelled());
    EXPECT_EQ(root->ToString(), "Root : Disposed");
    EXPECT_TRUE(As<OperationCanceled>(ErrorOf([&] { root->Execute<Child>(Plan{"late"}); })));
}

TEST_F(ControllerTests, AChildThatCannotStartLeavesNothingBehind) {
    // The stop after the failed start succeeds, so the original error arrives unwrapped.
    auto error = ErrorOf([&] { root->Execute<Child>(Plan{.Name = "a", .FailsOnStart = true}); });
    EXPECT_TRUE(As<InvalidOperationError>(error));
    EXPECT_THAT(journal, ElementsAre("a starts", "a stops", "a goes"));

    // Here the stop fails too. The aggregate holds both errors, and "no start" has to be the
    // first.
    error = ErrorOf([&] { root->Execute<Child>(Plan{"b", true, true}); });
    ASSERT_TRUE(As<AggregateError>(error));
    EXPECT_EQ(Describe(As<AggregateError>(error)->Errors().front()), "InvalidOperationException : no start");
}

TEST_F(ControllerTests, ItListensUntilItsChildrenHaveStopped) {
    // Only Stop() is called, so the journal has no "child goes": the child is disposed later, with
    // its parent.
    root->Execute<Listening>()->Stop();
    EXPECT_THAT(journal, ElementsAre("child starts", "child stops", "first ends", "second ends", "stops", "late ends"));
}

TEST_F(ControllerTests, AResultEndsTheChildBeforeItsParentGoesOn) {
    auto atOnce = root->ExecuteAndWaitResultAsync<Question>("at once");
    EXPECT_TRUE(atOnce.IsFinished());
    EXPECT_THAT(journal, ElementsAre("question stops"));

    auto later = root->ExecuteAndWaitResultAsync<Question>("later");
    // Completing the question removes it from the tree. This reference keeps it alive for the
    // checks that follow.
    Ref<Question> question = Self(Question::Last);
    EXPECT_EQ(question->ToString(), "Question : WaitForResultAsync");
    // The parent is waiting for the result already, and a second wait is refused until there is
    // one. After completion, GetResult() succeeds, as the last check shows.
    EXPECT_TRUE(As<InvalidOperationError>(question->GetResult({}).State()->Error()));
    question->Complete(3);
    EXPECT_TRUE(question->LifetimeToken().IsCancelled());
    EXPECT_EQ(question->ToString(), "Question : Disposed");
    // The first outcome counts: a failure after Complete(3) leaves the parent's task completed.
    question->Fail(std::make_exception_ptr(InvalidOperationError("too late")));
    EXPECT_EQ(later.Status(), TaskStatus::Completed);
    EXPECT_EQ(question->GetResult({}).Status(), TaskStatus::Completed);
}

TEST_F(ControllerTests, FailuresAndCancellationsReachTheParentAfterTheStop) {
    auto failing = root->ExecuteAndWaitResultAsync<Question>("fails to stop");
    // The stop fails as well, so the parent gets both errors, with the cause in front.
    Question::Last->Fail(std::make_exception_ptr(ArgumentError("answer", "Wrong")));
    auto* both = As<AggregateError>(failing.State()->Error());
    ASSERT_TRUE(both);
    EXPECT_TRUE(As<ArgumentError>(both->Errors().front()));

    CancellationSource source;
    auto cancelled = root->ExecuteAndWaitResultAsync<Question>("later", source.Token());
    source.Cancel();
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    // Cleared to show that a cancelled token prevents the child from being made at all. OnStart()
    // would set it again.
    Question::Last = nullptr;
    EXPECT_EQ(root->ExecuteAndWaitResultAsync<Question>("later", source.Token()).Status(), TaskStatus::Cancelled);
    EXPECT_EQ(Question::Last, nullptr);
}

TEST_F(ControllerTests, NobodyWaitsForOneThatFailedToStop) {
    class Stuck : public ControllerWithResultBase<> {
        // Leaves out the base's OnStop() and throws. The waiting parent still has to be released,
        // with a cancelled task.
        void OnStop() override { throw InvalidOperationError("stuck"); }
    };
    auto stuck = root->ExecuteAndWaitResultAsync<Stuck>();
    EXPECT_TRUE(As<AggregateError>(ErrorOf([&] { root->Dispose(); })));
    EXPECT_EQ(stuck.Status(), TaskStatus::Cancelled);
}

TEST_F(ControllerTests, EveryLevelOfAStoppedTreeStopsOnceAndInOrder) {
    const Annalo::CapturedLog log;
    auto asking = root->ExecuteAndWaitResultAsync<Asking>(2);
    root->Dispose();
    EXPECT_EQ(asking.Status(), TaskStatus::Cancelled);
    // Traces a tree of three levels. The Question's base ends the wait of 1 before "question
    // stops" is written. An Asking writes its own entry first, so "1 stops" comes before 2
    // resumes. "1 goes" stands before "2 goes on", because the finished child is disposed before
    // its parent's flow continues.
    EXPECT_THAT(journal, ElementsAre("2 is stopping", "1 is stopping", "1 goes on", "question stops", "1 stops",
                                     "1 goes", "2 goes on", "2 stops", "2 goes"));
    // Flows that end because the tree is disposed are no reason for a warning.
    EXPECT_THAT(log.Lines(), IsEmpty());
}

TEST_F(ControllerTests, WhatTheScopeHasIsTakenAndItsFlowBeginsAfterItsStart) {
    auto known = _scope->Resolve<IDealer>();
    EXPECT_EQ(root->Execute<Dealer>(), known);
    EXPECT_THAT(journal, ElementsAre("welcomes", "deals"));

    // A controller that only served as a service was never started, so there is nothing to stop.
    journal.clear();
    // A nested scope has its own scoped dealer. It is still in the state Created when the scope is
    // disposed, so none of its hooks run.
    auto room = _scope->CreateScope([](ContainerBuilder&) {});
    EXPECT_NE(room->Resolve<IDealer>(), known);
    room->Dispose();
    EXPECT_THAT(journal, IsEmpty());
}

TEST_F(ControllerTests, AFailureThatNobodyAwaitsIsLogged) {
    class Slow : public ControllerWithResultBase<> {
    public:
        CompletionSource<> Work;

    private:
        Task<> FlowAsync(CancellationToken) override { return Work.Task(); }
    };
    const Annalo::CapturedLog log;
    // Started with Execute(), so no caller receives the failure, and the log is where it shows up.
    auto alone = root->Execute<Slow>();
    alone->Work.TryFail(std::make_exception_ptr(InvalidOperationError("no work")));
    EXPECT_THAT(log.Lines(), ElementsAre("ERROR|Slow|no work --> InvalidOperationException : no work"));
}

TEST_F(ControllerTests, AFlowThatIsCancelledByNobodyIsWarnedOf) {
    const Annalo::CapturedLog log;
    // The DestroyedError counts as a cancellation, although neither a token nor a stop asked for
    // one. The parent sees a cancelled task, and the warning keeps the message.
    EXPECT_EQ(root->ExecuteAndWaitResultAsync<Lost>().Status(), TaskStatus::Cancelled);
    EXPECT_THAT(log.Lines(), ElementsAre("WARN |Lost|Ended as cancelled, though nobody cancelled it --> "
                                         "OperationCanceledException : The view is gone."));
}

}  // namespace

}  // namespace Veltrano::Controllers

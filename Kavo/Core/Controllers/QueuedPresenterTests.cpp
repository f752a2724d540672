/*
 * Runs the queued presenter on a real processing queue and idle runner, with an idle state that
 * the tests switch by hand. What is asked for waits in the queue until the app is reported idle,
 * and a pass then shows it; `shown` records the order. The last two tests register items of their
 * own in the queue, to see what an error or a cancellation does to a pass.
 */
#include "Kavo/Core/Controllers/QueuedPresenter.h"

#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"

#include "Kavo/Core/Testing/TestIdleState.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

// Stays pending for good, so a pass that reaches it ends with the error.
class Failing final : public Object, public IAsyncProcessable {
public:
    int Priority() const override { return 0; }
    bool HasPending() const override { return true; }
    Task<> ProcessAsync(CancellationToken) override { throw IoError("no disk"); }
};

// Always has more to do, and gives up each time.
class GivingUp final : public Object, public IAsyncProcessable {
public:
    int Priority() const override { return 0; }
    bool HasPending() const override { return true; }
    Task<> ProcessAsync(CancellationToken) override {
        Runs++;
        // Cancels before it throws, so a pass that was given this source's token finds itself
        // cancelled while the item runs.
        OnRun.Cancel();
        throw OperationCanceled();
    }
    int Runs = 0;
    CancellationSource OnRun;
};

class QueuedPresenterTests : public testing::Test {
protected:
    QueuedPresenterTests() { runner->Initialize(); }

    // Shows a presentation for half a second, in which the app is not idle.
    Task<int> Show(int number, int priority, CancellationToken token = {}) {
        return FromAny<int>(
            presenter->RunWhenIdleAsync(priority, std::move(token), [this, number](CancellationToken showing) {
                // The state comes in as parameters, which live in the coroutine's frame. Captures
                // would be gone with the lambda object by the time the delay ends.
                return ToAny([](QueuedPresenterTests* self, int shown, CancellationToken cancelling) -> Task<int> {
                    self->shown.push_back(shown);
                    self->idle->SetIdle(false);
                    // Settled keeps a cancellation from throwing here, so the app becomes idle
                    // again before Rethrow passes it on.
                    auto wait = co_await Settled(Delay(0.5, cancelling));
                    self->idle->SetIdle(true);
                    wait.Rethrow();
                    // A negative number fails after it was shown, so it is still found in `shown`.
                    if (shown < 0) {
                        throw IoError("no picture");
                    }
                    co_return shown * 10;
                }(this, number, showing));
            }));
    }

    // Members are made in this order, and the later ones take the earlier ones as arguments.
    TestGame game;
    Ref<TestIdleState> idle = Make<TestIdleState>();
    Ref<AsyncProcessingQueue> queue = Make<AsyncProcessingQueue>();
    Ref<IdleQueueRunner> runner = Make<IdleQueueRunner>(idle, queue);
    Ref<QueuedPresenter> presenter = Make<QueuedPresenter>(queue, runner, idle);
    std::vector<int> shown;
};

}  // namespace

TEST_F(QueuedPresenterTests, WhatWaitsIsShownByPriorityOnceTheAppIsIdle) {
    auto second = Show(2, PresentationPriority::Normal);
    auto third = Show(3, PresentationPriority::Normal);
    auto failing = Show(-1, PresentationPriority::High);
    CancellationSource source;
    auto given = Show(5, PresentationPriority::High, source.Token());
    source.Cancel();
    EXPECT_EQ(given.Status(), TaskStatus::Cancelled);
    game.Step(1);
    EXPECT_TRUE(shown.empty());

    idle->SetIdle(true);
    // Three presentations of half a second take 1.5 seconds, so two seconds are enough for all of
    // them.
    game.Step(2);
    // The high priority puts -1 first although it was asked for after 2 and 3, which keep their
    // order. Number 5 was cancelled while it waited.
    EXPECT_THAT(shown, ElementsAre(-1, 2, 3));
    EXPECT_EQ(Describe(failing.State()->Error()), "IOException : no picture");
    EXPECT_EQ(second.State()->Value, 20);
    EXPECT_EQ(third.State()->Value, 30);

    auto atOnce = Show(4, PresentationPriority::Low, source.Token());
    EXPECT_EQ(atOnce.Status(), TaskStatus::Cancelled);
    // The app is idle and nothing else waits, so this one is shown within the call.
    atOnce = Show(4, PresentationPriority::Low);
    EXPECT_EQ(shown.back(), 4);
    game.Step(1);
}

TEST_F(QueuedPresenterTests, OnAPageOnlyThatIsShownWhichMayCoverIt) {
    const auto ask = [this](int number, bool mayCoverPage) {
        return presenter->RunWhenIdleAsync(
            PresentationPriority::Normal, {},
            [this, number](CancellationToken) {
                // Leaves the idle state alone and is done at once, so nothing but the page can
                // hold the other one back.
                shown.push_back(number);
                return ReadyTask(AnyResult());
            },
            mayCoverPage);
    };
    idle->HasPage = true;
    const auto patient = ask(1, false);
    const auto urgent = ask(2, true);
    idle->SetIdle(true);
    EXPECT_THAT(shown, ElementsAre(2));
    idle->HasPage = false;
    // Number 1 is still waiting, and reporting idle again gets it shown now that the page is gone.
    idle->SetIdle(true);
    EXPECT_THAT(shown, ElementsAre(2, 1));
}

TEST_F(QueuedPresenterTests, AFailureEndsAPassAndTheNextOneStartsAnew) {
    Annalo::CapturedLog log;
    queue->Register(Make<Failing>());
    idle->SetIdle(true);
    EXPECT_THAT(log.Lines(), ElementsAre("ERROR|IdleQueueRunner|no disk --> IOException : no disk"));
    auto first = Show(1, PresentationPriority::Normal);
    EXPECT_THAT(shown, ElementsAre(1));
    // The presentation is halfway through its delay here. It still finishes with its result, 1 *
    // 10.
    runner->Dispose();
    game.Step(1);
    EXPECT_EQ(first.State()->Value, 10);
    EXPECT_EQ(log.Lines().size(), 1u);  // the disposed runner has ended its pass before the failing item
    // A new pass would reach the failing item and log a second line.
    idle->SetIdle(true);
    EXPECT_EQ(log.Lines().size(), 1u);
}

TEST_F(QueuedPresenterTests, WhoGivesUpEndsNoPassButACancelledOneEnds) {
    std::vector items{Make<GivingUp>(), Make<GivingUp>()};
    for (const auto& item : items) {
        queue->Register(item);
    }
    EXPECT_EQ(queue->ProcessAsync({}).Status(), TaskStatus::Completed);
    // Both items still say that they have more to do, yet the pass has run them just once.
    EXPECT_EQ(items[0]->Runs + items[1]->Runs, 2);

    // The first pass cancelled the old source, and with its token the next pass would be cancelled
    // from the start.
    items[0]->OnRun = {};
    EXPECT_EQ(queue->ProcessAsync(items[0]->OnRun.Token()).Status(), TaskStatus::Cancelled);
    EXPECT_EQ(items[0]->Runs, 2);
    EXPECT_EQ(items[1]->Runs, 1);
}

}  // namespace Kavo::Core

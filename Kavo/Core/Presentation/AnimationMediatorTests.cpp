/*
 * Checks who receives a request and when its task ends, with two widgets that take 0.1 and 0.5
 * seconds and write their starts and ends into one journal.
 */
#include "Kavo/Core/Presentation/AnimationMediator.h"

#include <gmock/gmock.h>

#include "Engine/Testing/TestGame.h"

namespace Kavo::Core {

using testing::ElementsAre;

namespace {

struct Flight {
    int Coins;
};
// Has a type id of its own, so handlers of Flight don't get it, although it derives from Flight.
struct LongFlight : Flight {};

class Widget final : public Object {
public:
    Widget(double seconds, std::vector<std::string>& journal) : _seconds(seconds), _journal(journal) {}
    Task<> FlyAsync(Flight flight, CancellationToken token) {
        _journal.push_back(Text::Format("{0} starts", flight.Coins));
        co_await Delay(_seconds, token);
        _journal.push_back(Text::Format("{0} ends", flight.Coins));
        if (flight.Coins < 0) {
            throw InvalidOperationError("no coins");
        }
    }

private:
    double _seconds;
    std::vector<std::string>& _journal;
};

}  // namespace

TEST(AnimationMediatorTests, ARequestGoesToAllWhoPlayItsType) {
    TestGame game;
    std::vector<std::string> journal;
    auto mediator = Make<AnimationMediator>();
    // Nobody has been added yet, so the task is complete at once.
    EXPECT_EQ(mediator->AnimateAsync(Flight{1}).Status(), TaskStatus::Completed);

    auto fast = Make<Widget>(0.1, journal);
    auto slow = Make<Widget>(0.5, journal);
    auto fastHandler = mediator->AddHandler(fast.get(), &Widget::FlyAsync);
    auto slowHandler = mediator->AddHandler(slow.get(), &Widget::FlyAsync);
    auto flight = mediator->AnimateAsync(Flight{2});
    // Both have started before time moves at all.
    EXPECT_THAT(journal, ElementsAre("2 starts", "2 starts"));
    EXPECT_TRUE(mediator->AnimateAsync(LongFlight{{3}}).IsFinished());
    // At 0.3 seconds only the fast widget is done; at 0.6 the slow one is too.
    game.Step(0.3);
    EXPECT_FALSE(flight.IsFinished());
    game.Step(0.3);
    EXPECT_EQ(flight.Status(), TaskStatus::Completed);

    auto failing = mediator->AnimateAsync(Flight{-1});
    game.Step(0.2);
    // The fast widget throws after 0.1 seconds, and the request fails without waiting for the slow
    // one.
    EXPECT_EQ(failing.Status(), TaskStatus::Failed);
    // Lets the slow widget finish as well.
    game.Step(0.5);

    slowHandler.Reset();
    // The fast handler is still subscribed, but its widget is gone, so it returns a finished task.
    fast = nullptr;
    EXPECT_TRUE(mediator->AnimateAsync(Flight{4}).IsFinished());
}

}  // namespace Kavo::Core

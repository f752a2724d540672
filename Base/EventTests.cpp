/*
 * Tests events, the bus and reactive values, mostly by the order in which listeners write into one
 * shared log. The cases change the list, the event or the listeners in the middle of a raise,
 * because that is where the snapshot of the handlers matters. Waiting tasks are checked right
 * after the raise that should end them, without a loop to run them. After each test the fixture
 * checks that no coroutine is left.
 */
#include "Base/Event.h"

#include <gmock/gmock.h>

#include <thread>

#include "Base/EventBus.h"
#include "Base/Reactive.h"

namespace Base {

using testing::ElementsAre;

using Log = std::vector<std::string>;

// Writes its name, and the value if there is one, into a log shared by several listeners, so that
// one list shows the order across them.
class Listener : public Object {
public:
    Listener(std::string name, Ref<Log> log) : _name(std::move(name)), _log(std::move(log)) {}
    void On(int value) { _log->push_back(_name + std::to_string(value)); }
    void OnNothing() { _log->push_back(_name); }

private:
    std::string _name;
    Ref<Log> _log;
};

class EventTests : public testing::Test {
protected:
    // Runs after the locals of the test body are gone, so a wait that still hangs at this point
    // shows up as a live coroutine.
    ~EventTests() override { EXPECT_EQ(LiveCoroutines(), 0); }

    // Has to stay above the listeners, which copy this reference while the fixture is being built.
    Ref<Log> _log = std::make_shared<Log>();
    Ref<Listener> _a = Make<Listener>("a", _log);
    Ref<Listener> _b = Make<Listener>("b", _log);
    Event<int> _event;
};

TEST_F(EventTests, HandlersRunInOrderOfSubscribingUntilTheyEnd) {
    auto first = _event.Subscribe(_b.get(), &Listener::On);
    auto second = _event.Subscribe(_a.get(), &Listener::On);
    // The same object may subscribe more than once. Each subscription is an entry of its own, and
    // this one turns 1 into "a2".
    auto twice = _event.Subscribe(_a.get(), [](Listener* self, int value) { self->On(value + 1); });
    _event.Raise(1);
    EXPECT_THAT(*_log, ElementsAre("b1", "a1", "a2"));

    _log->clear();
    first.Reset();
    second = _event.Subscribe(_b.get(), &Listener::On);  // replaces the one before
    // `twice` is still subscribed, but its handler no longer finds the object and does nothing.
    _a = nullptr;                                        // held weakly
    _event.Raise(5);
    EXPECT_THAT(*_log, ElementsAre("b5"));
}

TEST_F(EventTests, ARaiseGoesOverTheListAsItWas) {
    Subscription last;
    Subscription added;
    auto changing = _event.Subscribe([&](int) {
        // The raise holds its snapshot, so this removal works on a copy of the list and the loop
        // goes on undisturbed.
        last.Reset();
        added = _event.Subscribe(_a.get(), &Listener::On);
    });
    last = _event.Subscribe(_b.get(), &Listener::On);
    _event.Raise(1);
    EXPECT_THAT(*_log, ElementsAre("b1"));  // ended during the raise, still called; added during it, not yet
    // Without this, the next raise would run the lambda again and replace `added` with a newer
    // subscription.
    changing.Reset();
    _event.Raise(2);
    EXPECT_THAT(*_log, ElementsAre("b1", "a2"));
}

// Mostly for the thread sanitizer.
TEST_F(EventTests, OtherThreadsMaySubscribeDuringARaise) {
    std::atomic<bool> hasEnded = false;
    std::thread subscribing([&] {
        for (int i = 0; i < 1000; i++) {
            auto first = _event.Subscribe([](int) {});
            auto second = _event.Subscribe([](int) {});
            first.Reset();
        }
        hasEnded = true;
    });
    while (!hasEnded) {
        _event.Raise(1);
    }
    subscribing.join();
    // `first` is reset by hand and `second` ends with its scope in each round, so nothing may
    // remain after the join.
    EXPECT_FALSE(_event.HasHandlers());
}

// The snapshot keeps the handlers alive, and the call holds a reference to the listener, so `self`
// stays valid after both resets. The subscriptions outlive the event; ending them finds the list
// gone and does nothing.
TEST_F(EventTests, AHandlerMayDestroyTheEventAndItsOwnObject) {
    struct Owner {
        Event<int> Changed;
    };
    auto owner = std::make_unique<Owner>();
    auto first = owner->Changed.Subscribe(_a.get(), [&](Listener* self, int value) {
        owner = nullptr;
        _a = nullptr;
        self->On(value);
    });
    auto second = owner->Changed.Subscribe(_b.get(), &Listener::On);
    owner->Changed.Raise(3);
    EXPECT_THAT(*_log, ElementsAre("a3", "b3"));
}

TEST_F(EventTests, TheFirstErrorLeavesTheRaise) {
    auto failing = _event.Subscribe([](int) { throw IoError("full"); });
    auto later = _event.Subscribe(_b.get(), &Listener::On);
    EXPECT_THROW(_event.Raise(1), IoError);
    EXPECT_TRUE(_log->empty());

    int errors = 0;
    // The failing handler is counted and the one after it still runs, which makes the one entry in
    // the log.
    _event.RaiseToAll([&] { errors++; }, 1);
    EXPECT_EQ(errors, 1);
    EXPECT_EQ(_log->size(), 1u);
}

TEST_F(EventTests, WaitForNextEndsWithTheFirstThatFits) {
    CancellationSource source;
    auto big = WaitForNext(_event, [](int value) { return value > 1; });
    auto failing = WaitForNext(_event, [](int) -> bool { throw IoError("no"); });
    auto cancelled = WaitForNext(_event, nullptr, source.Token());
    // Comes before the raise, because a wait without a condition would otherwise complete with 1.
    source.Cancel();
    _event.Raise(1);
    EXPECT_FALSE(big.IsFinished());
    EXPECT_EQ(failing.Status(), TaskStatus::Failed);
    EXPECT_EQ(cancelled.Status(), TaskStatus::Cancelled);
    _event.Raise(2);
    _event.Raise(3);
    // 1 doesn't fit, 2 completes the wait, and 3 comes too late to change the value.
    EXPECT_EQ(big.State()->Value, 2);
    // The waits that fitted, failed or were cancelled have each given up their subscription.
    EXPECT_FALSE(_event.HasHandlers());

    Event<> plain;
    EXPECT_TRUE(WaitForNext(plain, [] { return true; }).IsFinished());
}

struct Daubed {
    int Cell = 0;
    bool operator==(const Daubed&) const = default;
};
struct DaubedTwice : Daubed {};

class DaubListener : public Object {
public:
    void On(const Daubed& event) { Cells.push_back(event.Cell); }
    std::vector<int> Cells;
};

TEST_F(EventTests, TheBusGoesByTheStaticType) {
    auto bus = Make<EventBus>();
    auto listener = Make<DaubListener>();
    auto subscription = bus->Subscribe<Daubed>(listener.get(), &DaubListener::On);
    bus->Publish(Daubed{1});
    // The key is DaubedTwice here, so the listener for Daubed hears nothing.
    bus->Publish(DaubedTwice{{2}});
    EXPECT_THAT(listener->Cells, ElementsAre(1));

    auto next = WaitForNext<Daubed>(*bus, [](const Daubed& event) { return event.Cell == 4; });
    // Naming the type makes Daubed the key. The listener gets 3, while the wait goes on for 4.
    bus->Publish<Daubed>(DaubedTwice{{3}});
    EXPECT_FALSE(next.IsFinished());
    bus->Publish(Daubed{4});
    EXPECT_EQ(next.State()->Value, Daubed{4});

    // Clears the bus in the middle of delivering 5. The snapshot still reaches the listener
    // through both of its subscriptions, hence 5 twice, and 6 finds no handlers.
    auto again = bus->Subscribe<Daubed>([&](const Daubed&) { bus->Clear(); });
    auto last = bus->Subscribe<Daubed>(listener.get(), &DaubListener::On);
    bus->Publish(Daubed{5});
    bus->Publish(Daubed{6});
    EXPECT_THAT(listener->Cells, ElementsAre(1, 3, 4, 5, 5));
}

// Setting 1 over 1 still raises. Setting 12 makes the first handler set 10, and that inner raise
// reaches the listener before the outer one goes on with 12. The log therefore ends with "a12",
// though the value is 10.
TEST_F(EventTests, APropertyTellsEveryAssignment) {
    ReactiveProperty<int> property(1);
    auto correcting = property.Changed().Subscribe([&](int value) {
        if (value > 10) {
            property.SetValue(10);
        }
    });
    auto following = property.Changed().Subscribe(_a.get(), &Listener::On);
    property.SetValue(1);
    property.SetValue(12);
    EXPECT_THAT(*_log, ElementsAre("a1", "a10", "a12"));  // each raise carries its own value
    EXPECT_EQ(property.Value(), 10);
}

// A model that isn't initialized calls nobody on subscribing. After Init() a new follower is
// called at once, and after Clear() no longer.
TEST_F(EventTests, WhoFollowsAModelLateIsCalledAtOnce) {
    class Model : public ReactiveModel {
    public:
        void Init() {
            SetInitialized();
            ModelChanged();
        }
        void Clear() { SetInitialized(false); }
    };
    auto model = Make<Model>();
    auto early = model->Changed().Subscribe(_a.get(), &Listener::OnNothing);
    EXPECT_TRUE(_log->empty());
    model->Init();
    auto late = model->Changed().Subscribe(_b.get(), &Listener::OnNothing);
    EXPECT_THAT(*_log, ElementsAre("a", "b"));
    model->Clear();
    auto tooLate = model->Changed().Subscribe(_b.get(), &Listener::OnNothing);
    EXPECT_THAT(*_log, ElementsAre("a", "b"));
}

}  // namespace Base

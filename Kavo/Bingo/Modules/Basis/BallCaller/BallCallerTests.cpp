/*
 * Runs the ball caller in a test room and checks what the player sees and what listeners hear. The
 * fixture collects the room data, starts the controller and loads a round before a test begins.
 * Tests then publish room events and step the game, reading the view through Shown and the calls
 * from _calls.
 */
#include <gmock/gmock.h>

#include "Engine/Assets/Template.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerModule.h"
#include "Kavo/Bingo/Modules/Basis/BallCaller/BallCallerView.h"
#include "Kavo/Bingo/Modules/Core/Room/Views/RoomLayoutView.h"
#include "Kavo/Bingo/Testing/TestPauses.h"
#include "Kavo/Bingo/Testing/TestRoomScope.h"

namespace Kavo::Bingo::BallCaller {

using testing::ElementsAre;
using testing::IsSupersetOf;
using testing::SizeIs;

namespace {

// The services read the same clock, so a start time made from it gives them the intended delay.
float Now() {
    return static_cast<float>(FrameClockOfProcess().Scaled());
}

// A room that calls five balls, one every three seconds.
class BallCallerTests : public testing::Test {
protected:
    BallCallerTests() {
        // Comes before the controller runs, because the start of a round reads the interval from
        // this model.
        _room.Resolve<BallCallerInfoProvider>()->Collect({.Balls = Features::RoomProgression::BallsDataModel{3000}},
                                                         {});
        _room.Layout->Top = Instantiate(Assets::Load<Template<Room::RoomLayoutView>>(
                                            "BingoRoom/Prefabs/Common/Layout/BingoRoomLayoutView.prefab"),
                                        &_room.Layout->Place->Owner())
                                ->TopPanel();
        _room.Root->Execute<BallCallerModuleController>();
        Round::StartRoundDataModel round;
        round.Balls.Sequence = {7, 20, 33, 50, 61};
        // The round data has to be there before StartRound, which makes the controller read the
        // sequence from it.
        _room.Bus->Publish(Room::RoundDataLoadedEvent{std::make_shared<const Round::StartRoundDataModel>(round)});
        // Gives the widget time to appear, so that the view can be found.
        _room.Game.Step(0.2);
        _view = _room.Layout->Place->Owner().FindInChildren<BallCallerView>();
    }
    // A positive argument dates the start back: with 7.5, the balls due at 0, 3 and 6 seconds are
    // already late.
    void StartRound(float secondsAgo = 0) { _room.Bus->Publish(Room::RoundStartedEvent{Now() - secondsAgo}); }
    // Returns letter and number of the ball that lies in its place; empty when there is none.
    std::string Shown() {
        const auto ball = _view->Owner().Find("_ball");
        // The place of the ball is at height 0. A ball more than one unit away still falls or has
        // left, and counts as not shown.
        if (std::abs(ball->OwnTransform().AnchoredPosition().Y) > 1) {
            return "";
        }
        return ball->Find("Letter")->Get<Label>()->Text + ball->Find("Number")->Get<Label>()->Text;
    }

    // Declared before _room, whose registration lambda uses it.
    const Ref<Round::TestPauses> _pauses = Make<Round::TestPauses>();
    TestRoomScope _room{[this](ContainerBuilder& builder) {
        builder.RegisterInstance(_pauses).As<Round::IApplicationPauseTracker>();
        builder.RegisterInstance(FrameLoop::Current().Clock()).As<IClock>();
        builder.Register<Round::RoundDataService>(Lifetime::Scoped).As<Round::IRoundDataService>();
        // Creates the data service with the scope, so that it exists when the constructor
        // publishes the round data.
        builder.OnBuilt([](Resolver& scope) { (void)scope.Resolve<Round::IRoundDataService>(); });
        Make<BallCallerModule>()->Load(builder);
        BallCallerModule::LoadAtBootstrap(builder);
    }};
    Handle<BallCallerView> _view;
    std::vector<std::string> _calls;  // each with the seconds that it came late
    // Declared after _room and _calls, so it is set up after them and ends before they are
    // destroyed.
    const Subscription _called = _room.Bus->Subscribe<Room::BallCalledEvent>([this](const auto& event) {
        _calls.push_back(Text::Format("{0}+{1}", event.BallNumber, Text::AtMost(event.ElapsedSinceCallSeconds, 1)));
    });
};

}  // namespace

TEST_F(BallCallerTests, EachBallLeavesBeforeTheNextOneAndTheLastStays) {
    StartRound();
    std::vector<std::string> shown;
    // Covers 17 seconds. The fifth ball comes at 12, which leaves 5 seconds to show that it stays.
    for (int i = 0; i < 34; i++) {
        _room.Game.Step(0.5);
        if (shown.empty() || shown.back() != Shown()) {
            shown.push_back(Shown());
        }
    }
    EXPECT_THAT(shown, ElementsAre("B7", "", "I20", "", "N33", "", "G50", "", "O61"));
    EXPECT_THAT(_room.Sounds->Played, IsSupersetOf({"Ball7", "Ball20", "Ball33", "Ball50", "Ball61"}));
}

TEST_F(BallCallerTests, ABallThatFallsWhenTheRoundEndsReachesItsPlace) {
    StartRound();
    // The second ball was called at 3 seconds and is still on its way.
    _room.Game.Step(3.1);
    EXPECT_EQ(Shown(), "");
    _room.Bus->Publish(Room::RoundEndedEvent{});
    _room.Game.Step(0.5);
    EXPECT_EQ(Shown(), "I20");
}

// Missed balls come one by one if there is time for that.
TEST_F(BallCallerTests, MissedBallsAreCaughtUp) {
    _room.Resolve<IBallBuffer>()->SetCatchUpInterval(1);
    StartRound();
    _room.Game.Step(1);
    // The round now stands at 6 seconds, with ball 20 due at 3 and ball 33 at 6. At one ball a
    // second they come at 7 and 8, so 4 and 2 seconds late. Balls 50 and 61 are on time at 9 and
    // 12.
    _pauses->Pause(5);
    EXPECT_EQ(Shown(), "B7");
    _room.Game.Step(1.5);
    EXPECT_EQ(Shown(), "I20");
    _room.Game.Step(5);
    EXPECT_THAT(_calls, ElementsAre("7+0", "20+4", "33+2", "50+0", "61+0"));
}

TEST_F(BallCallerTests, WhoComesLateSeesTheCurrentBall) {
    StartRound(7.5f);
    // No step is needed, as the missed balls are called inside Start. The view goes straight to
    // the last of them.
    EXPECT_THAT(_calls, ElementsAre("7+7.5", "20+4.5", "33+1.5"));
    EXPECT_EQ(Shown(), "N33");
}

TEST_F(BallCallerTests, AListenerThatFailsCostsNoBall) {
    const auto failing = _room.Bus->Subscribe<Room::BallCalledEvent>(
        [](const auto&) { throw InvalidOperationError("Its picture is gone."); });
    std::vector<int> heard;
    const auto listener =
        _room.Bus->Subscribe<Room::BallCalledEvent>([&](const auto& event) { heard.push_back(event.BallNumber); });
    StartRound();
    _room.Game.Step(4);
    EXPECT_THAT(heard, ElementsAre(7, 20));
    // One error for each of the two balls, called at 0 and 3 seconds.
    EXPECT_THAT(TestGame::TakeErrors(), SizeIs(2));
}

TEST_F(BallCallerTests, TheLastSecondsForDaubsAreCounted) {
    StartRound();
    _room.Game.Step(1);
    _room.Bus->Publish(Room::RoundEndGracePeriodStartedEvent{2.5f});
    std::string counted;
    for (int i = 0; i < 6; i++) {
        _room.Game.Step(0.5);
        counted += _view->Owner().Find("_gracePeriodCountdown")->Get<Label>()->Text;
    }
    // The steps leave 2, 1.5, 1, 0.5, 0 and 0 seconds, and a second that has begun counts as a
    // whole one.
    EXPECT_EQ(counted, "221100");
    EXPECT_EQ(Shown(), "");
    // Four seconds have passed, but the ball due at 3 did not come, because the grace period stops
    // the calls.
    EXPECT_THAT(_calls, SizeIs(1));
}

}  // namespace Kavo::Bingo::BallCaller

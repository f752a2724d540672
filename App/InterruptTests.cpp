#include <gmock/gmock.h>

#include "App/Testing/TestApp.h"
#include "Engine/Testing/BreakIn.h"

namespace App {

// Errors that nobody captures fail these tests, and so does what is left behind.
class InterruptTests : public testing::Test {
protected:
    InterruptTests() { _app.Game.Step(2); }
    ~InterruptTests() override { EXPECT_TRUE(_app.IsInLobby()); }

    TestApp _app;
};

TEST_F(InterruptTests, TheAppRestartsInAnyFrameOfItsStart) {
    BreakIn::AtEachFrame([&](BreakIn& breakIn) {
        _app.Restart();
        breakIn.With(_app.Game, [&] { _app.TryRestart(); });
        _app.Game.Step(0.5);
        if (breakIn.Happened()) {
            _app.Game.Step(0.1);
        }
    });
    _app.Game.Step(2);
}

// The terms and the offer to restore an account come on top of each other.
TEST(InterruptFirstStartTests, TheAppRestartsInAnyFrameOfItsQuestions) {
    TestApp app(TestPlayer::Unasked, "anna");
    app.Game.Step(2);
    BreakIn::AtEachFrame([&](BreakIn& breakIn) {
        app.Restart();
        breakIn.With(app.Game, [&] { app.TryRestart(); });
        app.Game.Step(0.7);
        if (breakIn.Happened()) {
            app.Game.Step(0.1);
        }
    });
    app.Game.Step(2);
    app.Game.Tap("_acceptButton");
    app.Game.Step(2);
    app.Game.Tap("_restoreButton");
    app.Game.Step(4);
    EXPECT_TRUE(app.IsInLobby());
}

// The restarts reach from the popup before a round to the first called numbers.
TEST_F(InterruptTests, TheAppRestartsInAnyMomentOfTheWayIntoARound) {
    for (double moment = 0; moment < 9; moment += 1.1) {
        const testing::ScopedTrace trace(__FILE__, __LINE__, "Restarted after " + std::to_string(moment) + " s");
        _app.StartRound();
        _app.Game.Step(moment);
        _app.Restart();
        _app.Game.Step(2);
        ASSERT_TRUE(_app.IsInLobby());
    }
}

}  // namespace App

/*
 * Plays a new player's first round while the old progress is still on its way from the server,
 * then checks that room and coins are right. Both waits use conditions that also act: each check
 * taps what stands in the way.
 */
#include <gmock/gmock.h>

#include "App/Testing/PlayerFixture.h"
#include "Engine/Host/Window.h"
#include "Kavo/Core/Utility/AppStorage.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Libraries/Annalo/Testing/CapturedLog.h"

namespace App {

class LateProgressTests : public PlayerFixture {
protected:
    // Looks again after a second, as the element may have gone by then.
    void TapIfShown(const std::string& path) {
        if (IsShown(path)) {
            _game.Step(1);
            if (IsShown(path)) {
                _game.Tap(path);
            }
        }
    }
};

// The device has lost the player's progress, and the server is silent for longer than the start waits. So he begins as
// a new player does, until the progress arrives.
TEST_F(LateProgressTests, ComesInTheMidstOfARoundAndCountsWithWhatThatBrings) {
    SetRoom(4);
    EXPECT_TRUE(RunCommand(*_app.Commands, "setCredits", R"({"Sku":"Coins","Amount":50000})"));
    // The pause gives the app the occasion to hand over its progress, which has to be with the
    // server before the wipe.
    Window::Current().Pause();
    _game.Step(1);
    Window::Current().Resume();

    const Annalo::CapturedLog log;
    _app.Backend.Server->Fail({.calls = 1000, .seconds = -1});
    AppStorage::RequestUserDataWipe();
    _app.Restart();
    const auto welcome = "kavo-ui-popup-welcome/_prompt/_continueButton";
    const auto isWelcome = [&] {
        TapIfShown("_acceptButton");
        return IsShown(welcome);
    };
    ASSERT_TRUE(StepUntil(isWelcome, 60));
    _app.Backend.Server->ForgetFailures();
    _app.Backend.Server->BreakSilence();

    std::set<std::string> called;
    const auto isHome = [&] {
        for (const auto* path : {welcome, "_clickPrompt/_continueButton", "Video/_skipButton"}) {
            TapIfShown(path);
        }
        if (IsShown("RoomTargetTutorialTooltip/Body")) {
            _game.Step(1);
            _game.TapPicture(200, 1800);
        }
        // True once for each new number. All cells called so far are then tapped, so one missed
        // earlier gets another chance.
        if (called.insert(CalledNumber()).second) {
            _game.Step(1);
            for (const auto& cell : TappableCells()) {
                if (called.contains(cell->NumberText()->Text)) {
                    _game.Tap(cell);
                }
            }
        }
        return IsInLobby();
    };
    ASSERT_TRUE(StepUntil(isHome, 120));
    _game.Step(5);
    EXPECT_EQ(_app.Resolve<Features::Room::IRoomProgressService>()->CurrentRoomNumber(), 4);
    // More than the old sum: what the round brought has to come on top of it.
    EXPECT_GT(Coins(), 50000);
}

}  // namespace App

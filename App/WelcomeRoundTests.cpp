/*
 * Leads a player without stored progress through the first start. Both tests step frames until the
 * terms can be accepted, and tap. From there one goes on through the round, its summary and the
 * film to the lobby, while the other cuts the start short again and again by restarting the app,
 * and then checks the balance.
 */
#include <gmock/gmock.h>

#include "App/Testing/PlayerFixture.h"
#include "Engine/Audio/AudioSource.h"
#include "Kavo/Features/Room/IRoomProgressService.h"
#include "Kavo/Features/SkuSystem/IBalanceService.h"

namespace App {

// A new player's first minutes, by taps.
class WelcomeRoundTests : public PlayerFixture {
protected:
    // Stores neither accepted terms nor finished rooms before the start, so the terms and the
    // first room's round come up.
    WelcomeRoundTests() : PlayerFixture(TestPlayer::New) {}

    bool WaitFor(const std::string& path, double seconds = 20) {
        return StepUntil([&] { return IsShown(path); }, seconds);
    }
    // Searches all cards, so a number that stands on two of them gives two cells.
    std::vector<Handle<CardCellView>> CellsWith(const std::string& number) const {
        auto cells = All<CardCellView>();
        std::erase_if(cells, [&](const auto& cell) { return cell->NumberText()->Text != number; });
        return cells;
    }
};

TEST_F(WelcomeRoundTests, ANewPlayerPlaysFromTheFirstStartIntoTheLobby) {
    ASSERT_TRUE(WaitFor("_acceptButton"));
    _game.Tap("_acceptButton");
    ASSERT_TRUE(WaitFor("kavo-ui-popup-welcome/_prompt/_continueButton"));
    _game.Step(1);
    _game.Tap("kavo-ui-popup-welcome/_prompt/_continueButton");
    ASSERT_TRUE(WaitFor("RoomTargetTutorialTooltip/Body"));
    _game.Step(1);
    EXPECT_TRUE(CalledNumber().empty()) << "The round waits until he has read it.";
    _game.TapPicture(200, 1800);

    std::string daubed;
    for (int ball = 0; ball < 8; ball++) {
        // A ball counts as new once the label differs from the number daubed last.
        ASSERT_TRUE(StepUntil([&] { return CalledNumber() != daubed; }, 10)) << ball;
        daubed = CalledNumber();
        // Only the fourth ball is left waiting for ten seconds, long enough for the finger to
        // appear; the others are daubed after one.
        _game.Step(ball == 3 ? 10 : 1);
        EXPECT_EQ(IsShown("FingerPointer"), ball == 3) << "It helps who does nothing.";
        const auto cells = CellsWith(daubed);
        ASSERT_EQ(cells.size(), 1u);
        _game.Tap(cells[0]);
    }
    ASSERT_TRUE(WaitFor("_clickPrompt"));
    EXPECT_TRUE(_app.Resolve<Features::Ftue::IFtueProgressService>()->IsStepCompleted("round_ftue_welcome_completed"));
    // The prompt can come more than once. The second after each tap lets it go away, or the loop
    // would take the old one for the next.
    while (IsShown("_clickPrompt")) {
        _game.Step(1.5);
        _game.Tap("_clickPrompt/_continueButton");
        _game.Step(1);
    }
    ASSERT_TRUE(WaitFor("Video/_skipButton"));
    _game.Step(1);
    _game.Tap("Video/_skipButton");
    ASSERT_TRUE(StepUntil([&] { return _app.IsInLobby(); }, 10));
    _game.Step(5);
    EXPECT_EQ(_app.Resolve<Features::Room::IRoomProgressService>()->CurrentRoomNumber(), 2);
    EXPECT_TRUE(std::ranges::any_of(_game.World->Find("[BackgroundMusicService]")->AllInChildren<AudioSource>(),
                                    [](const auto& music) { return music->IsPlaying() && music->Volume > 0.5f; }))
        << "The film had silenced the music.";
}

// After each restart the player begins the round anew, but he pays only for the first one. TestGame fails the test if
// anything is left at the end.
TEST_F(WelcomeRoundTests, TheAppRestartsInAnyMomentOfIt) {
    ASSERT_TRUE(WaitFor("_acceptButton"));
    _game.Tap("_acceptButton");
    // Restarts eleven times, after 0.3, 1.2, 2.1 and so on up to 9.3 seconds, each counted from
    // the restart before. The terms are not tapped again, so their acceptance has to outlast the
    // restarts.
    for (double moment = 0.3; moment < 10; moment += 0.9) {
        const testing::ScopedTrace trace(__FILE__, __LINE__, "Restarted after " + std::to_string(moment) + " s");
        _game.Step(moment);
        if (IsShown("kavo-ui-popup-welcome/_prompt/_continueButton")) {
            _game.Tap("kavo-ui-popup-welcome/_prompt/_continueButton");
            // The wait after the tap grows too, so later restarts fall deeper into the round.
            _game.Step(moment / 4);
        }
        _app.Restart();
    }
    _game.Step(1);
    // One payment leaves 19500; a second would leave 19000.
    EXPECT_EQ(_app.Resolve<Features::SkuSystem::IBalanceService>()->GetBalance(Kavo::SkuId::Coins), 20000 - 500);
}

}  // namespace App

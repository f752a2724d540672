/*
 * Checks that the lobby's gate opens only with its last lock, and that the idle state reports each
 * change to idle once. Events are counted, so a repeated one fails as well as a missing one.
 */
#include "Kavo/Core/Testing/TestTree.h"
#include "Kavo/Features/Lobby/AppIdleState.h"

namespace Kavo::Features::Lobby {

// The count of locks goes 1, 2, 1, 2, 1, 0. It never reaches 0 before the third lock ends, hence
// the single event.
TEST(LobbyGateTests, WaitsForEveryLockAlsoThoseTakenMeanwhile) {
    const TestGame game;
    const auto gate = Make<LobbyGate>();
    int unlocked = 0;
    const auto heard = gate->Unlocked().Subscribe([&] { unlocked++; });
    auto first = gate->Lock();
    auto second = gate->Lock();
    const auto waiting = gate->WaitForUnlockAsync({});
    first.Reset();
    EXPECT_TRUE(gate->IsLocked());
    auto third = gate->Lock();
    second.Reset();
    EXPECT_FALSE(waiting.IsFinished());
    third.Reset();
    EXPECT_TRUE(waiting.IsFinished());
    EXPECT_EQ(unlocked, 1);
    EXPECT_TRUE(gate->WaitForUnlockAsync({}).IsFinished());
}

TEST(AppIdleStateTests, TellsOnceEachTimeItBecomesIdle) {
    const TestGame game;
    const auto chain = Make<PresentationChain>();
    const auto gate = Make<LobbyGate>();
    const auto screens = Make<ScreenStateHolder>();
    const auto state = Make<AppIdleState>(chain, gate, screens);
    int idled = 0;
    const auto heard = state->Idled().Subscribe([&] { idled++; });

    state->SetLobbyReady(true);
    EXPECT_FALSE(state->IsIdle()) << "No screen is shown.";
    screens->SetCurrentScreen(Core::Screen::Lobby);
    state->SetLobbyReady(true);
    state->SetLobbyReady(true);
    EXPECT_EQ(idled, 1);

    {
        // Its end makes the app idle again, which is the second report.
        const auto lock = gate->Lock();
        EXPECT_FALSE(state->IsIdle());
    }
    EXPECT_EQ(idled, 2);
    state->SetLobbyReady(false);
    {
        // The lobby isn't ready here, so releasing the gate reports nothing.
        const auto lock = gate->Lock();
    }
    EXPECT_EQ(idled, 2);
}

}  // namespace Kavo::Features::Lobby

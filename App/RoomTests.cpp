#include <gmock/gmock.h>

#include "App/Testing/PlayerFixture.h"
#include "Base/Files.h"

namespace App {

// Plays some rooms one after the other, from the first to the last.
class RoomTests : public PlayerFixture, public testing::WithParamInterface<std::array<int, 2>> {
protected:
    // If KAVO_PICTURES names a folder, saves a picture of the room there, in the middle of its round.
    void Picture(int room) {
        if (const char* folder = std::getenv("KAVO_PICTURES")) {
            Files::Write(folder + ("/room-" + std::to_string(room) + ".png"), _game.Screenshot());
        }
    }
};

TEST_P(RoomTests, AreWonAndLeaveNothingBehind) {
    const auto room = _game.World->Find("Bingo");
    std::size_t coroutines = 0;
    const auto [first, last] = GetParam();
    for (int number = first; number <= last; number++) {
        SCOPED_TRACE(number);
        SetRoom(number);
        const int coins = Coins();
        _app.StartRound();
        ASSERT_TRUE(StepUntil([&] { return !CalledNumber().empty(); }, 20));
        Play(4, 40);
        Picture(number);
        Play(4);
        ASSERT_TRUE(IsInLobby());
        _game.Step(5);
        EXPECT_GE(Coins(), coins - 1500 + 300);
        EXPECT_EQ(room->AllInChildren<Component>().size(), 1);
        if (number == first) {
            coroutines = LiveCoroutines();
        }
        EXPECT_TRUE(StepUntil([&] { return LiveCoroutines() <= coroutines; }, 10)) << LiveCoroutines();
    }
}
INSTANTIATE_TEST_SUITE_P(All, RoomTests,
                         testing::Values(std::array{2, 5}, std::array{6, 9}, std::array{10, 13}, std::array{14, 18}));

}  // namespace App

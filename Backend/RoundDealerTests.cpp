#include "Backend/RoundDealer.h"

#include <gmock/gmock.h>

#include "Base/Files.h"

namespace Backend {

using testing::SizeIs;

// With KAVO_DEAL set it writes them.
TEST(RoundDealerTests, TheGameShipsDealtRounds) {
    const std::filesystem::path folder = "Assets/Streaming/Configs/Rooms/room_1/first";
    for (int number = 1; number <= 5; number++) {
        const auto round = DealRound({.RoomId = "room_1", .PowerUpCount = 24}, "first-" + std::to_string(number));
        const auto file = folder / ("round_" + std::to_string(number) + ".json");
        if (std::getenv("KAVO_DEAL")) {
            Files::Write(file, Json::Write(round) + "\n");
        }
        EXPECT_EQ(Files::Read(file), Json::Write(round) + "\n");
        EXPECT_THAT(round.Cards, SizeIs(4));
        EXPECT_EQ(std::set(round.Balls.Sequence.begin(), round.Balls.Sequence.end()).size(), 40u);
    }
}

TEST(RoundDealerTests, PowerUpsHaveAllThatTheyNeed) {
    const auto round = DealRound({.RoomId = "room_1", .PowerUpCount = 24}, "first-1");
    std::set<DealtPowerUpType> kinds;
    std::set<std::pair<int, int>> aimedAt;
    for (const auto& powerUp : round.PowerUps->Queue) {
        kinds.insert(powerUp.PowerUpType);
        EXPECT_THAT(powerUp.DaubsToCharge, testing::AllOf(testing::Ge(1), testing::Le(3)));
        for (const auto& target : powerUp.Details.Targets) {
            EXPECT_TRUE(aimedAt.emplace(target.CardId, target.CellIndex).second);
            if (powerUp.PowerUpType == DealtPowerUpType::Gacha) {
                EXPECT_THAT(
                    round.PotentialRewards->Modifiers,
                    testing::Contains(testing::AllOf(testing::Field(&DealtReward::CardId, target.CardId),
                                                     testing::Field(&DealtReward::CellIndex, target.CellIndex))));
            }
            if (powerUp.PowerUpType == DealtPowerUpType::Candy || powerUp.PowerUpType == DealtPowerUpType::Bomb) {
                EXPECT_THAT(round.Experience->Modifiers,
                            testing::Contains(testing::Field(&DealtModifier::ExperienceId, target.ExperienceId)));
            }
        }
    }
    EXPECT_THAT(kinds, SizeIs(8));
}

TEST(RoundDealerTests, TooFewBallsForABingoAreRefused) {
    EXPECT_THROW(DealRound({.RoomId = "room_1", .BallCount = 3}, "first-1"), InvalidOperationError);
}

}  // namespace Backend

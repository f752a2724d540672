/*
 * Deals rounds under fixed ids and checks that they can be played: enough balls, cards that aren't
 * won before the first ball, power-ups with valid targets. One test also compares its rounds, and
 * the descriptions of their rooms, with the shipped JSON files. That comparison works only because
 * DealRound gives the same round for the same wishes and id. After a change to the dealing, the
 * files have to be written anew with KAVO_DEAL set.
 */
#include "Backend/Rooms.h"

#include <gmock/gmock.h>

#include "Base/Files.h"

namespace Backend {

using testing::SizeIs;

// Compares the text with the shipped file. With KAVO_DEAL set, it writes the file instead.
static void ExpectShipped(const std::string& name, const std::string& text) {
    // The path is relative, so the tests have to run in the folder that holds Assets.
    const auto path = "Assets/Streaming/Configs/Rooms/" + name + ".json";
    if (std::getenv("KAVO_DEAL")) {
        Files::Write(path, text + "\n");
    }
    EXPECT_EQ(Files::Read(path), text + "\n");
}

TEST(RoundDealerTests, TheGameShipsTheFirstRoomsWithDealtRounds) {
    for (int room = 1; room <= Rooms::ShippedCount; room++) {
        const auto wishes = Rooms::WishesOf(room);
        ExpectShipped(wishes.RoomId, Json::WriteIndented(Rooms::Describe(room)));
        for (const std::string number : {"1", "2", "3", "4", "5"}) {
            const auto round = DealRound(wishes, "first-" + number);
            ExpectShipped(wishes.RoomId + "/first/round_" + number, Json::Write(round));
            EXPECT_THAT(round.Cards, SizeIs(wishes.IsWelcome ? 2 : 4));
            // A set drops repeats, so 40 here means 40 different numbers.
            EXPECT_EQ(std::set(round.Balls.Sequence.begin(), round.Balls.Sequence.end()).size(),
                      wishes.IsWelcome ? 8u : 40u);
        }
    }
}

TEST(RoundDealerTests, PowerUpsHaveAllThatTheyNeed) {
    const auto round = DealRound({.RoomId = "room_1", .PowerUpCount = 24, .CharacterSteps = 4}, "first-1");
    std::set<DealtPowerUpType> kinds;
    std::set<std::pair<int, int>> aimedAt;
    for (const auto& powerUp : round.PowerUps->Queue) {
        kinds.insert(powerUp.PowerUpType);
        EXPECT_THAT(powerUp.DaubsToCharge, testing::AllOf(testing::Ge(1), testing::Le(3)));
        for (const auto& target : powerUp.Details.Targets) {
            // emplace reports false for a pair that is already in the set, so no two targets of
            // the whole queue may share a cell of a card.
            EXPECT_TRUE(aimedAt.emplace(target.CardId, target.CellIndex).second);
            // A Gacha needs a reward that waits in the very cell it aims at; card and cell have to
            // match in the same reward.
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
    // The id is fixed, so whether 24 power-ups show 9 kinds doesn't change from run to run.
    EXPECT_THAT(kinds, SizeIs(9));
}

// Deals some rounds for each room, shipped or from the server.
TEST(RoundDealerTests, EveryRoomCanBeWon) {
    for (int room = 1; room <= 30; room++) {
        for (const auto& id : {"a", "b", "c"}) {
            EXPECT_NO_THROW(DealRound(Rooms::WishesOf(room), id)) << room;
        }
    }
}

// Both cards have to be won early, because the other players have taken all bingos some balls before the last one.
TEST(RoundDealerTests, WhoIsNewAndMissesNoNumberWins) {
    for (const int room : {2, 3}) {
        for (const auto& id : {"first-1", "first-2", "first-3", "first-4", "first-5"}) {
            const auto round = DealRound(Rooms::WishesOf(room), id);
            // The first 28 balls; the sequence must have at least that many, or the end iterator
            // points past it.
            const std::set early(round.Balls.Sequence.begin(), round.Balls.Sequence.begin() + 28);
            for (int card = 0; card < 2; card++) {
                std::map<std::string, int> daubs;
                for (int cell = 0; cell < 25; cell++) {
                    const auto& [number, isPredaubed] =
                        round.Cards[static_cast<std::size_t>(card)].Cells[static_cast<std::size_t>(cell)];
                    if (isPredaubed || early.contains(number)) {
                        daubs["row " + std::to_string(cell / 5)]++;
                        daubs["column " + std::to_string(cell % 5)]++;
                        // Cells count row by row from 0 to 24. The falling diagonal is 0, 6, 12,
                        // 18, 24; the rising one is 4, 8, 12, 16, 20, where the second condition
                        // drops 0 and 24. Cell 12 counts for both.
                        daubs["falling"] += cell % 6 == 0;
                        daubs["rising"] += cell % 4 == 0 && cell % 24 != 0;
                    }
                }
                EXPECT_THAT(daubs, testing::Contains(testing::Pair(testing::_, 5))) << room << id << card;
            }
        }
    }
}

TEST(RoundDealerTests, WhatIsHiddenHasToBeFound) {
    for (int i = 0; i < 30; i++) {
        const auto round = DealRound({.RoomId = "room_12", .Board = Board::SearchIt}, std::to_string(i));
        for (std::size_t card = 0; card < round.Cards.size(); card++) {
            for (const auto& item : round.SearchIt->ItemsPerCard[card]) {
                // One cell that isn't daubed from the start is enough. An item without cells would
                // fail here too, because all_of is true for an empty list.
                EXPECT_FALSE(std::ranges::all_of(item.CellIndexes, [&](int cell) {
                    return round.Cards[card].Cells[static_cast<std::size_t>(cell)].IsPredaubed;
                })) << item.Type;
            }
        }
    }
}

TEST(RoundDealerTests, NoCardIsWonBeforeTheFirstBall) {
    struct {
        Board Board;
        // Each way lists the cells that win together, counted row by row: 7 is the second row,
        // third column.
        std::vector<std::vector<int>> Ways;
    } rooms[]{{Board::Diagonal, {{0, 6, 12, 18, 24}, {4, 8, 12, 16, 20}}},
              {Board::FourCorners, {{0, 4, 20, 24}}},
              {Board::PathColumn, {{0, 5, 10, 15, 20}, {2, 7, 12, 17, 22}, {4, 9, 14, 19, 24}}},
              {Board::PathOneToOne, {{5, 6, 7, 8, 9}, {15, 16, 17, 18, 19}}},
              {Board::PathXToOne, {{20, 21, 22, 23, 24, 17, 12}}}};
    for (const auto& room : rooms) {
        for (int i = 0; i < 100; i++) {
            const auto round = DealRound({.RoomId = "room_13", .Board = room.Board}, std::to_string(i));
            for (const auto& card : round.Cards) {
                for (const auto& way : room.Ways) {
                    EXPECT_FALSE(std::ranges::all_of(
                        way, [&](int cell) { return card.Cells[static_cast<std::size_t>(cell)].IsPredaubed; }))
                        << way[0] << " of round " << i;
                }
            }
        }
    }
}

TEST(RoundDealerTests, TooFewBallsForABingoAreRefused) {
    // The dealer throws instead of handing out a round without a bingo.
    EXPECT_THROW(DealRound({.RoomId = "room_1", .BallCount = 3}, "first-1"), InvalidOperationError);
}

}  // namespace Backend

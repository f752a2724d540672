#pragma once

#include "Base/Json.h"
#include "Base/Random.h"

namespace Backend {

using namespace Base;

// How the cards of a room are won. Classic: by a row, a column or a diagonal.
enum class Board : std::uint8_t {
    Classic,
    Row,
    Column,
    Diagonal,
    FourCorners,
    Blackout,
    PathColumn,
    PathOneToOne,
    PathOneToX,
    PathXToOne,
    SearchIt,
};

struct DealtCharacter {
    int Start = 0;
    std::vector<int> Targets;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtCharacter, (), (Start, Targets))

struct DealtPath {
    int RequiredTargetCount = 1;
    std::vector<DealtCharacter> Characters;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtPath, (), (RequiredTargetCount, Characters))

struct DealtItem {
    std::vector<int> CellIndexes;
    std::string Type;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtItem, (), (CellIndexes, Type))

struct DealtSearchIt {
    int TargetAmount = 0;
    std::vector<std::vector<DealtItem>> ItemsPerCard;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtSearchIt, (), (TargetAmount, ItemsPerCard))

struct DealtRound;

// Adds what the board needs to a round that has its cards and balls. Each card can be won: where the balls leave a gap
// on the way, the cell is daubed from the start. False if a card would be won by that alone: then other balls are
// needed.
bool DealBoard(Board board, DealtRound& round, Random& random);

}  // namespace Backend

#pragma once

namespace Kavo::Features::Room {

// The kind of room that one plays, by what wins a bingo there. Stored by name.
enum class BingoPatternType : std::int32_t {
    Classic,
    MultiBingo,
    Blackout,
    Row,
    Column,
    Diagonal,
    FourCorners,
    SearchIt,
    PathColumn,
    PathOneToOne,
    PathOneToX,
    PathXToOne,
};
BOOST_DESCRIBE_ENUM(BingoPatternType, Classic, MultiBingo, Blackout, Row, Column, Diagonal, FourCorners, SearchIt,
                    PathColumn, PathOneToOne, PathOneToX, PathXToOne)

inline bool IsPathPattern(BingoPatternType type) {
    return type >= BingoPatternType::PathColumn && type <= BingoPatternType::PathXToOne;
}

}  // namespace Kavo::Features::Room

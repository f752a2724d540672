#pragma once

namespace Kavo::Features::RoomProgression {

enum class BingoPatternDtoType : std::int32_t {
    Classic,
    Row,
    Column,
    Diagonal,
    FourCorners,
    Blackout,
    Path,
    Custom,
    SearchIt,
};
BOOST_DESCRIBE_ENUM(BingoPatternDtoType, Classic, Row, Column, Diagonal, FourCorners, Blackout, Path, Custom, SearchIt)

struct BingoPatternDataModel {
    std::optional<BingoPatternDtoType> Type;
    std::optional<std::vector<int>> CellIndexes;  // of a custom pattern
    std::optional<JsonValue> PathPatterns;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(BingoPatternDataModel, (), (Type, CellIndexes, PathPatterns))

struct CardsDataModel {
    std::optional<int> MaxBingoOnCard;
    std::optional<BingoPatternDataModel> BingoPattern;
    std::optional<std::string> SkinName;
    std::optional<std::string> MechanicsName;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(CardsDataModel, (), (MaxBingoOnCard, BingoPattern, SkinName, MechanicsName))

// A room's settings, one record a round module. A module whose record is absent is off.
struct RoomModulesDataModel {
    std::optional<CardsDataModel> Cards;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(RoomModulesDataModel, (), (Cards))

}  // namespace Kavo::Features::RoomProgression

#pragma once

#include "Kavo/Bingo/Modules/Core/Round/Api/PowerUpType.h"

// What the game tells the server about its rounds.
namespace Kavo::Bingo::Round {

struct PowerUpInventoryEntryDataModel {
    Round::PowerUpType PowerUpType = PowerUpType::SingleDaub;
    int Balance = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(PowerUpInventoryEntryDataModel, (), (PowerUpType, Balance))

struct UserInventoryDataModel {
    int AvailableCannonCount = 0;
    std::vector<PowerUpInventoryEntryDataModel> Powerups;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(UserInventoryDataModel, (), (AvailableCannonCount, Powerups))

struct StartRoundRequest {
    std::string RoomId;
    int CardCount = 0;
    int Mode = 0;  // the mode's id
    UserInventoryDataModel Inventory;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(StartRoundRequest, (), (RoomId, CardCount, Mode, Inventory))

// How far the game has come: the last ball it called, and the highest place among the other players' wins.
struct SyncCursorDataModel {
    int LastBallIndex = -1;
    std::int64_t LastWinnerPlace = 0;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SyncCursorDataModel, (), (LastBallIndex, LastWinnerPlace))

// The same kinds, with the same numbers, as the room settings' BingoPatternDtoType.
enum class BingoClaimPatternType : std::int32_t {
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
BOOST_DESCRIBE_ENUM(BingoClaimPatternType, Classic, Row, Column, Diagonal, FourCorners, Blackout, Path, Custom,
                    SearchIt)

struct BingoClaimDataModel {
    int CardId = 0;
    BingoClaimPatternType PatternType = BingoClaimPatternType::Classic;
    int BallIndex = -1;  // of the last ball called before the bingo
    std::int64_t TimestampMs = 0;

    static constexpr auto JsonRules = Json::Wire(Json::Member(&BingoClaimDataModel::PatternType, Json::MayBeMissing),
                                                 Json::Member(&BingoClaimDataModel::TimestampMs, Json::MayBeMissing));
};
BOOST_DESCRIBE_STRUCT(BingoClaimDataModel, (), (CardId, PatternType, BallIndex, TimestampMs))

struct SyncRoundRequest {
    SyncCursorDataModel Cursor;
    std::optional<std::vector<BingoClaimDataModel>> BingoClaims;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(SyncRoundRequest, (), (Cursor, BingoClaims))

struct EndRoundRequest {
    SyncCursorDataModel Cursor;
    bool RoomCompleted = false;
    std::optional<std::int64_t> NumberOfDaubs;
    std::optional<std::int64_t> NumberOfBingos;
    std::optional<std::vector<BingoClaimDataModel>> BingoClaims;

    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(EndRoundRequest, (), (Cursor, RoomCompleted, NumberOfDaubs, NumberOfBingos, BingoClaims))

}  // namespace Kavo::Bingo::Round

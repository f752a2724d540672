#pragma once

#include "Base/Json.h"

namespace Backend {

using namespace Base;

// What a room asks of its rounds.
struct RoundWishes {
    std::string RoomId;
    int CardCount = 4;
    int BallCount = 40;
    int PlayerCount = 100;
};

struct DealtBalls {
    std::vector<int> Sequence;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtBalls, (), (Sequence))

struct DealtCell {
    int Number = 0;
    bool IsPredaubed = false;
    static constexpr auto JsonRules = Json::Wire(Json::Member(&DealtCell::IsPredaubed, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(DealtCell, (), (Number, IsPredaubed))

// Its cells row by row.
struct DealtCard {
    int CardId = 0;
    std::vector<DealtCell> Cells;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtCard, (), (CardId, Cells))

struct DealtRound {
    std::string RoomId;
    std::string RoundId;
    std::string UserRoundId;
    std::int64_t StartRoundTs = 0;
    std::int64_t Timestamp = 0;
    DealtBalls Balls;
    std::vector<DealtCard> Cards;
    int NumberOfPlayers = 0;
    int BingosLeft = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtRound, (),
                      (RoomId, RoundId, UserRoundId, StartRoundTs, Timestamp, Balls, Cards, NumberOfPlayers,
                       BingosLeft))

// The same round for the same id. Each of its cards can be won: the balls complete a row, a column or a diagonal of it.
DealtRound DealRound(const RoundWishes& wishes, const std::string& roundId);

}  // namespace Backend

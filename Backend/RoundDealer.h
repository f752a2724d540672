#pragma once

#include "Backend/BoardDealer.h"

namespace Backend {

// What a room asks of its rounds.
struct RoundWishes {
    std::string RoomId;
    int CardCount = 4;
    int BallCount = 40;
    // Each of the first two cards can be won by so many balls: before the other players have taken all bingos.
    int BallsForTwoCards = BallCount;
    int PlayerCount = 100;
    // How many power-ups; rooms where they are locked have none.
    int PowerUpCount = 0;
    Backend::Board Board = Backend::Board::Classic;
    // Of the first cycle that charges the room's character; 0 if nothing does.
    int CharacterSteps = 0;
    // How often the last chance's activities can be used, whichever the room has.
    int ShotCount = 0;
    // What some capsules hold instead of coins: a free use of one of them, by its SKU; 0 for none.
    int FreeUse = 0;
    // A new player's first round: two cards, each won by the last of its few balls. No ball is on both.
    bool IsWelcome = false;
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

struct DealtTarget {
    int CardId = 0;
    int CellIndex = 0;
    // Of a modifier: what it does when its cell is daubed.
    int ExperienceId = 0;
    static constexpr auto JsonRules = Json::Wire(Json::Member(&DealtTarget::ExperienceId, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(DealtTarget, (), (CardId, CellIndex, ExperienceId))

struct DealtDetails {
    std::vector<DealtTarget> Targets;
    int SuperChargerAmount = 0;
    static constexpr auto JsonRules = Json::Wire(Json::Member(&DealtDetails::SuperChargerAmount, Json::OmitDefault));
};
BOOST_DESCRIBE_STRUCT(DealtDetails, (), (Targets, SuperChargerAmount))

enum class DealtPowerUpType : std::int32_t {
    SingleDaub,
    DoubleDaub,
    InstantBingo,
    Candy,
    Bomb,
    Gacha,
    Cluster,
    CharacterCharge,
    SuperCharger,
};
BOOST_DESCRIBE_ENUM(DealtPowerUpType, SingleDaub, DoubleDaub, InstantBingo, Candy, Bomb, Gacha, Cluster,
                    CharacterCharge, SuperCharger)
inline Enums::WireTexts WireNames(DealtPowerUpType) {
    return {};
}

struct DealtPowerUp {
    DealtPowerUpType PowerUpType = {};
    int DaubsToCharge = 0;
    DealtDetails Details;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtPowerUp, (), (PowerUpType, DaubsToCharge, Details))

struct DealtPowerUps {
    std::vector<DealtPowerUp> Queue;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtPowerUps, (), (Queue))

struct DealtModifier {
    int ExperienceId = 0;
    DealtDetails Details;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtModifier, (), (ExperienceId, Details))

struct DealtExperience {
    std::vector<DealtModifier> Modifiers;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtExperience, (), (Modifiers))

struct DealtSkuData {
    int Amount = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtSkuData, (), (Amount))

struct DealtSku {
    int SkuId = 0;
    DealtSkuData SkuData;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtSku, (), (SkuId, SkuData))

// What a capsule on that cell holds.
struct DealtReward {
    int CardId = 0;
    int CellIndex = 0;
    std::vector<DealtSku> Rewards;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtReward, (), (CardId, CellIndex, Rewards))

struct DealtRewards {
    std::vector<DealtReward> Modifiers;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtRewards, (), (Modifiers))

struct DealtChargeCycle {
    int StepsToCharge = 0;
    std::vector<DealtSku> Rewards;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtChargeCycle, (), (StepsToCharge, Rewards))

// The column from 0 to 4 whose daubs charge it.
struct DealtCharge {
    int TargetColumn = 0;
    std::vector<DealtChargeCycle> Cycles;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtCharge, (), (TargetColumn, Cycles))

struct DealtOutcome {
    int UniqueBingoCount = 0;
    int ExtraBingoCount = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtOutcome, (), (UniqueBingoCount, ExtraBingoCount))

struct DealtScore {
    std::string ExperienceType;
    int Scores = 0;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtScore, (), (ExperienceType, Scores))

struct DealtScores {
    std::vector<DealtScore> Bingo;
    std::vector<DealtScore> NoBingo;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtScores, (), (Bingo, NoBingo))

// What it may win, in the order of preference, and how the game rates the cells that it could hit.
struct DealtShot {
    int ShotIndex = 0;
    std::vector<DealtOutcome> Outcomes;
    DealtScores Experiencies;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtShot, (), (ShotIndex, Outcomes, Experiencies))

struct DealtCannon {
    std::vector<DealtShot> Shots;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtCannon, (), (Shots))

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
    std::optional<DealtPowerUps> PowerUps;
    std::optional<DealtExperience> Experience;
    std::optional<DealtRewards> PotentialRewards;
    std::optional<DealtSearchIt> SearchIt;
    std::optional<DealtPath> Path;
    std::optional<DealtCharge> Character;
    std::optional<DealtCannon> Cannon;
    static constexpr auto JsonRules = Json::Wire();
};
BOOST_DESCRIBE_STRUCT(DealtRound, (),
                      (RoomId, RoundId, UserRoundId, StartRoundTs, Timestamp, Balls, Cards, NumberOfPlayers, BingosLeft,
                       PowerUps, Experience, PotentialRewards, SearchIt, Path, Character, Cannon))

// The same round for the same id. Each of its cards can be won: the balls complete a row, a column or a diagonal of it.
DealtRound DealRound(const RoundWishes& wishes, const std::string& roundId);

}  // namespace Backend
